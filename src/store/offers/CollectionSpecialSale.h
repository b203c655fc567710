#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "store/offers/OfferPanel.h"

namespace game {

// Sells an offer at the top of the characters' pane and of the wardrobe: "Village/Sales/Panel". The pane
// switches it on, then calls SetData and Init.
class CollectionSpecialSale : public OfferPanel {
 public:
  // With the offer's id, once its goods are granted.
  static inline engine::Event<const std::string&> DoneEvent;

  void SetData(std::shared_ptr<SpecialSaleData> offer) { m_specialSaleData = std::move(offer); }
  void Init();
  void Buy() override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  void SetTimer();

  engine::Ref<engine::Text> m_timer;
  std::string m_labelPrefix = "Shop_LTO_Expired";
  engine::DateTime end_;  // Only an offer with an end date counts down here.
};

}  // namespace game
