#pragma once

#include "content/records/BoosterType.h"
#include "level/attempt/LevelPart.h"
#include "ui/popups/AnsweredPopup.h"

namespace game {

// What the links of messages give to a player in a level.
class LevelGifts : public LevelPart {
 public:
  // Also adds boosters to the inventory, or to the running level.
  void OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount);
  // One booster for a video. Clears deeplinkPopupOpen when that is over, or can't be offered.
  void OpenAdBoosterReward(BoosterType rewardType);
  void OpenPurchaseFailedPopup();

 private:
  void Grant(BoosterType rewardType, int amount);
  void CloseBoosterGrantedPopup();
  void ClosePurchaseFailedPopup() { failure_.Close(); }

  AnsweredPopup gift_, failure_;
};

}  // namespace game
