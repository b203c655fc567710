/*
 * Checks how a class that names its members in one Fields method is read from JSON, written back
 * and searched by path. The same method serves all three, so a name given there is at once the key
 * in the file, the step in a path and the place in a message. A FieldReader collects problems,
 * while FromJson reads on without reporting them.
 */
#include <gmock/gmock.h>

#include "engine/base/Fields.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The gap in the values keeps a name's position from passing for its value.
enum class Fruit { Apple, Pear = 5 };
ENGINE_ENUM(Fruit, Apple, Pear)

struct Basket {
  int count = 3;
  std::optional<std::string> note;
  OrderedMap<Fruit, float> weights;
  Color color;
  std::vector<Basket> inner;

  void Fields(engine::Fields& f) {
    f("count", count);
    f("note", note);
    f("weights", weights);
    f("color", color);
    f("inner", inner);
  }
};

TEST(FieldsTest, ReadsWritesAndFindsWhatAClassNames) {
  Json json = Json::Parse(
      R"({"note":"ripe","weights":{"Pear":0.5,"Apple":1},"color":"#FF000080","inner":[{"count":7}]})");
  FieldReader reader(FieldReader::Source::Authored, "basket");
  Basket basket;
  ReadFields(basket, json, reader);
  EXPECT_THAT(reader.Problems(), testing::IsEmpty());
  EXPECT_EQ(basket.count, 3);
  // Pear comes first as in the text, although its value is the larger one: the map keeps the order
  // of reading.
  EXPECT_EQ(basket.weights.begin()->first, Fruit::Pear);
  EXPECT_EQ(basket.inner[0].count, 7);

  Json written = WriteFields(basket);
  EXPECT_EQ(written["color"].AsText(), "#FF000080");
  EXPECT_EQ(WriteFields(FromJson<Basket>(written)), written);

  *FindField(basket, "color.a").As<float>() = 1;
  EXPECT_EQ(basket.color.a, 1);
  EXPECT_FALSE(FindField(basket, "color.depth"));
}

TEST(FieldsTest, NamesFileAndFieldOfEveryFault) {
  Json json = Json::Parse(R"({"count":"many","inner":[{},{"colour":"#000000"}],"weights":{"Plum":1}})");
  FieldReader reader(FieldReader::Source::Authored, "basket.json");
  Basket basket;
  ReadFields(basket, json, reader);
  // The order is that of Basket::Fields, not of the text, where inner stands before weights.
  EXPECT_THAT(reader.Problems(),
              ElementsAre("basket.json: count: is no number", "basket.json: weights.Plum: is no key here",
                          "basket.json: inner.1.colour: is no field here"));
  EXPECT_EQ(FromJson<Basket>(json).inner.size(), 2u) << "stored data is read past what is unknown";
}

TEST(FieldsTest, KeepsANumberThatCannotBeRead) {
  // A fraction, a number beyond 32 bits and a huge one: none fits an int, so the default 3 stays.
  for (const char* number : {"2.5", "3000000000", "-1e30"})
    EXPECT_EQ(FromJson<Basket>(Json::Parse(std::string(R"({"count":)") + number + "}")).count, 3) << number;
  EXPECT_EQ(FromJson<Basket>(Json::Parse(R"({"count":7.0})")).count, 7);
}

TEST(FieldsTest, NullEmptiesWhatCanBeEmpty) {
  // Starts out full, since empty members would prove nothing about null.
  Basket full{.note = "ripe", .weights = {{Fruit::Apple, 1}}, .inner = {Basket()}};
  Basket basket = FromJson(Json::Parse(R"({"note":null,"weights":null,"inner":null})"), full);
  EXPECT_FALSE(basket.note);
  EXPECT_TRUE(basket.weights.empty() && basket.inner.empty());
}

}  // namespace
}  // namespace engine
