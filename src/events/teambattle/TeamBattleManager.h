#pragma once

namespace game {

// Runs the team battle. None is scheduled yet.
class TeamBattleManager {
 public:
  // A team battle has no prize.
  static bool ShouldRewardPlayerIfTeamBattleComplete() { return false; }
};

}  // namespace game
