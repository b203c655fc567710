/*
 * Parses the text of a level into a FlatLevelData, line by line. Read cuts off the note and passes
 * the line to ReadLine, which takes it for a row once the board has begun, and before that for an
 * entry, a randomizer, a bubble at a place or a setting from kSettings. Entries are kept as lists
 * of bubbles, which rows and later entries copy, so a symbol must be defined before it is used. A
 * problem is noted with its line and reading goes on, so one pass can report several; the level is
 * withheld at the end.
 */
#include <algorithm>
#include <charconv>
#include <map>
#include <optional>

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
using shooter::RandomMethod;
using shooter::RandomType;
using shooter::SaveData;
using std::string_view;

string_view Trim(string_view text) {
  constexpr string_view kBlanks = " \t\r";
  // A text of blanks alone gives npos here, which is cut down to its size, so all of it goes. In
  // the next line npos + 1 is 0, which leaves an empty text empty.
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  return text.substr(0, text.find_last_not_of(kBlanks) + 1);
}

// The size of the text if it isn't there.
std::size_t FindOutsideQuotes(string_view text, string_view what) {
  bool quoted = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // Within quotes a backslash takes the next character with it, so \" doesn't end the quote. A
    // quote that isn't closed hides the rest of the line from the search.
    if (quoted && text[i] == '\\') {
      ++i;
    } else if (text[i] == '"') {
      quoted = !quoted;
    } else if (!quoted && text.substr(i).starts_with(what)) {
      return i;
    }
  }
  return text.size();
}

// What stands before and after the separator.
std::pair<string_view, string_view> Cut(string_view text, string_view separator) {
  // Without the separator, the first part is the whole text and the second is empty. The minimum
  // below keeps substr from starting past the end, which would throw.
  std::size_t at = FindOutsideQuotes(text, separator);
  return {Trim(text.substr(0, at)), Trim(text.substr(std::min(at + separator.size(), text.size())))};
}

// The parts between the separators; empty ones don't count.
std::vector<string_view> Split(string_view text, string_view separator) {
  std::vector<string_view> parts;
  // Cut takes at least the separator away, so this ends. "red 1,, blue 2" gives two parts.
  while (!text.empty()) {
    auto [part, rest] = Cut(text, separator);
    if (!part.empty()) parts.push_back(part);
    text = rest;
  }
  return parts;
}

// Good for one text: the line, the rows and the entries are counted on and not reset.
class LevelReader {
 public:
  explicit LevelReader(std::vector<std::string>& problems) : problems_(problems) {
    for (const auto& [symbol, bubble] : level_text::BuiltInSymbols()) entries_[symbol] = ReadBubbles(bubble);
    level_->gameMode = engine::EnumName(GameMode::PopBubbles);
  }

  std::shared_ptr<FlatLevelData> Read(string_view text) {
    for (line_ = 1; !text.empty(); ++line_) {
      string_view line = text.substr(0, text.find('\n'));
      // The last line may lack its line break, so no more is removed than there is.
      text.remove_prefix(std::min(line.size() + 1, text.size()));
      // Blanks at the start stay, since the columns of a board row are counted from there.
      ReadLine(line.substr(0, FindOutsideQuotes(line, "//")));
    }
    // A number given by "rows" wins, even if the board has more rows than that.
    level_->rowCount = rowCount_.value_or(boardRows_);
    return problems_.size() == before_ ? level_ : nullptr;
  }

 private:
  using Bubbles = std::vector<BubbleTypeBubbleDataPair>;

  void Problem(string_view subject, const std::string& what) {
    problems_.push_back("line " + std::to_string(line_) + ": \"" + std::string(subject) + "\" " + what);
  }

