#pragma once

#include "store/buttons/CoinStoreButtonBundleV2.h"
#include "store/offers/OfferSeller.h"

namespace game {

// The bundle that the popup before a level offers to a player who keeps losing, or winning:
// "Store/Offers/RetryBundle". Unlike the buttons of the coin store it sells by itself.
class RetryOfferBundle : public CoinStoreButtonBundleV2 {
 public:
  // That of the first retry offer which this run's wins and losses call for; null without one.
  static Item FindBundleOnOffer();

  void SetData(const Item& item) override;
  void HandleButtonClick() override;

 private:
  OfferSeller seller_;
};

}  // namespace game
