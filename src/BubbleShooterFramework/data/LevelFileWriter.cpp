/*
 * Builds the bytes of a level file from a FlatLevelData. FlatBuffers needs a table's strings,
 * vectors and inner tables finished before the table itself is begun, so WriteLevel makes the
 * parts first and joins them in one call at the end. The saved values of each bubble are gathered
 * in a FileBubble, where several keys can share a field, and then written as one table. A number
 * that Short refuses ends the whole write with an exception, so no partial file comes back.
 */
#include "BubbleShooterFramework/data/LevelFileWriter.h"

#include <array>
#include <limits>
#include <stdexcept>

#include "BubbleShooterFramework/data/BubbleFields.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "LevelData_generated.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

namespace file = Tandry::BubbleShooter::FlatBuffers;
using flatbuffers::FlatBufferBuilder;
using shooter::BubbleColorMask;
using shooter::ColorRandomizer;
using shooter::ColorWeightPair;
using shooter::RandomMethod;
using shooter::RandomType;
using shooter::SaveValue;
using Kind = BubbleField::Kind;

// The same name as the loader's reporter, so reading and writing share one label in the log.
constexpr const char* kReader = "FlatBuffersLoader";

// The form holds nearly all numbers in 16 bits. Cutting one off would store another level.
template <class Number>
std::int16_t Short(Number number, std::string_view what) {
  // Widened before the comparison, so that it sees the whole number: 40000 throws here, where a
  // direct cast to 16 bits would give -25536.
  auto value = static_cast<std::int64_t>(number);
  if (value < std::numeric_limits<std::int16_t>::min() || value > std::numeric_limits<std::int16_t>::max())
    throw std::range_error(std::string(what) + " " + std::to_string(value) + " is too big for a level file");
  return static_cast<std::int16_t>(value);
}

// The fields of one bubble as the file holds them, by half their place.
class FileBubble {
 public:
  // Takes one saved value into its field. A value of the wrong type is logged and then counts as
  // empty text, 0 or false, so the bubble is still written. Where keys share a place, a later
  // number replaces an earlier one.
  void Set(const BubbleField& field, const SaveValue& value) {
    const bool expected = field.kind == Kind::Text     ? value.IsText()
                          : field.kind == Kind::Number ? value.IsInt()
                                                       : value.IsBool();
    if (!expected) LogIt::Error(kReader, std::string(field.key) + " had unexpected type " + TypeName(value));
    if (field.kind == Kind::Text) {
      item_ = expected ? value.ToString() : "";
      return;
    }
    // Vtable places are even, two bytes for each entry, so halving gives a dense index: place 4
    // becomes 2.
    Field& to = fields_[field.place / 2];
    to.isFlag = field.kind == Kind::Flag;
    // After state 3, a primed of true agrees with the stored number and leaves the 3, while false
    // makes it 0. In a field that is still 0, true stores 1.
    if (field.kind == Kind::Number) {
      to.value = expected ? Short(value.AsInt(), field.key) : 0;
    } else if (bool on = expected && value.AsBool(); on != (to.value != 0)) {
      // A level that was read holds a shared number under all its names: a flag that agrees with it leaves it
      // be.
      to.value = on;
    }
  }

  flatbuffers::Offset<file::BubbleData> Write(FlatBufferBuilder& builder, std::int16_t bubbleType) const {
    flatbuffers::Offset<flatbuffers::String> item;
    // The string must exist before the table is begun, as FlatBuffers can't nest the two. Without
    // text the offset stays null and add_Item adds nothing.
    if (!item_.empty()) item = builder.CreateString(item_);
    file::BubbleDataBuilder table(builder);
    table.add_BubbleType(bubbleType);
    table.add_Item(item);
    // Runs over all places, also those that no key uses. AddElement leaves out a value equal to
    // the default 0, so the places of the type and the item, still 0 in this array, aren't written
    // a second time.
    for (std::size_t i = 0; i < fields_.size(); ++i) {
      const auto place = static_cast<flatbuffers::voffset_t>(2 * i);
      if (fields_[i].isFlag) {
        builder.AddElement<std::uint8_t>(place, fields_[i].value != 0, 0);
      } else {
        builder.AddElement<std::int16_t>(place, fields_[i].value, 0);
      }
    }
    return table.Finish();
  }

 private:
  struct Field {
    std::int16_t value = 0;
    bool isFlag = false;
  };

  static const char* TypeName(const SaveValue& value) {
    return value.IsText() ? "text" : value.IsBool() ? "bool" : "number";
  }

  // The bound must cover the highest place in BubbleFields. A key for a field placed beyond this
  // one would index past the end, so it needs a larger bound.
  std::array<Field, file::BubbleData::VT_SUPERFILLAMOUNT / 2 + 1> fields_;
  std::string item_;
};

// The file has no place for the ingredient, so each comes back as the first.
bool IsFirstIngredient(std::string_view key, const SaveValue& value) {
  // Any other ingredient is lost in the file, and WriteBubble logs it.
  return key == "ingredientType" && value == SaveValue(0);
}

