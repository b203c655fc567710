#include "engine/data/Format.h"

#include <unicode/decimfmt.h>
#include <unicode/numfmt.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <memory>

namespace engine {
namespace {

// The decimal digits of a number: 0.DIGITS times ten to the power of `point`.
struct Decimal {
  bool negative = false;
  std::string digits;
  int point = 0;

  static Decimal Of(std::int64_t value) {
    std::string digits = std::to_string(value);
    bool negative = digits[0] == '-';
    if (negative) digits.erase(0, 1);
    return {negative, digits, static_cast<int>(digits.size())};
  }

  // The fewest digits that mean this number and no other, so that 2.675 rounds as it reads.
  template <std::floating_point T>
  static Decimal Of(T value) {
    char text[32];
    char* end = std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific).ptr;
    char* exponent = std::find(text, end, 'e');
    Decimal result{std::signbit(value), std::string(text, exponent), 0};
    std::from_chars(exponent + (exponent[1] == '+' ? 2 : 1), end, result.point);
    ++result.point;
    std::erase(result.digits, '.');
    return result;
  }

  // Keeps so many decimals, halves away from zero.
  void Round(int decimals) {
    int keep = point + decimals;
    if (keep >= static_cast<int>(digits.size())) return;
    bool up = keep >= 0 && digits[static_cast<std::size_t>(keep)] >= '5';
    digits.resize(static_cast<std::size_t>(std::max(keep, 0)));
    if (up) {
      std::size_t last = digits.find_last_not_of('9');
      if (last == digits.npos) {
        digits = "1";
        ++point;
      } else {
        digits.resize(last + 1);
        ++digits[last];
      }
    }
    if (digits.find_first_not_of('0') == digits.npos) negative = false;
  }

  std::string Whole() const {
    std::string whole = digits.substr(0, static_cast<std::size_t>(std::max(point, 0)));
    if (point > static_cast<int>(whole.size()))
      whole.append(static_cast<std::size_t>(point) - whole.size(), '0');
    whole.erase(0, whole.find_first_not_of('0'));
    return whole;
  }
  std::string Fraction() const {
    if (point >= static_cast<int>(digits.size())) return {};
    std::string fraction = point >= 0 ? digits.substr(static_cast<std::size_t>(point))
                                      : std::string(static_cast<std::size_t>(-point), '0') + digits;
    fraction.erase(fraction.find_last_not_of('0') + 1);
    return fraction;
  }
};

struct Layout {
  int leastWhole = 1;
  int leastDecimals = 0;
  int mostDecimals = 0;
  bool grouped = false;
};

std::string Group(std::string whole, const NumberCulture& culture) {
  for (int at = static_cast<int>(whole.size()) - culture.lastGroup; at > 0; at -= culture.otherGroups)
    whole.insert(static_cast<std::size_t>(at), culture.groupMark);
  return whole;
}

std::string Lay(Decimal number, const Layout& layout, const NumberCulture& culture,
                std::string_view before = {}) {
  number.Round(layout.mostDecimals);
  std::string whole = number.Whole(), fraction = number.Fraction();
  auto leastWhole = static_cast<std::size_t>(layout.leastWhole);
  if (whole.size() < leastWhole) whole.insert(0, leastWhole - whole.size(), '0');
  fraction.resize(std::max(fraction.size(), static_cast<std::size_t>(layout.leastDecimals)), '0');
  std::string text = number.negative ? "-" : "";
  text += before;
  text += layout.grouped ? Group(whole, culture) : whole;
  return fraction.empty() ? text : text + culture.point + fraction;
}

// A picture: '0' for a digit that is always there, '#' for one that may be, ',' between digits for groups.
// All else, or what stands in quotes, is copied.
std::string Paint(Decimal number, std::string_view picture, const NumberCulture& culture) {
  Layout layout{0, 0, 0, false};
  std::string before, after;
  bool inNumber = false, behindPoint = false;
  char quote = 0;
  for (char c : picture) {
    if (quote == 0 && (c == '0' || c == '#')) {
      inNumber = true;
      if (behindPoint) {
        ++layout.mostDecimals;
        if (c == '0') layout.leastDecimals = layout.mostDecimals;
      } else if (c == '0' || layout.leastWhole > 0) {
        ++layout.leastWhole;
      }
    } else if (quote == 0 && c == '.' && !behindPoint) {
      behindPoint = inNumber = true;
    } else if (quote == 0 && c == ',' && inNumber && !behindPoint) {
      layout.grouped = true;
    } else if (c == quote) {
      quote = 0;
    } else if (quote == 0 && (c == '\'' || c == '"')) {
      quote = c;
    } else {
      (inNumber ? after : before) += c;
    }
  }
  return Lay(std::move(number), layout, culture, before) + after;
}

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

std::string Hex(std::int64_t value, int least, bool lower) {
  char text[20];
  auto end = std::to_chars(text, text + sizeof text, static_cast<std::uint64_t>(value), 16).ptr;
  std::string digits(text, end);
  if (!lower)
    std::ranges::transform(digits, digits.begin(), [](char c) { return static_cast<char>(std::toupper(c)); });
  return std::string(static_cast<std::size_t>(std::max(least - static_cast<int>(digits.size()), 0)), '0') +
         digits;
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

NumberCulture ReadCulture(const std::string& name) {
  UErrorCode error = U_ZERO_ERROR;
  std::unique_ptr<icu::NumberFormat> format(
      icu::NumberFormat::createInstance(icu::Locale(name.c_str()), UNUM_DECIMAL, error));
  auto* decimal = dynamic_cast<icu::DecimalFormat*>(format.get());
  if (U_FAILURE(error) || !decimal) return {};
  // For an unknown name the library takes the device's own language.
  icu::Locale found = decimal->getLocale(ULOC_ACTUAL_LOCALE, error);
  if (icu::Locale(name.c_str()).getLanguage() != std::string_view(found.getLanguage())) return {};
  auto symbol = [&](icu::DecimalFormatSymbols::ENumberFormatSymbol kind) {
    std::string text;
    decimal->getDecimalFormatSymbols()->getSymbol(kind).toUTF8String(text);
    // The narrow blank is missing in most fonts.
    return text == "\u202F" ? std::string("\u00A0") : text;
  };
  NumberCulture culture;
  culture.point = symbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol);
  culture.groupMark = symbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol);
  if (decimal->getGroupingSize() > 0) culture.lastGroup = culture.otherGroups = decimal->getGroupingSize();
  if (decimal->getSecondaryGroupingSize() > 0) culture.otherGroups = decimal->getSecondaryGroupingSize();
  return culture;
}

}  // namespace

