/*
 * Turns a level into text: lines of settings, then entries that give symbols a meaning, then
 * bubbles placed by coordinates, then a drawing of the board with one character to a cell. Mode
 * and shots are always written, while other settings are left out when they are zero, empty or the
 * same as in a new level. For the board, each bubble is first put into words, the words are
 * grouped by cell, and each distinct cell gets a symbol that later cells with the same words
 * share. Grouping and sorting keep the order of the bubbles in the level from changing the text.
 */
#include <algorithm>
#include <cctype>
#include <charconv>
#include <map>
#include <set>

#include "BubbleShooterFramework/data/BubbleFields.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "BubbleShooterFramework/data/SuperType.h"
#include "engine/base/Json.h"
#include "tools/levels/LevelText.h"
#include "tools/levels/LevelTextForm.h"

namespace game {
namespace {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::ColorRandomizer;
using shooter::RandomType;
using shooter::SaveValue;

// Kinds that call a shared field by a name of their own.
constexpr std::pair<BubbleType, std::string_view> kOwnNames[] = {
    {BubbleType::NpcBubble, "npcCenter"},
    {BubbleType::NpcBubble, "npcId"},
    {BubbleType::PrimeExplodeBubble, "primed"},
    {BubbleType::GhostBubble, "GhostVis"},
    {BubbleType::MagicCauldronBubble, "isCauldronActive"},
    {BubbleType::ThreeWayBlastBubble, "BlastIndex"},
    {BubbleType::ThreeWayBlastBubble, "RotationIndex"},
    {BubbleType::DoubleColorBubble, "LeftColor"},
    {BubbleType::DoubleColorBubble, "isLeftRandomizable"},
    {BubbleType::DoubleColorBubble, "leftRandomType"},
    {BubbleType::DoubleColorBubble, "isLeftRandomComplement"},
    {BubbleType::DoubleColorBubble, "leftRandomComplementMethod"},
};

// The yardstick for defaults, built on the first call and shared after that. WriteColors leaves
// out what matches it, so a change to the defaults of FlatLevelData also changes which lines are
// written.
const FlatLevelData& NewLevel() {
  static const FlatLevelData level;
  return level;
}

// The separator depends on the text so far and not on the position, so empty parts at the front
// leave no separator behind.
std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
  std::string text;
  for (const std::string& part : parts) text.append(text.empty() ? "" : separator).append(part);
  return text;
}

template <class Number>
std::string NumberText(Number number) {
  // to_chars writes no terminating zero, hence the string is made from the two ends. A float comes
  // out in the shortest form that reads back as the same value, such as 0.1, whatever the locale.
  char buffer[40];
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, number).ptr};
}

// In quotes where it would read as something else.
std::string Quote(const std::string& text) {
  // The cast matters because isalnum is undefined for a negative char, which a byte of a
  // non-English letter can be.
  auto isPlain = [](char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-' || c == '.';
  };
  // Empty text is quoted too, or nothing would stand after the name.
  return !text.empty() && std::ranges::all_of(text, isPlain) ? text : engine::Json(text).Write();
}
// In quotes unless the game knows the name.
std::string Name(const std::string& text, bool isKnown) {
  return isKnown ? text : engine::Json(text).Write();
}
// Only the success of the parse counts; the parsed value is dropped and the text itself is
// written.
template <class E>
std::string EnumText(const std::string& text) {
  E value;
  return Name(text, engine::ParseEnum(text, value));
}

// Whether the values of a field say no more than yes or no.
bool IsFlag(const shooter::SaveData& data, int place) {
  // Looks at all names that share the place, not just one. A value of 0 or 1 equals its own truth
  // value; a 2 does not, and one such value is enough to make the field a number.
  return std::ranges::all_of(BubbleFields(), [&](const BubbleField& field) {
    const SaveValue* value = data.Find(field.key);
    return field.place != place || !value || value->AsInt() == value->AsBool();
  });
}

