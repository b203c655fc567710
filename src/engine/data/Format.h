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

// One value to be put into a text.
class FormatValue {
 public:
  FormatValue(bool value) : text_(value ? "True" : "False") {}
  FormatValue(std::integral auto value) : text_(std::to_string(value)) {}
  FormatValue(float value);
  FormatValue(double value);
  FormatValue(std::string_view value) : text_(value) {}
  FormatValue(std::string value) : text_(std::move(value)) {}
  FormatValue(const char* value) : text_(value) {}

  const std::string& Text() const { return text_; }

 private:
  std::string text_;
};

// Puts values into a text: "{0}", or "{0:00}" for one of at least two digits. "{{" stands for a brace. Throws
// DataError for a faulty text and for a value that was not given.
std::string Format(std::string_view text, const std::vector<FormatValue>& values);

template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
  return Format(text, std::vector<FormatValue>{FormatValue(values)...});
}

// As a language and region such as "es-ES" writes numbers: "1.234,50".
std::string FormatNumber(double number, int decimals, const std::string& culture);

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
