/*
 * Turns JSON text into a tree of Json values and writes such a tree back as text. Parse drops a
 * leading byte order mark, refuses NULs and hands the text to a Parser, which walks it once by
 * recursive descent and throws a JsonError at the first problem. Write recurses over the finished
 * tree, and WriteAscii re-encodes what Write made. Reading and writing share one check of UTF-8,
 * but the parser refuses broken bytes where the writer replaces them. Lookups in a tree don't
 * throw for something absent: they answer a null pointer, a shared null value or the caller's
 * fallback.
 */
#include "engine/base/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <iterator>

namespace engine {
namespace {

// operator[] and At answer a reference to this when nothing is found, so it has to outlive every
// Json.
const Json kNull;

[[noreturn]] void FailAt(std::string_view text, std::size_t at, const std::string& what) {
  const std::string_view before = text.substr(0, at);
  const auto line = 1 + std::count(before.begin(), before.end(), '\n');
  const auto column = before.size() - (before.rfind('\n') + 1) + 1;
  throw JsonError("line " + std::to_string(line) + ", column " + std::to_string(column) + ": " + what);
}

// How many bytes the character at this place has; 0 where the text is broken.
std::size_t CharacterLength(std::string_view text) {
  auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  // The text must hold at least one byte.
  unsigned first = byte(0);
  // 0x80 to 0xBF only continue a character, 0xC0 and 0xC1 could only start an overlong form of
  // ASCII, and from 0xF5 on the result would lie beyond U+10FFFF.
  std::size_t length = first < 0x80   ? 1
                       : first < 0xC2 ? 0
                       : first < 0xE0 ? 2
                       : first < 0xF0 ? 3
                       : first < 0xF5 ? 4
                                      : 0;
  if (length == 0 || length > text.size()) return 0;
  for (std::size_t i = 1; i < length; ++i)
    if ((byte(i) & 0xC0) != 0x80) return 0;
  // After 0xE0 a second byte below 0xA0 would encode less than U+0800, and after 0xF0 one below
  // 0x90 less than U+10000: both fit a shorter form.
  bool isTooLong = (first == 0xE0 && byte(1) < 0xA0) || (first == 0xF0 && byte(1) < 0x90);
  // 0xED with more than 0x9F gives the surrogates U+D800 to U+DFFF, and 0xF4 with more than 0x8F
  // passes U+10FFFF.
  bool isNoCharacter = (first == 0xED && byte(1) > 0x9F) || (first == 0xF4 && byte(1) > 0x8F);
  return isTooLong || isNoCharacter ? 0 : length;
}

// Adds a letter as UTF-8.
void AddLetter(unsigned letter, std::string& out) {
  if (letter < 0x80) {
    out += static_cast<char>(letter);
    return;
  }
  const int following = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
  // The shift leaves as many leading ones as the character has bytes. For U+20AC, `following` is
  // 2: 0xFF00 >> 3 & 0xFF is 0xE0, joined with 0x20AC >> 12 = 2 to 0xE2. The loop then adds 0x82
  // and 0xAC, six bits each.
  out += static_cast<char>((0xFF00 >> (following + 1) & 0xFF) | letter >> 6 * following);
  for (int i = following; i-- > 0;) out += static_cast<char>(0x80 | (letter >> 6 * i & 0x3F));
}

// Every start of the game reads megabytes with this.
class Parser {
 public:
  // Keeps only a view, so the text has to outlive the parser.
  Parser(std::string_view text, bool isAuthored)
      : text_(text), at_(text.data()), end_(at_ + text.size()), isAuthored_(isAuthored) {}

  Json ReadAll() {
    Json value = Read(0);
    if (Next() != kEnd) Fail("expected the end");
    return value;
  }

 private:
  // What no text holds, since its NULs are found before.
  static constexpr char kEnd = '\0';

  [[noreturn]] void Fail(const std::string& what) const {
    FailAt(text_, static_cast<std::size_t>(at_ - text_.data()), what);
  }

  char Here() const { return at_ < end_ ? *at_ : kEnd; }
  bool Takes(char c) {
    if (Here() != c) return false;
    ++at_;
    return true;
  }

