#pragma once

#include <optional>
#include <string>
#include <vector>

#include "account/teams/ClanMember.h"
#include "engine/data/DateTime.h"

namespace game {

// One row of any leaderboard, or of a team's member list.
struct PlayerLeaderboardEntry {
  std::string playerID;
  std::string playerName;
  std::string clanName;
  int score = 0;
  int rank = 0;  // Counted from 1.
  ClanRole role = ClanRole::Member;
  int backgroundIndex = 0;
  int frameIndex = 0;
  int avatarIndex = 0;
  bool isPlayer = false;          // The signed-in player's own.
  bool isFromFriendView = false;  // Of somebody in one of the player's friend maps.
  bool isFromClanView = false;    // Opened from a team's member list.

  std::string ToString() const;
};

// The rows of one read. The providers fill `entries` only.
struct PlayerLeaderboardScores {
  bool isSuccess = false;
  std::vector<PlayerLeaderboardEntry> entries;
  std::optional<engine::DateTime> timeLeft;  // The board's next reset.
  int version = 0;
  std::string error;

  std::string ToString() const;
};

struct PlayerLeaderboardScoresPage {
  int offset = 0;
  int limit = 0;
  // The game services count the whole board, the back-end only this page.
  int total = 0;
  std::vector<PlayerLeaderboardEntry> entries;
  bool hasFailed = false;  // Nobody knows what the board has.

  std::string ToString() const;
};

}  // namespace game
