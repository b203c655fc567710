#pragma once

#include <string>
#include <vector>

#include "progression/rewards/BaseRewardSequencePopup.h"
#include "progression/rewards/ChestType.h"
#include "progression/rewards/RewardSequenceType.h"

namespace game {

// Opens a chest, or does without one, and shows its rewards one after the other: goods, costumes, and then
// villagers and decorations.
//
//   auto* popup = RewardSequencePopup::Prepare(RewardSequenceType::MISSION, ChestType::Rainbow, reward_);
//   popup->SetNpcReward(npcId);
//   popup->Present(this, [this] { GrantAndSave(); });
class RewardSequencePopup : public BaseRewardSequencePopup {
 public:
  // The popup "RewardSequencePopup", cleared, and filled as by SetRewards.
  static RewardSequencePopup* Prepare(RewardSequenceType type, ChestType chest, const RewardData& reward);

  void ClearRewards() override;
  void SetNpcReward(const std::string& npcId) override;
  void SetNpcCostumeReward(const std::string& costumeId) override;

  ChestType chestType = ChestType::None;
  RewardSequenceType rewardSequenceType = RewardSequenceType::OTHER;
  std::vector<std::string> npcRewards;
  std::vector<std::string> npcCostumes;

 protected:
  void OnTap() override;
};

}  // namespace game
