#pragma once

#include <string>

namespace game {

// What defines a challenge. None is scheduled yet.
struct ChallengeModeData {
  std::string ID;
  // Of the reward table, for players outside the best ranks. Those of the three tiers follow it.
  int rewardPool = 0;
};

}  // namespace game
