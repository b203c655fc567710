#pragma once

#include <memory>

#include "store/offers/OfferFace.h"
#include "store/offers/OfferSeller.h"

namespace game {

class OfferArt;

// An offer that is sold in a part of another screen. It hides once the offer is bought, here or elsewhere.
class OfferPanel : public engine::Component {
 public:
  virtual void Buy() = 0;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

  OfferFace face_;
  OfferSeller seller_;
  engine::Ref<OfferArt> m_backgroundImage;
  std::shared_ptr<SpecialSaleData> m_specialSaleData;
};

}  // namespace game
