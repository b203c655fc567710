#pragma once

#include <memory>
#include <string>

#include "store/offers/OfferFace.h"
#include "store/offers/OfferSeller.h"
#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class ImageView;
}

namespace game {

struct VEZCampaignData;

// Shows one offer whole, and sells it: "SpecialSalePopup_v2". It closes itself.
class SpecialSalePopup : public ConfirmCancelPopup {
 public:
  // With the offer's id, once its goods are granted.
  static inline engine::Event<const std::string&> DoneEvent;

  // Forgets the campaign: set that afterwards.
  void SetData(std::shared_ptr<SpecialSaleData> offer);
  void Buy();

  void Fields(engine::Fields& f) override;

  std::shared_ptr<VEZCampaignData> vezCampaign;

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnCloseClicked() override;

 private:
  void DrawGoods();
  void SetTimer();

  OfferFace face_;
  OfferSeller seller_;
  // For an offer of more than four things.
  OfferFace::Container bigItemsTemplatesContent, bigWumpleTemplatesContent;
  engine::Ref<engine::ImageView> m_backgroundImage;
  engine::Ref<engine::Text> m_timerText;
  engine::Ref<engine::GameObject> m_timerBox;

  std::shared_ptr<SpecialSaleData> m_specialSaleData;
};

}  // namespace game
