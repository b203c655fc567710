#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/selfplay/SelfPlayer.h"

namespace game {

namespace generator {
struct LevelPlan;
}

// What a level's count of shots has to bring about. Rates are in percent.
struct ShotGoal {
  static ShotGoal Of(const generator::LevelPlan& plan);

  int lowestRate = 50, bestRate = 75, highestRate = 100;
  int fewestShots = 1, mostShots = 80;
  int spareShots = 0;                      // On top, for somebody who has never played.
  PlayerSkill player = PlayerSkill::fair;  // Who is to win that often.
};

struct ShotCount {
  int shots = 0;
  int winRate = 0;
  bool meetsGoal = false;
};

// The count that comes nearest to the goal, given what each of some games needed to be won.
ShotCount ChooseShots(const std::vector<int>& shotsNeeded, const ShotGoal& goal);

// A level's text with its lines "shots" and "winRate" set, and all else as it was.
std::string WithShots(std::string text, const ShotCount& count);
// Whether those lines come from WithShots.
bool IsTuned(std::string_view text);
std::string WithSuper(std::string text, const std::string& super);

}  // namespace game
