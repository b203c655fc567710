#pragma once

#include "engine/objects/Component.h"
#include "rules/boosters/BoosterType.h"

namespace game {

class CollectionPanesController;
class PlaceNpcToPlacematSequence;
class PlacematViewModel;

// The counters and buttons of the village, and the popups behind them.
class CollectionHudManager : public engine::Component {
 public:
  virtual void HandleGameplayRequested() {}
  virtual void HandleBrunkosChallengeGameplayRequested() {}
  virtual void HandleLeaderboardButtonClicked() {}
  virtual void OpenMailboxPopup() {}
  virtual void OpenSettingsPopup() {}

  virtual void OpenNormalShopPopup() {}
  virtual void OpenCoinWumpleberryConversionPopup() {}
  // False when the store can't open: without a connection, or without products.
  virtual bool DeeplinkCoinShop() { return false; }
  virtual void OpenPurchaseBoosterPopup(BoosterType, int /*quantity*/, int /*cost*/) {}
  // The first only shows; the second also adds to the inventory.
  virtual void OpenPurchaseSuccessPopup(BoosterType, int /*quantity*/) {}
  virtual void OpenBoosterGrantedPopup(BoosterType, int /*rewardAmount*/) {}
  virtual void OpenPurchaseFailedPopup() {}

  engine::Ref<PlacematViewModel> m_placematViewModel;
  engine::Ref<PlaceNpcToPlacematSequence> m_placeNpcToPlacematSequence;
  engine::Ref<CollectionPanesController> m_panesController;
};

}  // namespace game