  // The first character of the next token.
  char Next() {
    // Moves past blanks and, in authored text, comments, but leaves the token itself unread.
    // Elsewhere a '/' is returned like any other character and fails where a value or separator is
    // expected.
    while (true) {
      while (at_ < end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t')) ++at_;
      if (Here() != '/' || !isAuthored_) return Here();
      SkipComment();
    }
  }

  void SkipComment() {
    const std::string_view rest(at_, end_);
    std::size_t length = rest.npos;
    // find_first_of answers npos for a comment on the last line; the minimum turns that into the
    // rest of the text, so such a comment counts as ended.
    if (rest.starts_with("//")) length = std::min(rest.find_first_of("\r\n"), rest.size());
    if (rest.starts_with("/*")) length = rest.find("*/", 2);
    if (length == rest.npos) Fail("expected a comment that ends");
    at_ += rest[1] == '*' ? length + 2 : length;
  }

  Json Read(int depth) {
    // Each level takes room on the stack, also when the value is written or ends.
    constexpr int kDeepest = 1000;
    // Each takes some 150 bytes, but only three in the text that a stranger sends. The game's longest text
    // has 25,000.
    constexpr int kMost = 100'000;
    if (++values_ > kMost && !isAuthored_) throw JsonError("has too many values");
    const char first = Next();
    // The outermost bracket is met at depth 0, so 1000 nested levels pass and the next one is
    // refused.
    if ((first == '{' || first == '[') && depth == kDeepest) throw JsonError("has too many levels");
    switch (first) {
      case '{':
        return ReadObject(depth + 1);
      case '[':
        return ReadArray(depth + 1);
      case '"':
        return ReadText();
      case 't':
        return ReadWord("true", true);
      case 'f':
        return ReadWord("false", false);
      case 'n':
        return ReadWord("null", nullptr);
      default:
        // Whatever starts no other value ends up here, the end of the text too; SkipDigits then
        // reports "expected a value".
        return ReadNumber();
    }
  }

  // Checks only the beginning: in "truer" the word is taken, and the "r" fails when the caller
  // looks for a separator or the end.
  Json ReadWord(std::string_view word, Json value) {
    if (!std::string_view(at_, end_).starts_with(word)) Fail("expected a value");
    at_ += word.size();
    return value;
  }

  // Whether another entry follows the last one, or the first one the bracket.
  bool HasMore(char closing, bool isFirst) {
    if (Next() == closing) {
      ++at_;
      return false;
    }
    if (isFirst) return true;
    if (!Takes(',')) Fail(std::string("expected ',' or '") + closing + "'");
    // Authored text may end a list with a comma: in "[1,]" the bracket is consumed here. Otherwise
    // this answers true, and the caller fails on the bracket when it reads the next entry.
    return !(isAuthored_ && Next() == closing && Takes(closing));
  }

  // The entries are gathered apart, so that the list takes memory once and only what it needs.
  template <class Entry>
  static std::vector<Entry> TakeFrom(std::vector<Entry>& gathered, std::size_t start) {
    const auto first = gathered.begin() + static_cast<std::ptrdiff_t>(start);
    std::vector<Entry> entries(std::make_move_iterator(first), std::make_move_iterator(gathered.end()));
    gathered.erase(first, gathered.end());
    return entries;
  }

  Json ReadArray(int depth) {
    ++at_;
    // Nested lists share elements_ as a stack, each owning what lies from its `start` on. In
    // [1,[2,3]] the inner list starts at 1, takes 2 and 3 off again and leaves the size at 1,
    // before the outer one pushes it as its second element.
    const std::size_t start = elements_.size();
    while (HasMore(']', elements_.size() == start)) elements_.push_back(Read(depth));
    return Json::MakeArray(TakeFrom(elements_, start));
  }

  Json ReadObject(int depth) {
    ++at_;
    const std::size_t start = members_.size();
    while (HasMore('}', members_.size() == start)) {
      if (Next() != '"') Fail("expected a name");
      std::string name = ReadText();
      if (Next() != ':') Fail("expected ':'");
      ++at_;
      Json value = Read(depth);
      // Added only once the value is complete, since objects inside it put their own members on
      // the same stack. A repeated name is kept as a further member.
      members_.emplace_back(std::move(name), std::move(value));
    }
    return Json::MakeObject(TakeFrom(members_, start));
  }

  std::string ReadText() {
    std::string text;
    for (++at_; !Takes('"');) {
      const char* const start = at_;
      // Runs of plain characters are checked here and appended in one go; a quote, a backslash, a
      // control character or the end stops the run.
      while (at_ < end_ && static_cast<unsigned char>(*at_) >= 0x20 && *at_ != '"' && *at_ != '\\') {
        const std::size_t length = static_cast<unsigned char>(*at_) < 0x80 ? 1 : CharacterLength({at_, end_});
        if (length == 0) Fail("is no UTF-8");
        at_ += length;
      }
      text.append(start, at_);
      if (Here() == '\\') {
        ReadEscape(text);
      } else if (Here() != '"') {
        Fail(at_ == end_ ? "expected '\"'" : "a text can't hold this character as it is");
      }
    }
    return text;
  }

  void ReadEscape(std::string& text) {
    // The two strings run in parallel: 'n' stands at 5 in kNames, and kMeant holds the line break
    // at 5.
    constexpr std::string_view kNames = "\"\\/bfnrt", kMeant = "\"\\/\b\f\n\r\t";
    ++at_;
    if (Takes('u')) return AddLetter(ReadLetter(), text);
    const std::size_t which = at_ < end_ ? kNames.find(*at_) : kNames.npos;
    if (which == kNames.npos) Fail("there is no such escape");
    text += kMeant[which];
    ++at_;
  }

  unsigned ReadLetter() {
    const unsigned first = ReadUnit();
    if (first < 0xD800 || first > 0xDFFF) return first;
    const bool hasSecond = first < 0xDC00 && Takes('\\') && Takes('u');
    const unsigned second = hasSecond ? ReadUnit() : 0;
    if (second < 0xDC00 || second > 0xDFFF) Fail("is half a letter");
    return 0x10000 + ((first & 0x3FF) << 10 | (second & 0x3FF));
  }

  unsigned ReadUnit() {
    unsigned unit = 0;
    const char* const end = at_ + std::min<std::ptrdiff_t>(4, end_ - at_);
    // from_chars accepts neither a sign nor "0x" here, so reaching at_ + 4 proves four digits. The
    // range is cut at the end of the text.
    if (std::from_chars(at_, end, unit, 16).ptr != at_ + 4) Fail("expected four hexadecimal digits");
    at_ += 4;
    return unit;
  }

  void SkipDigits() {
    if (Here() < '0' || Here() > '9') Fail("expected a value");
    while (Here() >= '0' && Here() <= '9') ++at_;
  }

  Json ReadNumber() {
    const char* const start = at_;
    Takes('-');
    // A leading 0 stands alone: of "012" only the 0 is read, and the caller fails on the "1".
    if (!Takes('0')) SkipDigits();
    const char* const endOfWhole = at_;
    if (Takes('.')) SkipDigits();
    if (Takes('e') || Takes('E')) {
      if (!Takes('-')) Takes('+');
      SkipDigits();
    }
    std::int64_t whole = 0;
    // Without fraction or exponent the number stays an integer if it fits 64 bits;
    // 9223372036854775808 doesn't and goes on as a double.
    if (at_ == endOfWhole && std::from_chars(start, at_, whole).ec == std::errc()) return whole;
    double value = 0;
    // Answers nothing for what is too small either, which is as good as 0.
    if (std::from_chars(start, at_, value).ec != std::errc())
      value = std::strtod(std::string(start, at_).c_str(), nullptr);
    // strtod answers infinity for something like 1e999.
    if (!std::isfinite(value)) Fail("is too large a number");
    return value;
  }

  const std::string_view text_;
  const char* at_;
  // Initialised from at_, so it must stay declared after it.
  const char* const end_;
  // Allows comments and a comma before a closing bracket, and lifts the limit on the number of
  // values.
  const bool isAuthored_;
  int values_ = 0;
  std::vector<Json> elements_;
  std::vector<Json::Member> members_;
};

void WriteEscape(unsigned unit, std::string& out) {
  constexpr char kHex[] = "0123456789abcdef";
  out += "\\u";
  for (int shift : {12, 8, 4, 0}) out += kHex[unit >> shift & 15];
}

void WriteText(const std::string& text, std::string& out) {
  out += '"';
  for (std::size_t i = 0; i < text.size(); ++i) {
    char c = text[i];
    if (static_cast<unsigned char>(c) >= 0x80) {
      // What is broken is replaced, or nobody could read the file again.
      std::size_t length = CharacterLength(std::string_view(text).substr(i));
      // One U+FFFD stands for each broken byte, since `i` then advances by just one.
      out += length > 0 ? std::string_view(text).substr(i, length) : "\xEF\xBF\xBD";
      if (length > 0) i += length - 1;
      continue;
    }
    switch (c) {
      case '"':
        out += "\\\"";
        break;
      case '\\':
        out += "\\\\";
        break;
      case '\n':
        out += "\\n";
        break;
      case '\r':
        out += "\\r";
        break;
      case '\t':
        out += "\\t";
        break;
      case '\b':
        out += "\\b";
        break;
      case '\f':
        out += "\\f";
        break;
      default:
        if (c >= 0x20) {
          out += c;
        } else {
          WriteEscape(static_cast<unsigned char>(c), out);
        }
    }
  }
  out += '"';
}

template <class Number>
void WriteNumber(Number value, std::string& out) {
  // JSON has no way to write infinity or NaN.
  if (!std::isfinite(value)) {
    out += "null";
    return;
  }
  char buffer[40];
  // Gives the shortest text that reads back as the same value of this type, so a float 0.1 becomes
  // "0.1" and not the longer digits of its double.
  auto end = std::to_chars(buffer, buffer + sizeof buffer, value).ptr;
  std::string_view text(buffer, end - buffer);
  out += text;
  // Without this, 3.0 would be written as "3" and come back as an integer.
  if (text.find_first_of(".e") == text.npos) out += ".0";
}

void NewLine(int indent, int depth, std::string& out) {
  // A negative indent puts everything on one line.
  if (indent < 0) return;
  out += '\n';
  out.append(static_cast<std::size_t>(indent * depth), ' ');
}

}  // namespace

// What exceeds the signed 64-bit range is kept as a double, which may round it.
Json::Json(unsigned long value)
    : Json(std::in_range<std::int64_t>(value) ? Json(static_cast<std::int64_t>(value))
                                              : Json(static_cast<double>(value))) {}

Json Json::MakeArray(Array elements) {
  Json value;
  value.kind_ = Kind::Array;
  value.elements_ = std::move(elements);
  return value;
}

Json Json::MakeObject(Object members) {
  Json value;
  value.kind_ = Kind::Object;
  value.members_ = std::move(members);
  return value;
}

Json Json::Parse(std::string_view text, bool allowComments) {
  // Removed first, so positions in error messages don't count it.
  if (text.substr(0, 3) == "\xEF\xBB\xBF") text.remove_prefix(3);
  if (std::size_t nul = text.find('\0'); nul != text.npos) FailAt(text, nul, "a NUL has no place in JSON");
  return Parser(text, allowComments).ReadAll();
}

std::string Json::Write(int indent) const {
  std::string out;
  // The lambda gets itself as `self`, since it can't name itself to recurse.
  auto write = [&](auto& self, const Json& value, int depth) -> void {
    switch (value.kind_) {
      case Kind::Null:
        out += "null";
        return;
      case Kind::Bool:
        out += value.int_ ? "true" : "false";
        return;
      case Kind::Int:
        out += std::to_string(value.int_);
        return;
      case Kind::Double:
        value.single_ ? WriteNumber(static_cast<float>(value.double_), out) : WriteNumber(value.double_, out);
        return;
      case Kind::Text:
        WriteText(value.text_, out);
        return;
      case Kind::Array:
        out += '[';
        for (std::size_t i = 0; i < value.elements_.size(); ++i) {
          if (i > 0) out += ',';
          NewLine(indent, depth + 1, out);
          self(self, value.elements_[i], depth + 1);
        }
        if (!value.elements_.empty()) NewLine(indent, depth, out);
        out += ']';
        return;
      case Kind::Object:
        out += '{';
        for (std::size_t i = 0; i < value.members_.size(); ++i) {
          if (i > 0) out += ',';
          NewLine(indent, depth + 1, out);
          WriteText(value.members_[i].first, out);
          out += indent < 0 ? ":" : ": ";
          self(self, value.members_[i].second, depth + 1);
        }
        if (!value.members_.empty()) NewLine(indent, depth, out);
        out += '}';
        return;
    }
  };
  write(write, *this, 0);
  return out;
}

std::string Json::WriteAscii() const {
  const std::string text = Write();
  std::string out;
  for (std::size_t i = 0; i < text.size();) {
    unsigned letter = static_cast<unsigned char>(text[i]);
    // 0x7F is escaped too, though it is a single byte.
    if (letter < 0x7F) {
      out += text[i++];
      continue;
    }
    const std::size_t length = CharacterLength(std::string_view(text).substr(i));
    // Strips the length marker from the first byte: with three bytes 0x7F >> 3 leaves the low four
    // bits. The length can't be 0, because WriteText has already replaced broken bytes.
    if (length > 1) letter &= 0x7Fu >> length;
    for (std::size_t end = ++i + length - 1; i < end; ++i) letter = letter << 6 | (text[i] & 0x3Fu);
    if (letter > 0xFFFF) {
      // The reverse of ReadLetter: U+1F600 leaves 0xF600, which splits into 0xD83D and 0xDE00.
      letter -= 0x10000;
      WriteEscape(0xD800 | letter >> 10, out);
      letter = 0xDC00 | (letter & 0x3FF);
    }
    WriteEscape(letter, out);
  }
  return out;
}

std::int64_t Json::AsInt(std::int64_t otherwise) const {
  if (kind_ == Kind::Int) return int_;
  // The bound lies just under 2^63, beyond which the cast is undefined; the negated comparison
  // turns NaN away as well. Fractions are cut towards zero, so -2.9 gives -2.
  if (kind_ != Kind::Double || !(std::abs(double_) < 9.2e18)) return otherwise;
  return static_cast<std::int64_t>(double_);
}

double Json::AsDouble(double otherwise) const {
  return kind_ == Kind::Double ? double_ : kind_ == Kind::Int ? static_cast<double>(int_) : otherwise;
}

const Json* Json::Find(std::string_view name) const {
  // From the end: of a name that stands twice in a text, the later value counts.
  for (std::size_t i = members_.size(); i-- > 0;)
    if (members_[i].first == name) return &members_[i].second;
  return nullptr;
}

Json* Json::Find(std::string_view name) {
  return const_cast<Json*>(std::as_const(*this).Find(name));
}

// Adds nothing for an unknown name, and as the null answered has no members, lookups can be
// chained through absent objects.
const Json& Json::operator[](std::string_view name) const {
  const Json* found = Find(name);
  return found ? *found : kNull;
}

const Json& Json::At(std::size_t index) const {
  return index < elements_.size() ? elements_[index] : kNull;
}

// A null value becomes an object with its first member. A known name keeps its place, and a new
// one goes to the end.
Json& Json::Set(std::string_view name, Json value) {
  if (IsNull()) kind_ = Kind::Object;
  if (Json* found = Find(name)) return *found = std::move(value);
  return members_.emplace_back(name, std::move(value)).second;
}

void Json::Remove(std::string_view name) {
  // Removes every member of that name; otherwise an earlier duplicate would become visible to
  // Find.
  std::erase_if(members_, [&](const Member& member) { return member.first == name; });
}

Json& Json::Add(Json value) {
  if (IsNull()) kind_ = Kind::Array;
  return elements_.emplace_back(std::move(value));
}

bool operator==(const Json& a, const Json& b) {
  // 1 equals 1.0. The integer is compared as a double, so a large one can equal a neighbour it
  // rounds to.
  if (a.IsNumber() && b.IsNumber() && a.kind_ != b.kind_) return a.AsDouble() == b.AsDouble();
  // The order of members counts: {"a":1,"b":2} differs from {"b":2,"a":1}.
  return a.kind_ == b.kind_ && a.int_ == b.int_ && a.double_ == b.double_ && a.text_ == b.text_ &&
         a.elements_ == b.elements_ && a.members_ == b.members_;
}

}  // namespace engine
