#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/data/DataError.h"

namespace engine {

// How a language writes numbers; as it stands, the invariant way: 1,234.5.
struct NumberCulture {
  std::string point = ".";
  std::string groupMark = ",";
  int lastGroup = 3;
  int otherGroups = 3;

  // By language and region, such as "es-ES"; the invariant one for a name that nobody knows.
  static const NumberCulture& Of(const std::string& name);
};

// One value to be put into a text.
class FormatValue {
 public:
  FormatValue(bool value) : kind_(Kind::Text), text_(value ? "True" : "False") {}
  FormatValue(std::integral auto value) : kind_(Kind::Int), int_(static_cast<std::int64_t>(value)) {}
  FormatValue(float value) : kind_(Kind::Float), double_(value) {}
  FormatValue(double value) : kind_(Kind::Double), double_(value) {}
  FormatValue(std::string_view value) : text_(value) {}
  FormatValue(std::string value) : text_(std::move(value)) {}
  FormatValue(const char* value) : text_(value) {}

  // Throws DataError for a form that the value does not have.
  std::string Write(std::string_view form, const NumberCulture& culture) const;

 private:
  enum class Kind { Int, Float, Double, Text };
  Kind kind_ = Kind::Text;
  std::int64_t int_ = 0;
  double double_ = 0;
  std::string text_;
};

// Puts values into a text: "{0}", and for numbers "{0:D2}" (at least two digits), "{0:N1}" (groups, one
// decimal),
// "{0:F2}" (two decimals), "{0:X}", or a picture such as "{0:00}" and "{0:#,##0.0#}". "{{" stands for a
// brace. Throws DataError for a faulty text and for a value that was not given.
std::string Format(std::string_view text, const std::vector<FormatValue>& values,
                   const NumberCulture& culture = {});

template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
  return Format(text, std::vector<FormatValue>{FormatValue(values)...});
}

// One number in one of these forms: FormatNumber(coins, "N0", culture).
std::string FormatNumber(FormatValue number, std::string_view form, const NumberCulture& culture = {});

// In capitals, in any script: "süß" becomes "SÜSS".
std::string ToUpper(std::string_view text);

// Read a value from a text, blanks around it allowed, by the invariant rules: "true" in any letter case,
// whole numbers without groups, decimals with a point. Nothing for any other text.
std::optional<bool> ParseBool(std::string_view text);
std::optional<int> ParseInt(std::string_view text);
std::optional<std::int64_t> ParseInt64(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);

// For a part of an address: a blank becomes "%20", "/" becomes "%2f".
std::string EscapeUrl(std::string_view text);
// For form fields: the same with "+" for a blank.
std::string EscapeForm(std::string_view text);
// Turns the escapes back; a "+" stays.
std::string UnescapeUrl(std::string_view text);

// To the nearest whole number, halves to the even neighbour.
std::int64_t RoundToEven(double value);

}  // namespace engine
