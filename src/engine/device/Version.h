#pragma once

#include <compare>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A dotted version of two to four numbers; a missing one ranks below 0, so 3.1 comes before 3.1.0.
struct Version {
  int first = 0;
  int second = 0;
  int third = -1;
  int fourth = -1;

  // Nothing for any other text. Blanks around it are allowed.
  static std::optional<Version> Parse(std::string_view text);
  std::string ToText() const;

  friend auto operator<=>(const Version&, const Version&) = default;
};

}  // namespace engine
