#include "engine/data/Format.h"

#include <unicode/numberformatter.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>

namespace engine {
namespace {

template <std::floating_point T>
std::string Plain(T value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  bool fixed = value == 0 || (std::abs(value) >= T(1e-5) && std::abs(value) < T(1e15));
  char text[64];
  auto end = std::to_chars(text, text + sizeof text, value,
                           fixed ? std::chars_format::fixed : std::chars_format::scientific)
                 .ptr;
  std::string result(text, end);
  std::ranges::replace(result, 'e', 'E');
  return result == "-0" ? "0" : result;
}

std::string_view Trimmed(std::string_view text) {
  constexpr const char* kBlanks = " \t\r\n\v\f";
  text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
  return text.substr(0, text.find_last_not_of(kBlanks) + 1);
}

template <class Number>
std::optional<Number> Parse(std::string_view text) {
  text = Trimmed(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  if constexpr (std::floating_point<Number>) {
    if (!std::isfinite(number)) return {};
  }
  return number;
}

std::string Escape(std::string_view text, std::string_view blank) {
  constexpr char kHex[] = "0123456789abcdef";
  std::string escaped;
  for (char c : text) {
    auto byte = static_cast<unsigned char>(c);
    if ((byte < 0x80 && std::isalnum(byte)) || std::string_view("-_.~").find(c) != std::string_view::npos) {
      escaped += c;
    } else if (c == ' ') {
      escaped += blank;
    } else {
      escaped += {'%', kHex[byte >> 4], kHex[byte & 15]};
    }
  }
  return escaped;
}

}  // namespace

FormatValue::FormatValue(float value) : text_(Plain(value)) {}
FormatValue::FormatValue(double value) : text_(Plain(value)) {}

std::string Format(std::string_view text, const std::vector<FormatValue>& values) {
  auto fail = [&](const char* what) { throw DataError("\"" + std::string(text) + "\": " + what); };
  std::string result;
  for (std::size_t at = 0; at < text.size(); ++at) {
    char c = text[at];
    if (c != '{' && c != '}') {
      result += c;
    } else if (text.substr(at + 1, 1) == std::string_view(&c, 1)) {
      result += c;
      ++at;
    } else {
      std::size_t end = text.find('}', at);
      if (c == '}' || end == text.npos) fail("a brace has no partner");
      std::string_view inside = text.substr(at + 1, end - at - 1);
      std::size_t colon = std::min(inside.find(':'), inside.size());
      std::string_view zeros = inside.substr(std::min(colon + 1, inside.size()));
      std::optional<int> index = ParseInt(inside.substr(0, colon));
      if (!index || *index < 0) fail("a brace holds no number of a value");
      if (static_cast<std::size_t>(*index) >= values.size()) fail("there are too few values");
      if (zeros.find_first_not_of('0') != zeros.npos) fail("only zeros can follow a colon");
      const std::string& value = values[static_cast<std::size_t>(*index)].Text();
      result += zeros.substr(std::min(value.size(), zeros.size()));
      result += value;
      at = end;
    }
  }
  return result;
}

std::string FormatNumber(double number, int decimals, const std::string& culture) {
  using namespace icu::number;
  // It takes long to make one.
  static std::map<std::pair<std::string, int>, LocalizedNumberFormatter> known;
  auto format = known.find({culture, decimals});
  if (format == known.end())
    format = known
                 .emplace(std::pair(culture, decimals), NumberFormatter::withLocale(culture.c_str())
                                                            .precision(Precision::fixedFraction(decimals))
                                                            .roundingMode(UNUM_ROUND_HALFUP)
                                                            .grouping(UNUM_GROUPING_ON_ALIGNED)
                                                            .sign(UNUM_SIGN_NEGATIVE))
                 .first;
  UErrorCode error = U_ZERO_ERROR;
  std::string text;
  // The narrow blank between French groups is missing in most fonts.
  format->second.formatDouble(number, error)
      .toString(error)
      .findAndReplace(u"\u202F", u"\u00A0")
      .toUTF8String(text);
  return text;
}

std::string ToUpper(std::string_view text) {
  std::string upper;
  icu::UnicodeString::fromUTF8(text).toUpper(icu::Locale::getRoot()).toUTF8String(upper);
  return upper;
}

std::optional<bool> ParseBool(std::string_view text) {
  std::string word(Trimmed(text));
  std::ranges::transform(word, word.begin(),
                         [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  return word == "true" ? std::optional(true) : word == "false" ? std::optional(false) : std::nullopt;
}

std::optional<int> ParseInt(std::string_view text) {
  return Parse<int>(text);
}
std::optional<std::int64_t> ParseInt64(std::string_view text) {
  return Parse<std::int64_t>(text);
}
std::optional<float> ParseFloat(std::string_view text) {
  return Parse<float>(text);
}

std::string EscapeUrl(std::string_view text) {
  return Escape(text, "%20");
}
std::string EscapeForm(std::string_view text) {
  return Escape(text, "+");
}

std::string UnescapeUrl(std::string_view text) {
  std::string plain;
  for (std::size_t at = 0; at < text.size(); ++at) {
    unsigned byte = 0;
    std::string_view code = text.substr(at, 3);
    if (code.size() == 3 && code[0] == '%' &&
        std::from_chars(code.data() + 1, code.data() + 3, byte, 16).ptr == code.data() + 3) {
      plain += static_cast<char>(byte);
      at += 2;
    } else {
      plain += text[at];
    }
  }
  return plain;
}

std::int64_t RoundToEven(double value) {
  double below = std::floor(value), rest = value - below;
  bool up = rest > 0.5 || (rest == 0.5 && std::fmod(below, 2) != 0);
  return static_cast<std::int64_t>(below) + up;
}

}  // namespace engine
