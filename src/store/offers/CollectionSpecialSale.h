#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "store/offers/OfferFace.h"

namespace game {

// Sells an offer at the top of the characters' pane and of the wardrobe: "Village/Sales/Panel". The pane
// switches it on, then calls SetData and Init; it hides itself when the offer is bought.
class CollectionSpecialSale : public engine::Component {
 public:
  // With the offer's id, once its goods are granted.
  static inline engine::Event<const std::string&> DoneEvent;

  void SetData(std::shared_ptr<SpecialSaleData> offer) { m_specialSaleData = std::move(offer); }
  void Init();
  void Buy();

  void Fields(engine::Fields& f) override;

 private:
  std::shared_ptr<SpecialSaleData> m_specialSaleData;
};

}  // namespace game
