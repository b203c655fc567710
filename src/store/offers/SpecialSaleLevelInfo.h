#pragma once

#include "engine/base/Event.h"
#include "store/offers/OfferPanel.h"

namespace game {

// Sells an offer in the popups before a level and after a lost one: "Store/Offers/LevelPanel".
class SpecialSaleLevelInfo : public OfferPanel {
 public:
  // The player has seen the goods of a purchase, or that it failed.
  engine::Event<> DoneEvent;

  void SetData(std::shared_ptr<SpecialSaleData> offer);
  void CleanContent();
  void Buy() override;

 private:
  void ShowGoods(const StoreItemData& goods);
};

}  // namespace game