const NumberCulture& NumberCulture::Of(const std::string& name) {
  static std::map<std::string, NumberCulture> known;
  auto [place, added] = known.try_emplace(name);
  if (added) place->second = ReadCulture(name);
  return place->second;
}

std::string FormatValue::Write(std::string_view form, const NumberCulture& culture) const {
  if (kind_ == Kind::Text) return text_;
  bool isInt = kind_ == Kind::Int;
  if (form.empty() || form == "G" || form == "g")
    return isInt                  ? std::to_string(int_)
           : kind_ == Kind::Float ? Plain(static_cast<float>(double_))
                                  : Plain(double_);
  if (!std::isfinite(double_)) return Plain(double_);

  Decimal number = isInt                  ? Decimal::Of(int_)
                   : kind_ == Kind::Float ? Decimal::Of(static_cast<float>(double_))
                                          : Decimal::Of(double_);
  if (!std::isalpha(static_cast<unsigned char>(form[0]))) return Paint(std::move(number), form, culture);

  std::optional<int> digits = form.size() == 1 ? std::optional<int>() : ParseInt(form.substr(1));
  if ((form.size() == 1 || (digits && *digits >= 0 && *digits < 100))) {
    int decimals = digits.value_or(2);
    switch (form[0]) {
      case 'N':
      case 'n':
        return Lay(std::move(number), {1, decimals, decimals, true}, culture);
      case 'F':
      case 'f':
        return Lay(std::move(number), {1, decimals, decimals, false}, culture);
      case 'D':
      case 'd':
        if (isInt) return Lay(std::move(number), {digits.value_or(1), 0, 0, false}, culture);
        break;
      case 'X':
      case 'x':
        if (isInt) return Hex(int_, digits.value_or(1), form[0] == 'x');
        break;
    }
  }
  throw DataError("A number has no form \"" + std::string(form) + "\"");
}

std::string Format(std::string_view text, const std::vector<FormatValue>& values,
                   const NumberCulture& culture) {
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
      std::optional<int> index = ParseInt(inside.substr(0, colon));
      if (!index || *index < 0) fail("a brace holds no number of a value");
      if (static_cast<std::size_t>(*index) >= values.size()) fail("there are too few values");
      result += values[static_cast<std::size_t>(*index)].Write(
          inside.substr(std::min(colon + 1, inside.size())), culture);
      at = end;
    }
  }
  return result;
}

std::string FormatNumber(FormatValue number, std::string_view form, const NumberCulture& culture) {
  return number.Write(form, culture);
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
