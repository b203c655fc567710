#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

class OfferArt;
struct SpecialSaleData;

// An offer's button in the village, "Village/Sales/HomeButton". It goes when the offer ends or is bought,
// wherever that is.
class SpecialSaleHomeButton : public engine::Component {
 public:
  static inline engine::Event<> OnOpenShopSelected, OnOpenCollectionSelected;

  void SetData(std::shared_ptr<SpecialSaleData> offer) { saleData = std::move(offer); }
  void Init();
  void ClickBehaviour();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  std::shared_ptr<SpecialSaleData> saleData;

 protected:
  void OnUpdate() override;

 private:
  void OpenSalePopUp();
  void Tick();

  engine::Ref<engine::GameObject> button;
  engine::Ref<OfferArt> m_buttonImage;
  engine::Ref<engine::Text> m_timerLabel, m_titleLabel;
};

}  // namespace game
