#pragma once

#include <string>

#include "progression/rewards/BaseRewardSequencePopup.h"

namespace game {

// "WumpleInBubbleRewardSequencePopup": a tap bursts the bubble of a villager whom a mission has freed.
class WumpleRewardSequencePopup : public BaseRewardSequencePopup {
 public:
  void ClearRewards() override;
  void SetNpcReward(const std::string& npcId) override { m_npcRewardId = npcId; }

 protected:
  void OnTap() override;

 private:
  std::string m_npcRewardId;
};

}  // namespace game