  void ReadLine(string_view line) {
    // This holds on the board too: an empty line, or one with just a note, is no row and doesn't
    // change which rows are shifted. An empty row needs its dots.
    if (Trim(line).empty()) return;
    // From here on there is no way back, so a setting below the board would be read as a row.
    if (isInBoard_) return ReadRow(line);
    // The blank before the sign tells an entry from a value such as fillAmount=3. A line of a
    // single character also counts as an entry, and is then reported because it names no bubble.
    if (auto [symbol, bubbles] = Cut(line, " ="); symbol.size() == 1) return ReadEntry(symbol[0], bubbles);
    if (FindOutsideQuotes(line, ":") == line.size())
      return Problem(Trim(line), "is neither a setting (name: value) nor an entry (symbol = bubbles)");
    auto [name, value] = Cut(line, ":");
    const std::vector<string_view> words = Split(name, " ");
    if (words.size() == 2 && words[0] == "random") return ReadRandomizer(words[1], value);
    // Unlike a row, this doesn't check IsOnBoard, so it can reach cells outside of the usual
    // board.
    if (words.size() == 3 && words[0] == "at")
      return Place(ReadShort(words[1]), ReadShort(words[2]), ReadBubbles(value));
    auto setting = kSettings.find(name);
    if (setting == kSettings.end()) return Problem(name, "is no setting");
    (this->*setting->second)(value);
  }

  // --- values ---

