#pragma once

#include <memory>
#include <string>

#include "store/buttons/CoinStoreButtonBundleV2.h"

namespace game {

class OfferArt;
struct SpecialSaleData;

// An offer among the bundles of the coin store, which sells it like one of them:
// "Store/Buttons/SpecialSale", and "Store/Buttons/SpecialSaleOneResource".
class SpecialSaleStoreButton : public CoinStoreButtonBundleV2 {
 public:
  // Remembers the offer, and answers what SetData takes.
  std::shared_ptr<StoreItemData> TransformSaleToStoreItemData(std::shared_ptr<SpecialSaleData> offer);
  // After SetData.
  void SetTitleAndTime();

  void Fields(engine::Fields& f) override;

  std::shared_ptr<SpecialSaleData> specialSale;

 protected:
  void OnUpdate() override;

 private:
  void SetTimer();

  engine::Ref<engine::Text> m_tittleLabel, m_timerTextKey;
  engine::Ref<OfferArt> m_backgroundImage;
  std::string m_labelPrefix = "Shop_LTO_Expired";
};

}  // namespace game