flatbuffers::Offset<file::BubbleData> WriteBubble(FlatBufferBuilder& builder,
                                                  const BubbleTypeBubbleDataPair& bubble) {
  FileBubble fields;
  // A key without a place is logged and left out, and the rest of the bubble is still written.
  for (const auto& [key, value] : bubble.bubbleData) {
    if (const BubbleField* field = FindBubbleField(key)) {
      fields.Set(*field, value);
    } else if (!IsFirstIngredient(key, value)) {
      LogIt::Error(kReader, "Unknown bubble data key " + key + " which has value " + value.ToString());
    }
  }
  return fields.Write(builder, Short(bubble.bubbleType, "Bubble type"));
}

// Matched by position, in the same order as in ReadCounterAttack.
file::BossCounterAttack WriteCounterAttack(const CounterAttackSetting& s) {
  return {s.enabled,       s.healthPercent,   s.coverPercent,   s.redWeight,    s.blueWeight,
          s.yellowWeight,  s.greenWeight,     s.tealWeight,     s.purpleWeight, s.stoneWeight,
          s.gnashetWeight, s.dragonFlyWeight, s.numberOfAttacks};
}

file::ColorRandomizer WriteRandomizer(const ColorRandomizer& r) {
  using enum BubbleColorMask;
  // The weights stand in the order that ReadLevel uses, blue first and teal last.
  return {Short(static_cast<RandomType>(r.randomType), "Random type"),
          Short(static_cast<RandomMethod>(r.randomMethod), "Random method"),
          r.RandomWeight(blue),
          r.RandomWeight(red),
          r.RandomWeight(green),
          r.RandomWeight(yellow),
          r.RandomWeight(purple),
          r.RandomWeight(teal)};
}

// A vector of structs, one for each element.
template <class Container, class Write>
auto WriteVector(FlatBufferBuilder& builder, const Container& container, Write&& write) {
  // decltype only takes the type of the result and runs nothing, so an empty container is no
  // problem here.
  std::vector<decltype(write(*container.begin()))> elements;
  elements.reserve(container.size());
  for (const auto& element : container) elements.push_back(write(element));
  return builder.CreateVectorOfStructs(elements);
}

void WriteLevel(FlatBufferBuilder& builder, const FlatLevelData& level) {
  const VuvavedLevelData& own = level.vuvavedData;
  auto superType = builder.CreateString(own.superType);
  auto superColor = builder.CreateString(own.superColor);
  auto location = builder.CreateString(own.location);
  auto attacks = WriteVector(builder, own.bossCounterAttacks, WriteCounterAttack);
  auto wumpleData = file::CreateWumpleLevelData(builder, superType, superColor, own.superBubblesRequired,
                                                own.freezeBallsRequired, location, attacks);
  // An offset left null keeps its field out of the file. ToText reads that back as empty text, so
  // nothing is lost.
  flatbuffers::Offset<flatbuffers::String> gameMode, version;
  if (!level.gameMode.empty()) gameMode = builder.CreateString(level.gameMode);
  if (!level.version.empty()) version = builder.CreateString(level.version);

  // Files hold the bubbles back to front.
  std::vector<flatbuffers::Offset<file::BubbleData>> bubbles;
  // Each bubble's table is finished here, before the vector that refers to them all is created.
  for (auto bubble = level.bubbles.rbegin(); bubble != level.bubbles.rend(); ++bubble)
    bubbles.push_back(WriteBubble(builder, *bubble));
  auto bubbleVector = builder.CreateVector(bubbles);
  auto colorWeights = WriteVector(builder, level.colorWeights, [](const ColorWeightPair& pair) {
    return file::ColorWeight(Short(pair.color, "Colour"), pair.weight);
  });
  std::vector<std::int16_t> colors;
  for (BubbleColorMask color : level.startingBubbles) colors.push_back(Short(color, "Colour"));
  auto startingBubbles = builder.CreateVector(colors);
  auto randomizers = WriteVector(builder, level.colorRandomizers,
                                 [](const auto& randomizer) { return WriteRandomizer(*randomizer); });

  // The arguments are matched by position. bubbleCount is held in 16 bits already and needs no
  // Short, while the row count and the win rate are wider in memory.
  builder.Finish(file::CreateLevelData(
      builder, startingBubbles, colorWeights, randomizers, level.bubbleCount, level.starScore1,
      level.starScore2, level.starScore3, gameMode, version, Short(level.rowCount, "Row count"), bubbleVector,
      0, wumpleData, Short(static_cast<int>(level.targetWinRate), "Target win rate")));
}

}  // namespace

engine::Bytes LevelFileOf(const FlatLevelData& level) {
  // The size is only a start; the builder grows its buffer as needed.
  FlatBufferBuilder builder(1024);
  WriteLevel(builder, level);
  // The builder fills its buffer from the end, so the file begins at GetBufferPointer and is
  // GetSize long. The bytes must be taken out here, because the buffer goes with the builder on
  // return.
  return {builder.GetBufferPointer(), builder.GetBufferPointer() + builder.GetSize()};
}

}  // namespace game