  template <class Number>
  Number ReadNumber(string_view text) {
    // After a problem this 0 is returned so that reading can go on; it reaches no caller, since
    // Read then gives null.
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error == std::errc::result_out_of_range) {
      // The limit is that of the type: 40000 is too big for a short, but not for a star score.
      Problem(text, "is too big");
    } else if (error != std::errc() || end != text.data() + text.size()) {
      // All of the text must be used up, so "12x" and an empty text are no numbers.
      Problem(text, "is no number");
    }
    return number;
  }
  std::int16_t ReadShort(string_view text) { return ReadNumber<std::int16_t>(text); }

  std::string ReadText(string_view text) {
    // Plain text is taken as it stands. Quoted text is read as a JSON string, which settles its
    // escapes.
    if (!text.starts_with('"')) return std::string(text);
    try {
      return engine::Json::Parse(text).AsText();
    } catch (const engine::JsonError&) {
      Problem(text, "is no text: a quote or an escape is wrong");
      return {};
    }
  }
  // One of the names that the game knows, or any text in quotes.
  template <class IsKnown>
  std::string ReadName(string_view text, const std::string& kind, IsKnown&& isKnown) {
    if (!text.starts_with('"') && !isKnown(text)) Problem(text, "is no " + kind);
    return ReadText(text);
  }
  // By name or by number.
  std::int16_t ReadNamedNumber(string_view text, const engine::EnumTable& names) {
    // Names go first, because one like "r1" has a digit in second place too and would pass for a
    // number below.
    if (const long long* value = names.ValueOf(text)) return static_cast<std::int16_t>(*value);
    // A digit in first or second place lets "12" and "-3" through; without any digit the result is
    // npos, which is far above 1.
    if (text.find_first_of("0123456789") <= 1) return ReadShort(text);
    Problem(text, "is no " + std::string(names.Type()));
    return 0;
  }
  template <class E>
  E ReadEnum(string_view text) {
    return static_cast<E>(ReadNamedNumber(text, EnumTableOf(E{})));
  }

  // --- settings ---

  void ReadBoard(string_view) { isInBoard_ = true; }
  void ReadMode(string_view value) {
    GameMode mode;
    level_->gameMode =
        ReadName(value, "game mode", [&](string_view name) { return engine::ParseEnum(name, mode); });
  }
  void ReadShots(string_view value) { level_->bubbleCount = ReadShort(value); }
  void ReadWinRate(string_view value) { level_->targetWinRate = ReadShort(value); }
  void ReadRowCount(string_view value) { rowCount_ = ReadShort(value); }
  void ReadVersion(string_view value) { level_->version = ReadText(value); }
  void ReadLocation(string_view value) { level_->vuvavedData.location = ReadText(value); }
  void ReadFreezeBalls(string_view value) { level_->vuvavedData.freezeBallsRequired = ReadShort(value); }

  void ReadStars(string_view value) {
    const std::vector<string_view> scores = Split(value, ",");
    // Split drops empty parts, so "1000,,3000" is refused rather than read with a gap.
    if (scores.size() != 3) return Problem(value, "is not three scores");
    level_->starScore1 = ReadNumber<int>(scores[0]);
    level_->starScore2 = ReadNumber<int>(scores[1]);
    level_->starScore3 = ReadNumber<int>(scores[2]);
  }

  void ReadSuper(string_view value) {
    const std::vector<string_view> parts = Split(value, ",");
    if (parts.size() != 3) return Problem(value, "is not a super, a colour and a number of pops");
    BubbleColorMask color;
    VuvavedLevelData& own = level_->vuvavedData;
    own.superType = ReadName(parts[0], "super", &SuperType::IsKnown);
    own.superColor =
        ReadName(parts[1], "colour", [&](string_view name) { return engine::ParseEnum(name, color); });
    own.superBubblesRequired = ReadShort(parts[2]);
  }

  void ReadQueue(string_view value) {
    const std::vector<string_view> symbols = Split(value, " ");
    auto& queue = level_->startingBubbles;
    // The queue can grow but doesn't shrink: places after the last symbol keep what they held.
    queue.resize(std::max(queue.size(), symbols.size()));
    for (std::size_t i = 0; i < symbols.size(); ++i) queue.at(i) = ReadQueueColor(symbols[i]);
  }
  BubbleColorMask ReadQueueColor(string_view symbol) {
    if (symbol == ".") return BubbleColorMask::colorless;
    // A single letter is compared with the first letters of the colours; anything longer is read
    // as a full name or a number.
    for (BubbleColorMask color : shooter::kBubbleColorMasks)
      if (HasColor(color) && engine::EnumName(color).substr(0, 1) == symbol) return color;
    return ReadEnum<BubbleColorMask>(symbol);
  }

  // "red 2, blue 1" as colours with their weights.
  std::vector<std::pair<BubbleColorMask, float>> ReadColorWeights(const std::vector<string_view>& list) {
    std::vector<std::pair<BubbleColorMask, float>> weights;
    for (string_view each : list) {
      auto [color, weight] = Cut(each, " ");
      // A colour without a weight leaves an empty text here, which is reported as no number.
      weights.emplace_back(ReadEnum<BubbleColorMask>(color), ReadNumber<float>(weight));
    }
    return weights;
  }

  void ReadWeights(string_view value) {
    // The line replaces the weights as a whole: colours that it doesn't mention end up at 0. If it
    // names one twice, the last weight counts.
    for (shooter::ColorWeightPair& pair : level_->colorWeights) pair.weight = 0;
    for (auto [color, weight] : ReadColorWeights(Split(value, ","))) {
      auto& pairs = level_->colorWeights;
      auto pair = std::ranges::find_if(pairs, [color = color](auto& pair) { return pair.color == color; });
      if (pair == pairs.end()) pair = pairs.insert(pair, {color, 0});
      pair->weight = weight;
    }
  }

  void ReadRandomizer(string_view name, string_view value) {
    std::vector<string_view> list = Split(value, ",");
    const auto type = ReadEnum<RandomType>(name);
    auto& randomizers = level_->colorRandomizers;
    // A later line for the same randomizer replaces the earlier one, and "none" leaves it out
    // altogether.
    std::erase_if(randomizers, [&](const auto& randomizer) { return randomizer->randomType == type; });
    if (value == "none") return;
    if (list.empty())
      return Problem(value, "is neither \"each\" nor \"once\", and colours with their weights");
    const auto method = ReadEnum<RandomMethod>(list[0]);
    // The first part is the method, so what remains are colours with their weights.
    list.erase(list.begin());
    auto randomizer = std::make_shared<ColorRandomizer>(type, method, ColorRandomizer::Weights{});
    for (auto [color, weight] : ReadColorWeights(list)) {
      // ReadEnum also takes numbers and other names of the mask, but a weight belongs to exactly
      // one colour.
      if (!IsSingleColor(color)) return Problem(value, "weighs something else than a colour");
      randomizer->RandomWeight(color) = weight;
    }
    // Inserted before the first of a higher type, so lines for r3 and then r1 still end up as r1,
    // r3.
    auto place =
        std::ranges::find_if(randomizers, [&](const auto& other) { return other->randomType > type; });
    randomizers.insert(place, std::move(randomizer));
  }

  void ReadAttack(string_view value) {
    CounterAttackSetting attack{.enabled = true};
    for (string_view each : Split(value, ",")) {
      auto [name, number] = Cut(each, " ");
      auto field =
          std::ranges::find(level_text::kAttackFields, name, [](auto& field) { return field.first; });
      if (name == "off") {
        attack.enabled = false;
      } else if (field == std::end(level_text::kAttackFields)) {
        Problem(name, "is nothing that an attack has");
      } else {
        // The table pairs each word with a pointer to a member: "cover 20" sets coverPercent to
        // 20.
        attack.*field->second = ReadShort(number);
      }
    }
    level_->vuvavedData.bossCounterAttacks.push_back(attack);
  }

  // --- bubbles ---

  void ReadEntry(char symbol, string_view bubbles) {
    if (!level_text::CanBeSymbol(symbol)) return Problem({&symbol, 1}, "can't be a symbol");
    // The built-in symbols are entries as well, so a text can't give "r" or "1" another meaning.
    if (entries_.contains(symbol)) return Problem({&symbol, 1}, "has a meaning already");
    // The bubbles are read before the symbol is added, so an entry that names itself finds nothing
    // and is reported instead of running in circles.
    entries_[symbol] = ReadBubbles(bubbles);
  }

  // "r + GhostBubble GhostVis": symbols and kinds with their values, from the bottom up.
  Bubbles ReadBubbles(string_view text) {
    Bubbles bubbles;
    // "r + GhostBubble GhostVis" gives two bubbles: the red one that "r" stands for, then a
    // GhostBubble whose GhostVis is true.
    for (string_view part : Split(text, " + ")) {
      const std::vector<string_view> words = Split(part, " ");
      // A single character is a symbol, and its bubbles are copied in with their values. Anything
      // longer is a kind, followed by its values.
      if (words.size() == 1 && words[0].size() == 1) {
        if (const Bubbles* entry = FindEntry(words[0][0]))
          bubbles.insert(bubbles.end(), entry->begin(), entry->end());
        continue;
      }
      BubbleTypeBubbleDataPair& bubble = bubbles.emplace_back();
      if (words[0].starts_with('#')) {
        bubble.bubbleType = static_cast<BubbleType>(ReadShort(words[0].substr(1)));
      } else if (!engine::ParseEnum(words[0], bubble.bubbleType)) {
        Problem(words[0], "is no kind of bubble");
      }
      for (std::size_t i = 1; i < words.size(); ++i) ReadValue(words[i], bubble.bubbleData);
      // Looked up after the values are read, so the usual captive is added only where the text
      // gave neither of the two.
      const bool isNamed = bubble.bubbleData.Find("npcId") || bubble.bubbleData.Find("item");
      if (bubble.bubbleType == BubbleType::NpcBubble && !isNamed)
        bubble.bubbleData.Add("npcId", std::string(level_text::kUsualCaptive));
    }
    if (bubbles.empty()) Problem(text, "names no bubble");
    return bubbles;
  }

  // "fillAmount=3", or just "GhostVis" for what is true.
  void ReadValue(string_view word, SaveData& data) {
    auto [key, value] = Cut(word, "=");
    const BubbleField* field = FindBubbleField(key);
    // The column and the row come from Place, which adds them itself, so a bubble may not bring
    // its own.
    if (!field || key == "col" || key == "row") return Problem(key, "is no value of a bubble");
    if (field->kind == BubbleField::Kind::Text) {
      data.Set(key, ReadText(value));
    } else if (field->kind == BubbleField::Kind::Number) {
      data.Set(key, field->names ? ReadNamedNumber(value, field->names()) : ReadShort(value));
    } else if (key == word) {
      data.Set(key, true);
    } else {
      Problem(word, "is either there or not, without a value");
    }
  }

  const Bubbles* FindEntry(char symbol) {
    auto entry = entries_.find(symbol);
    if (entry != entries_.end()) return &entry->second;
    Problem({&symbol, 1}, "has no entry");
    return nullptr;
  }

  void ReadRow(string_view line) {
    // Counted before anything can go wrong, so a faulty row doesn't change the shift or the number
    // of those below it.
    const int row = boardRows_++;
    const std::size_t shift = row & 1;
    for (std::size_t i = 0; i < line.size(); ++i) {
      if (line[i] == ' ' || line[i] == '\r') continue;
      // A cell takes two characters, a symbol and a blank. In row 0, position 4 is column 2; in
      // row 1, which is shifted by one, position 3 is column 1.
      const int col = static_cast<int>(i / 2);
      if (i % 2 != shift)
        return Problem(Trim(line),
                       "is out of line at column " + std::to_string(i + 1) +
                           (shift ? ": this row starts with one blank" : ": this row starts with none"));
      // Even rows end at column 10 and odd ones at column 9, so a symbol at position 22 of row 0
      // is too far right.
      if (!level_text::IsOnBoard(col, row)) return Problem(Trim(line), "is longer than the board");
      if (line[i] == '.') continue;
      if (const Bubbles* entry = FindEntry(line[i])) Place(col, row, *entry);
    }
  }

  void Place(int col, int row, const Bubbles& bubbles) {
    for (const BubbleTypeBubbleDataPair& bubble : bubbles) {
      // The place goes in first, then the bubble's own values. Bubbles of one cell are added in
      // the order of the entry, which keeps the lowest first.
      SaveData data = {{"col", col}, {"row", row}};
      for (const auto& [key, value] : bubble.bubbleData) data.Add(key, value);
      level_->bubbles.push_back({bubble.bubbleType, std::move(data)});
    }
  }

  static const std::map<string_view, void (LevelReader::*)(string_view)> kSettings;

  std::vector<std::string>& problems_;
  // Taken before the constructor's body runs, so a problem with a built-in symbol counts too. It
  // reads problems_, which must therefore be declared above it.
  const std::size_t before_ = problems_.size();
  std::shared_ptr<FlatLevelData> level_ = std::make_shared<FlatLevelData>();
  std::map<char, Bubbles> entries_;
  int line_ = 0;
  bool isInBoard_ = false;
  int boardRows_ = 0;
  std::optional<int> rowCount_;
};

// The keys are views of literals, which last as long as the program. A new setting needs a method
// of this signature and a line here.
const std::map<string_view, void (LevelReader::*)(string_view)> LevelReader::kSettings = {
    {"board", &LevelReader::ReadBoard},       {"mode", &LevelReader::ReadMode},
    {"shots", &LevelReader::ReadShots},       {"winRate", &LevelReader::ReadWinRate},
    {"rows", &LevelReader::ReadRowCount},     {"version", &LevelReader::ReadVersion},
    {"location", &LevelReader::ReadLocation}, {"freezeBalls", &LevelReader::ReadFreezeBalls},
    {"stars", &LevelReader::ReadStars},       {"super", &LevelReader::ReadSuper},
    {"queue", &LevelReader::ReadQueue},       {"weights", &LevelReader::ReadWeights},
    {"attack", &LevelReader::ReadAttack},
};

}  // namespace

std::shared_ptr<FlatLevelData> ReadLevelText(string_view text, std::vector<std::string>& problems) {
  return LevelReader(problems).Read(text);
}

}  // namespace game
