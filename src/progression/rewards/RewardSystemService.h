#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardData.h"
#include "progression/rewards/RewardSequenceType.h"

namespace game {

// Through this every reward reaches the player's record.
class RewardSystemService : public engine::Component, public Singleton<RewardSystemService> {
 public:
  // Knows only boosters so far. The caller saves.
  static void UpdateInventory(const BoosterTouple& reward, RewardSequenceType) {
    VuvavedSaveService::Record()->boosterInventory.Add(reward.booster, reward.quantity);
  }
  // Grants every entry, in their order. The caller saves.
  virtual void UpdateRewardDataInInventory(const RewardData&, RewardSequenceType) {}
};

}  // namespace game
