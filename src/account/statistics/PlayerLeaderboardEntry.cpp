/*
 * Turns leaderboard rows, and the reads and pages that hold them, into text; both containers hand
 * their entries to TextOf, which calls each entry's own ToString.
 */
#include "account/statistics/PlayerLeaderboardEntry.h"

namespace game {
namespace {

std::string TextOf(const std::vector<PlayerLeaderboardEntry>& entries) {
  std::string rows;
  // The comma waits until there is text before it: rows a and b give "Entries: [{a, b}]", an empty
  // list "Entries: [{}]".
  for (const PlayerLeaderboardEntry& entry : entries) rows += (rows.empty() ? "" : ", ") + entry.ToString();
  return "Entries: [{" + rows + "}]";
}

}  // namespace

std::string PlayerLeaderboardEntry::ToString() const {
  return "PlayerID: " + playerID + "PlayerName: " + playerName + "ClanName: " + clanName +
         "Score: " + std::to_string(score) + "Rank: " + std::to_string(rank);
}

std::string PlayerLeaderboardScores::ToString() const {
  return TextOf(entries);
}

std::string PlayerLeaderboardScoresPage::ToString() const {
  return "Offset: " + std::to_string(offset) + "Limit: " + std::to_string(limit) +
         "Total: " + std::to_string(total) + TextOf(entries);
}

}  // namespace game
