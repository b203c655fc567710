#pragma once

#include <string>

namespace game {

// The saved record of a player.
struct VuvavedPlayerData {
  // The first level has the index -1. A new game begins with -2: none is completed.
  int highestLevelCompletedIndex = -1;
  int lastLevelCompleted = -1;
  // On the game's back-end, and in the social network; empty while there is none.
  std::string playerId;
  std::string facebookId;
  std::string appleId;
};

}  // namespace game
