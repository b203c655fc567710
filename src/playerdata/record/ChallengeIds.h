#pragma once

#include <string>
#include <string_view>

namespace game {

// A challenge's id ends with the number that its round had on the server where the player began it. Each
// server counts from its own first week, so two ids name the same challenge when all else is the same. Any
// other text is as it was.
constexpr std::string_view kRoundMark = "Z_V";
constexpr std::string_view WithoutRoundNumber(std::string_view id) {
  return id.substr(0, id.find(kRoundMark));
}

// "2027-03-02T21:15:00.0000000" of "AreaChallenge_Ice_2027-03-02T21:15:00.0000000Z_V8".
constexpr std::string_view EndOf(std::string_view id) {
  const std::string_view challenge = WithoutRoundNumber(id);
  return challenge.substr(challenge.rfind('_') + 1);
}

// "AreaChallenge 2027-03-02T21:15:00.0000000" of "AreaChallenge_Ice_2027-03-02T21:15:00.0000000Z_V8": a
// player wins one prize for each week, whatever the area or the kind. Any other text is as it was.
inline std::string WeekOf(const std::string& challengeId) {
  const std::string_view challenge = WithoutRoundNumber(challengeId);
  if (challenge == challengeId) return challengeId;
  return std::string(challenge.substr(0, challenge.find('_'))) + " " + std::string(EndOf(challengeId));
}

}  // namespace game