std::string ValueText(const BubbleField& field, const SaveValue& value) {
  // A flag is its bare name. That works because BubbleText has already dropped those that are
  // false.
  if (value.IsBool()) return std::string(field.key);
  std::string_view name = field.names ? field.names().NameOf(value.AsInt()) : "";
  return std::string(field.key) + "=" +
         (value.IsText() ? Quote(value.ToString())
          : name.empty() ? value.ToString()
                         : std::string(name));
}

// The kind and the values that a level file would hold, each field under one name only.
std::string BubbleText(const BubbleTypeBubbleDataPair& bubble) {
  const bool isNamed = !EnumTableOf(bubble.bubbleType).NameOf(static_cast<int>(bubble.bubbleType)).empty();
  std::string text = (isNamed ? "" : "#") + engine::EnumName(bubble.bubbleType);
  std::set<int> done;
  // The order of the checks matters. Zero, false and empty values leave before their place is
  // marked as done, and so does a number that cannot pass as a flag, so another name for the same
  // place can still write it. The usual captive is left out only after marking, which tells the
  // check at the end that the bubble does have a captive.
  auto add = [&](const BubbleField& field) {
    const SaveValue* value = bubble.bubbleData.Find(field.key);
    if (!value || *value == 0 || *value == false || *value == "") return;
    if (field.kind == BubbleField::Kind::NumberAsFlag && !IsFlag(bubble.bubbleData, field.place)) return;
    if (!done.insert(field.place).second) return;
    if (field.key == "npcId" && value->As<std::string>() == level_text::kUsualCaptive) return;
    text += " " + ValueText(field, *value);
  };
  // Own names go first, since the first name to claim a place wins and the general names then find
  // it taken. Each key in the table must be a known field, as the result is dereferenced
  // unchecked.
  for (auto [type, key] : kOwnNames)
    if (type == bubble.bubbleType) add(*FindBubbleField(key));
  for (const BubbleField& field : BubbleFields())
    if (field.key != "col" && field.key != "row") add(field);
  // Silence stands for the usual captive, so a bubble with no captive, or an empty one, has to say
  // so with an empty pair of quotes.
  if (bubble.bubbleType == BubbleType::NpcBubble && !done.contains(FindBubbleField("npcId")->place))
    text += " npcId=" + Quote("");
  return text;
}

class LevelWriter {
 public:
  explicit LevelWriter(const FlatLevelData& level) : level_(level) {
    // Built-in symbols are reserved even if the level has no such bubble, so SymbolFor cannot give
    // them a second meaning.
    for (const auto& [symbol, bubble] : level_text::BuiltInSymbols()) {
      symbols_[bubble] = symbol;
      used_.insert(symbol);
    }
  }

  std::string Write() {
    WriteSettings();
    WriteBoard();
    return text_;
  }

 private:
  void Line(const std::string& name, const std::string& value) { text_ += name + ": " + value + "\n"; }

  void WriteSettings() {
    const VuvavedLevelData& own = level_.vuvavedData;
    Line("mode", EnumText<GameMode>(level_.gameMode));
    Line("shots", NumberText(static_cast<int>(level_.bubbleCount)));
    if (level_.targetWinRate != 0) Line("winRate", NumberText(static_cast<int>(level_.targetWinRate)));
    if (level_.starScore1 != 0 || level_.starScore2 != 0 || level_.starScore3 != 0)
      Line("stars", NumberText(level_.starScore1) + ", " + NumberText(level_.starScore2) + ", " +
                        NumberText(level_.starScore3));
    if (!own.superType.empty() || !own.superColor.empty() || own.superBubblesRequired != 0)
      Line("super", Name(own.superType, SuperType::IsKnown(own.superType)) + ", " +
                        EnumText<BubbleColorMask>(own.superColor) + ", " +
                        NumberText(own.superBubblesRequired));
    if (own.freezeBallsRequired != 0) Line("freezeBalls", NumberText(own.freezeBallsRequired));
    // Every attack gets a line, even an enabled one with all its numbers at zero, whose line is
    // then empty after the colon. The number of attacks is thus kept.
    for (const CounterAttackSetting& attack : own.bossCounterAttacks) Line("attack", AttackText(attack));
    if (!own.location.empty()) Line("location", Quote(own.location));
    if (!level_.version.empty()) Line("version", Quote(level_.version));
    WriteColors();
  }

