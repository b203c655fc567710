/*
 * Converts a team's logo between the team's data, three numbers and the JSON text of a ranking
 * row, whose keys FromMetadata and ToMetadata must keep alike.
 */
#include "social/profile/LogoValues.h"

#include "account/teams/ClanData.h"
#include "engine/base/Json.h"

namespace game {

LogoValues LogoValues::Of(const ClanData& team) {
  return {
      .ProfileIndex = team.clanIcon, .BackgroundIndex = team.clanBackground, .FrameIndex = team.clanFrame};
}

std::optional<LogoValues> LogoValues::FromMetadata(std::string_view metadata) {
  engine::Json logo;
  try {
    logo = engine::Json::Parse(metadata);
  } catch (const std::exception&) {
    return std::nullopt;
  }
  // A single value that isn't an integer voids the whole logo; no default fills the gap.
  if (!logo["1"].IsInt() || !logo["2"].IsInt() || !logo["3"].IsInt()) return std::nullopt;
  auto at = [&logo](const char* key) { return static_cast<int>(logo[key].AsInt()); };
  // {"1": 2, "2": 11, "3": 34} gives background 2, frame 11 and icon 34.
  return LogoValues{.ProfileIndex = at("3"), .BackgroundIndex = at("1"), .FrameIndex = at("2")};
}

std::string LogoValues::ToMetadata() const {
  engine::Json logo = engine::Json::MakeObject();
  logo.Set("1", BackgroundIndex);
  logo.Set("2", FrameIndex);
  logo.Set("3", ProfileIndex);
  return logo.Write();
}

}  // namespace game
