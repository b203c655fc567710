/*
 * Compares standings by rank through the shared CompareRanks, and writes standings and slots out
 * as labelled text.
 */
#include "social/challenges/LeaderboardData.h"

namespace game {

using std::to_string;

int LeaderboardData::CompareTo(const LeaderboardData* other) const {
  return CompareRanks(this, other);
}

std::string LeaderboardData::ToString() const {
  // Nothing separates the fields: id "7" without a facebookId starts as
  // "playerId:7facebookId:playerRank:".
  return "playerId:" + playerId + "facebookId:" + facebookId + "playerRank:" + to_string(playerRank) +
         "playerScore:" + to_string(playerScore) + "playerCrowns:" + to_string(playerCrowns);
}

std::string ChallengeSlot::ToString() const {
  return "Player Rank :" + to_string(playerRank) + "Player Id:" + playerId +
         "Player Score:" + to_string(playerScore) + "Is Active player:" + (isActivePlayer ? "True" : "False");
}

}  // namespace game
