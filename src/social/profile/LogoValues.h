#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace game {

struct ClanData;

// A team's logo; unless told otherwise, the one that a new team begins with. Icon and frame are codes: ten
// times the picture's position in its list, plus the number of its tint.
struct LogoValues {
  int ProfileIndex = 11;
  int BackgroundIndex = 1;
  int FrameIndex = 11;

  static LogoValues Of(const ClanData& team);
  // From a team's row in a ranking: {"1": background, "2": frame, "3": icon}. None if it is anything else.
  static std::optional<LogoValues> FromMetadata(std::string_view metadata);
  std::string ToMetadata() const;

  bool operator==(const LogoValues&) const = default;
};

}  // namespace game
