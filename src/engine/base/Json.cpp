#include "engine/base/Json.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

namespace engine {
namespace {

const Json kNull;

// The position of the last character of the text or comment that begins at `at`; `at` itself when none does.
std::size_t EndOfTextOrComment(std::string_view json, std::size_t at) {
  const std::string_view rest = json.substr(at);
  if (rest.starts_with("//")) return std::min(json.find('\n', at), json.size());
  if (rest.starts_with("/*")) return std::min(json.find("*/", at + 2), json.size()) + 1;
  if (json[at] != '"') return at;
  for (++at; at < json.size() && json[at] != '"'; ++at)
    if (json[at] == '\\') ++at;
  return at;
}

// A blank takes the comma's place, so that errors still name the right column.
std::string WithoutTrailingCommas(std::string_view json) {
  std::string result(json);
  std::size_t comma = json.npos;
  char before = 0;
  for (std::size_t at = 0; at < json.size(); at = EndOfTextOrComment(json, at) + 1) {
    const char c = json[at];
    if (c == '/' || static_cast<unsigned char>(c) <= ' ') continue;
    if ((c == ']' || c == '}') && comma != json.npos) result[comma] = ' ';
    comma = c == ',' && before != '[' && before != '{' ? at : json.npos;
    before = c;
  }
  return result;
}

[[noreturn]] void FailAt(std::string_view text, std::size_t at, const std::string& what) {
  const std::string_view before = text.substr(0, at);
  const auto line = 1 + std::count(before.begin(), before.end(), '\n');
  const auto column = before.size() - (before.rfind('\n') + 1) + 1;
  throw JsonError("line " + std::to_string(line) + ", column " + std::to_string(column) + ": " + what);
}

// Builds our value straight from the parser's events, without a second tree between.
class Builder : public nlohmann::json_sax<nlohmann::json> {
 public:
  explicit Builder(std::string_view text) : text_(text) {}

  Json Take() { return std::move(root_); }

  bool null() override { return Put(nullptr); }
  bool boolean(bool value) override { return Put(value); }
  bool number_integer(number_integer_t value) override { return Put(value); }
  bool number_unsigned(number_unsigned_t value) override { return Put(value); }
  bool number_float(number_float_t value, const string_t&) override { return Put(value); }
  bool string(string_t& value) override { return Put(std::move(value)); }
  bool binary(binary_t&) override { return false; }
  bool start_object(std::size_t) override { return Open(Json::MakeObject()); }
  bool start_array(std::size_t) override { return Open(Json::MakeArray()); }
  bool key(string_t& name) override {
    name_ = std::move(name);
    return true;
  }
  bool end_object() override { return Close(); }
  bool end_array() override { return Close(); }

  bool parse_error(std::size_t position, const std::string&,
                   const nlohmann::json::exception& error) override {
    std::string what = error.what();
    what.erase(0, what.rfind("syntax error") == what.npos ? 0 : what.rfind("syntax error"));
    FailAt(text_, position > 0 ? position - 1 : 0, what);
  }

 private:
  Json& Place(Json value) {
    if (open_.empty()) return root_ = std::move(value);
    Json& parent = *open_.back();
    if (parent.IsArray()) return parent.Elements().emplace_back(std::move(value));
    // Not by Set, which looks for the name first: objects can have thousands of members.
    return parent.Members().emplace_back(std::move(name_), std::move(value)).second;
  }
  template <class T>
  bool Put(T&& value) {
    Place(Json(std::forward<T>(value)));
    return true;
  }
  bool Open(Json value) {
    // Each level takes room on the stack once the value is written or ends.
    constexpr std::size_t kDeepest = 1000;
    if (open_.size() == kDeepest) throw JsonError("has too many levels");
    open_.push_back(&Place(std::move(value)));
    return true;
  }
  bool Close() {
    open_.pop_back();
    return true;
  }

  std::string_view text_;
  Json root_;
  std::string name_;
  std::vector<Json*> open_;
};

// How many bytes the character at this place has; 0 where the text is broken.
std::size_t CharacterLength(std::string_view text) {
  auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  unsigned first = byte(0);
  std::size_t length = first < 0x80   ? 1
                       : first < 0xC2 ? 0
                       : first < 0xE0 ? 2
                       : first < 0xF0 ? 3
                       : first < 0xF5 ? 4
                                      : 0;
  if (length == 0 || length > text.size()) return 0;
  for (std::size_t i = 1; i < length; ++i)
    if ((byte(i) & 0xC0) != 0x80) return 0;
  bool isTooLong = (first == 0xE0 && byte(1) < 0xA0) || (first == 0xF0 && byte(1) < 0x90);
  bool isNoCharacter = (first == 0xED && byte(1) > 0x9F) || (first == 0xF4 && byte(1) > 0x8F);
  return isTooLong || isNoCharacter ? 0 : length;
}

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
  if (!std::isfinite(value)) {
    out += "null";
    return;
  }
  char buffer[40];
  auto end = std::to_chars(buffer, buffer + sizeof buffer, value).ptr;
  std::string_view text(buffer, end - buffer);
  out += text;
  if (text.find_first_of(".e") == text.npos) out += ".0";
}

void NewLine(int indent, int depth, std::string& out) {
  if (indent < 0) return;
  out += '\n';
  out.append(static_cast<std::size_t>(indent * depth), ' ');
}

}  // namespace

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
  if (text.substr(0, 3) == "\xEF\xBB\xBF") text.remove_prefix(3);
  // The parser would take it for the end of the text.
  if (std::size_t nul = text.find('\0'); nul != text.npos) FailAt(text, nul, "a NUL has no place in JSON");
  const std::string relaxed = allowComments ? WithoutTrailingCommas(text) : "";
  if (allowComments) text = relaxed;
  Builder builder(text);
  nlohmann::json::sax_parse(text.begin(), text.end(), &builder, nlohmann::json::input_format_t::json, true,
                            allowComments);
  return builder.Take();
}

std::string Json::Write(int indent) const {
  std::string out;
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
    if (letter < 0x7F) {
      out += text[i++];
      continue;
    }
    const std::size_t length = CharacterLength(std::string_view(text).substr(i));
    if (length > 1) letter &= 0x7Fu >> length;
    for (std::size_t end = ++i + length - 1; i < end; ++i) letter = letter << 6 | (text[i] & 0x3Fu);
    if (letter > 0xFFFF) {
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

const Json& Json::operator[](std::string_view name) const {
  const Json* found = Find(name);
  return found ? *found : kNull;
}

const Json& Json::At(std::size_t index) const {
  return index < elements_.size() ? elements_[index] : kNull;
}

Json& Json::Set(std::string_view name, Json value) {
  if (IsNull()) kind_ = Kind::Object;
  if (Json* found = Find(name)) return *found = std::move(value);
  return members_.emplace_back(name, std::move(value)).second;
}

void Json::Remove(std::string_view name) {
  std::erase_if(members_, [&](const Member& member) { return member.first == name; });
}

Json& Json::Add(Json value) {
  if (IsNull()) kind_ = Kind::Array;
  return elements_.emplace_back(std::move(value));
}

bool operator==(const Json& a, const Json& b) {
  if (a.IsNumber() && b.IsNumber() && a.kind_ != b.kind_) return a.AsDouble() == b.AsDouble();
  return a.kind_ == b.kind_ && a.int_ == b.int_ && a.double_ == b.double_ && a.text_ == b.text_ &&
         a.elements_ == b.elements_ && a.members_ == b.members_;
}

}  // namespace engine
