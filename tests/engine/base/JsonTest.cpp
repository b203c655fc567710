/*
 * Checks reading and writing of JSON: what survives a round trip, which liberties authored text
 * may take, and how faults are reported. Passing true to Parse allows comments and a comma at the
 * end of a list; without it both are errors.
 */
#include <gmock/gmock.h>

#include "engine/base/Json.h"

namespace engine {
namespace {

TEST(JsonTest, KeepsOrderAndNumbersThroughReadingAndWriting) {
  // The large number is 2^53 + 1, which a double would round to an even neighbour.
  const char* text = R"({"z":1,"a":[true,null,-2.5,"\u00e9\n"],"big":9007199254740993,"e":{}})";
  Json value = Json::Parse(text);
  EXPECT_EQ(value.Write(), "{\"z\":1,\"a\":[true,null,-2.5,\"é\\n\"],\"big\":9007199254740993,\"e\":{}}");
  // Each of the three broken bytes gets its own replacement, and the whole character after the
  // space stays.
  EXPECT_EQ(Json("a\xFF\xE2\x82 \xE2\x82\xAC").Write(),
            "\"a\xEF\xBF\xBD\xEF\xBF\xBD\xEF\xBF\xBD \xE2\x82\xAC\"")
      << "broken characters are replaced";
  EXPECT_EQ(Json::Parse(R"({"a":1,"a":2})")["a"].AsInt(), 2);
  // Written as the short float it is, not with the digits it would gain as a double.
  EXPECT_EQ(Json(0.1f).Write(), "0.1");
  EXPECT_EQ(Json(2.0).Write(), "2.0");
  EXPECT_EQ(value["missing"]["deeper"].AsInt(7), 7);
  EXPECT_EQ(Json("a é € \x7F 😀").WriteAscii(), R"("a \u00e9 \u20ac \u007f \ud83d\ude00")");
}

TEST(JsonTest, AWholeNumberTooLargeToHoldKeepsItsSign) {
  EXPECT_EQ(Json::Parse("9223372036854775807").AsInt(), INT64_MAX);
  EXPECT_EQ(Json::Parse("9223372036854775808").AsDouble(), 0x1p63);
  // This is 2^64 - 1. It must give the fallback and not wrap around to -1.
  EXPECT_EQ(Json::Parse("18446744073709551615").AsInt(7), 7);
}

TEST(JsonTest, AuthoredListsMayEndInAComma) {
  const std::pair<const char*, const char*> cases[] = {
      {"[1, 2, ]", "[1,2]"},
      {"{\"a\": [1,], // last, }\n /* , */ }", R"({"a":[1]})"},
      {R"(["a,]", "\",}",])", R"(["a,]","\",}"])"},
  };
  for (auto [text, meant] : cases) EXPECT_EQ(Json::Parse(text, true).Write(), meant);
  // A comma needs an element before it and a list around it.
  for (const char* text : {"[,]", "{,}", "[1,,]", "1,"})
    EXPECT_THROW(Json::Parse(text, true), JsonError) << text;
  EXPECT_THROW(Json::Parse("[1,]"), JsonError);
}

TEST(JsonTest, NamesTheFaultsPlace) {
  try {
    Json::Parse("{\n  \"a\": 1,\n  \"b\" 2\n}");
    FAIL();
  } catch (const JsonError& error) {
    // Column 7 is the 2, found where the colon should be.
    EXPECT_THAT(error.what(), testing::HasSubstr("line 3, column 7"));
  }
  EXPECT_THROW(Json::Parse("{} trailing"), JsonError);
  EXPECT_THROW(Json::Parse("// note\n{}"), JsonError);
  EXPECT_TRUE(Json::Parse("// note\n{}", true).IsObject());
  // The length is given because the text holds a zero character, at which a plain literal would
  // end and pass as sound.
  EXPECT_THAT([] { Json::Parse(std::string("{}\n\0{", 5)); },
              testing::ThrowsMessage<JsonError>(testing::HasSubstr("line 2, column 1")));
  // So deep a nesting must end in an error and not in an overflowing stack. A list of 100,001
  // numbers is refused as well.
  constexpr int kDeep = 1'000'000;
  EXPECT_THROW(Json::Parse(std::string(kDeep, '[') + std::string(kDeep, ']')), JsonError);
  std::string zeros = "[0";
  for (int i = 0; i < 100'000; ++i) zeros += ",0";
  EXPECT_THROW(Json::Parse(zeros + "]"), JsonError);
}

}  // namespace
}  // namespace engine