  static std::string AttackText(const CounterAttackSetting& attack) {
    std::vector<std::string> parts;
    if (!attack.enabled) parts.push_back("off");
    for (auto [name, field] : level_text::kAttackFields)
      if (attack.*field != 0) parts.push_back(std::string(name) + " " + NumberText(attack.*field));
    return Join(parts, ", ");
  }

  void WriteColors() {
    std::vector<std::string> queue;
    // A dot holds the place of a missing colour, so only dots at the end may go: colour, none,
    // colour, none becomes three items, with the dot in the middle kept.
    for (BubbleColorMask color : level_.startingBubbles) queue.push_back(QueueText(color));
    while (!queue.empty() && queue.back() == ".") queue.pop_back();
    if (!queue.empty()) Line("queue", Join(queue, " "));

    if (std::string weights = WeightsText(level_); weights != WeightsText(NewLevel()))
      Line("weights", weights);

    std::map<RandomType, std::string> randomizers = RandomizerTexts(level_);
    // What is left in the map is what differs from a new level. A type that only the new level has
    // is added as "none", one with the same text is erased, and a type that only this level has
    // stays untouched.
    for (const auto& [type, usual] : RandomizerTexts(NewLevel())) {
      auto [own, isMissing] = randomizers.try_emplace(type, "none");
      if (!isMissing && own->second == usual) randomizers.erase(own);
    }
    for (const auto& [type, text] : randomizers) Line("random " + engine::EnumName(type), text);
  }

  static std::string QueueText(BubbleColorMask color) {
    if (!HasColor(color)) return ".";
    std::string name = engine::EnumName(color);
    return std::isalpha(static_cast<unsigned char>(name[0])) ? name.substr(0, 1) : name;
  }
  static std::string WeightsText(const FlatLevelData& level) {
    std::map<BubbleColorMask, float> weights;
    // The map puts the colours in a fixed order and lets the last of two equal colours win, so two
    // lists that differ only in order compare as equal.
    for (const shooter::ColorWeightPair& pair : level.colorWeights) weights[pair.color] = pair.weight;
    std::vector<std::string> texts;
    for (auto [color, weight] : weights) AddWeight(texts, color, weight);
    return Join(texts, ", ");
  }
  static std::map<RandomType, std::string> RandomizerTexts(const FlatLevelData& level) {
    std::map<RandomType, std::string> texts;
    for (const auto& randomizer : level.colorRandomizers) {
      std::vector<std::string> parts = {engine::EnumName<shooter::RandomMethod>(randomizer->randomMethod)};
      for (BubbleColorMask color : ColorRandomizer::kColors)
        AddWeight(parts, color, randomizer->RandomWeight(color));
      texts[randomizer->randomType] = Join(parts, ", ");
    }
    return texts;
  }
  static void AddWeight(std::vector<std::string>& texts, BubbleColorMask color, float weight) {
    // A weight of zero and a missing weight give the same text.
    if (weight != 0) texts.push_back(engine::EnumName(color) + " " + NumberText(weight));
  }

