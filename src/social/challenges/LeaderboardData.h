#pragma once

#include <string>

namespace game {

// Somebody's standing in a challenge, whoever keeps its board.
struct LeaderboardData {
  std::string playerId;
  std::string facebookId;
  int playerRank = 0;  // From 1; 0 for none.
  int playerScore = 0;
  int playerCrowns = 0;
  std::string playerName;

  // By rank. Null comes first.
  int CompareTo(const LeaderboardData* other) const;
  std::string ToString() const;
};

// One place of a challenge's board, as its row shows it. A new one is a placeholder, which isn't shown.
struct ChallengeSlot {
  static constexpr int kPlaceholder = -1;

  int playerRank = kPlaceholder;
  std::string playerId;
  std::string facebookId;
  int playerScore = 0;
  int playerCrowns = 0;
  bool isActivePlayer = true;
  bool isTimeExpired = false;
  std::string playerName;

  static ChallengeSlot Of(const LeaderboardData& row, bool isOwn, bool isExpired = false) {
    return {row.playerRank,   row.playerId, row.facebookId, row.playerScore,
            row.playerCrowns, isOwn,        isExpired,      row.playerName};
  }

  bool IsPlaceholder() const { return playerRank == kPlaceholder; }
  std::string ToString() const;
};

// Below zero when the first has the better rank, above when the second has. Null comes first.
template <class Row>
int CompareRanks(const Row* first, const Row* second) {
  if (!first || !second) return (first != nullptr) - (second != nullptr);
  return (first->playerRank > second->playerRank) - (first->playerRank < second->playerRank);
}

}  // namespace game
