#pragma once

#include <string>

#include "engine/machine/DateTime.h"

namespace game {

enum class AreaChallengeZone;

// What defines a challenge. None is scheduled yet.
struct ChallengeModeData {
  std::string ID;
  engine::DateTime parsedEndTime;
  std::string blurbId;  // The text of its objective.
  // Of the reward table, for players outside the best ranks. Those of the three tiers follow it.
  int rewardPool = 0;
};

struct AreaChallengeModeData : ChallengeModeData {
  AreaChallengeZone zone{};
};

}  // namespace game