  void WriteBoard() {
    std::string entries, outside;
    std::vector<std::string> rows;
    // Cells runs once, before any new symbol is made, so the cells hold built-in symbols only.
    // They come by row and then column.
    for (auto& [place, bubbles] : Cells()) {
      auto [row, col] = place;
      std::string cell = Join(bubbles, " + ");
      const char symbol = level_text::IsOnBoard(col, row) ? SymbolFor(cell, bubbles.back(), entries) : '\0';
      if (!symbol) {
        // Off the board, or with no symbol left, the cell is written out in full with the column
        // before the row.
        outside += "at " + NumberText(col) + " " + NumberText(row) + ": " + cell + "\n";
        continue;
      }
      while (static_cast<std::int64_t>(rows.size()) <= row) rows.push_back(EmptyRow(rows.size()));
      // Cells are two characters apart and odd rows start one further in: column 3 of row 1 lands
      // at 2 * 3 + 1 = 7. EmptyRow must keep to the same spacing.
      rows[row][2 * col + (row & 1)] = symbol;
    }
    // The drawing ends at the last row with a symbol in it, so the count is written only when the
    // level has more or fewer rows than that.
    if (level_.rowCount != static_cast<int>(rows.size())) Line("rows", NumberText(level_.rowCount));
    for (const std::string& part : {entries, outside})
      if (!part.empty()) text_ += "\n" + part;
    text_ += "\nboard:\n" + Join(rows, "\n") + (rows.empty() ? "" : "\n");
  }

  // What stands in each cell, by row and column, plain bubbles first: the order in a level turns with each
  // save.
  std::map<std::pair<std::int64_t, std::int64_t>, std::vector<std::string>> Cells() const {
    std::map<std::pair<std::int64_t, std::int64_t>, std::vector<std::string>> cells;
    for (const BubbleTypeBubbleDataPair& bubble : level_.bubbles) {
      const SaveValue* col = bubble.bubbleData.Find("col");
      const SaveValue* row = bubble.bubbleData.Find("row");
      std::string text = BubbleText(bubble);
      if (auto symbol = symbols_.find(text); symbol != symbols_.end()) text = symbol->second;
      // A bubble without a column or row counts as being at 0 there.
      cells[{row ? row->AsInt() : 0, col ? col->AsInt() : 0}].push_back(text);
    }
    // Built-in symbols are one character long and so sort to the front. The same bubbles then
    // always give the same cell text, and the last one, whose initial SymbolFor tries, is a
    // spelled-out bubble if there is one.
    for (auto& [place, bubbles] : cells)
      std::ranges::sort(bubbles, {},
                        [](const std::string& text) { return std::pair(text.size() > 1, text); });
    return cells;
  }

  // Makes an entry for what has none yet, by its initial if possible; null when the symbols have run out.
  char SymbolFor(const std::string& cell, const std::string& top, std::string& entries) {
    if (cell.size() == 1) return cell[0];
    if (auto known = symbols_.find(cell); known != symbols_.end()) return known->second;
    // The wishes are the initial as it is, the initial in lower case, A to Z, then the other
    // visible ASCII characters from the tilde down. Repeats do no harm, as used_ turns them away.
    std::string wishes = {top[0], static_cast<char>(std::tolower(static_cast<unsigned char>(top[0])))};
    for (char c = 'A'; c <= 'Z'; ++c) wishes += c;
    for (char c = '~'; c > ' '; --c) wishes += c;
    for (char symbol : wishes) {
      if (!level_text::CanBeSymbol(symbol) || !used_.insert(symbol).second) continue;
      entries += std::string(1, symbol) + " = " + cell + "\n";
      // Remembered under the whole cell text, so the next equal cell reuses the symbol and adds no
      // second entry.
      return symbols_[cell] = symbol;
    }
    return '\0';
  }

  static std::string EmptyRow(std::size_t row) {
    std::string text(row & 1, ' ');
    for (int col = 0; level_text::IsOnBoard(col, static_cast<int>(row)); ++col) text += col == 0 ? "." : " .";
    return text;
  }

  const FlatLevelData& level_;
  std::map<std::string, char> symbols_;
  std::set<char> used_;
  std::string text_;
};

}  // namespace

// Each call needs a fresh writer, because text and symbols pile up in it. It only refers to the
// level, which outlives it here.
std::string WriteLevelText(const FlatLevelData& level) {
  return LevelWriter(level).Write();
}

}  // namespace game
