#pragma once

#include "engine/objects/Component.h"
#include "rules/boosters/BoosterType.h"

namespace game {

// Leads the player through a level, from the popup before it to the one after it.
class VuvavedActualGame : public engine::Component {
 public:
  virtual void OpenCoinStoreFromDeeplink() {}
  // Also adds boosters to the inventory, or to the running level.
  virtual void OpenBoosterGrantedPopup(BoosterType, int /*rewardAmount*/) {}
  // One booster for a video. Clears Deeplinks::deeplinkPopupOpen when that is over, or can't be offered.
  virtual void OpenAdBoosterReward(BoosterType) {}
  virtual void OpenPurchaseFailedPopup() {}
  // From the video before a level.
  void HandleRandomBoosterAwarded(BoosterType) {}
  void OnMinimapRetryClicked() {}
};

}  // namespace game
