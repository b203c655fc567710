#pragma once

#include <string>
#include <vector>

#include "progression/rewards/ChestType.h"
#include "progression/rewards/RewardSequenceType.h"
#include "rules/boosters/BoosterType.h"
#include "ui/popups/AnimatorPopup.h"

namespace game {

class CollectNpcAnimController;

// Shows rewards one after the other. It grants nothing.
class RewardSequencePopup : public AnimatorPopup {
 public:
  engine::Event<> DoneEvent;

  void ClearRewards() {}
  void SetNpcReward(const std::string& /*npcId*/) {}
  void SetBoosterReward(BoosterType, int /*quantity*/) {}
  // The model of the character that was shown last.
  CollectNpcAnimController* npcAnimationController() const { return nullptr; }

  ChestType chestType = ChestType::None;
  RewardSequenceType rewardSequenceType = RewardSequenceType::OTHER;
  std::vector<std::string> npcRewards;
  std::vector<std::string> npcCostumes;
};

}  // namespace game
