#pragma once

#include <memory>
#include <vector>

#include "store/offers/OfferSeller.h"
#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class ImageView;
class Text;
}  // namespace engine

namespace game {

struct FlashSaleIAMData;
class IconDatabase;

// Shows and sells the flash sale. It closes itself.
class FlashSalePopup : public ConfirmCancelPopup {
 public:
  // The player has left it, or the popup that told how the purchase went.
  engine::Event<> DoneEvent;

  // Counts as one view.
  void SetData(std::shared_ptr<FlashSaleIAMData> sale);
  void Buy();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnCloseClicked() override;

 private:
  void ShowBoosters();
  void ShowGoods(const StoreItemData& goods);

  engine::Ref<engine::Text> m_coinAmount, m_boosterQuantity, m_discountText, m_priceText;
  std::vector<engine::Ref<engine::ImageView>> m_boosterIcons;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  engine::Ref<engine::Button> m_buyButton;

  std::shared_ptr<FlashSaleIAMData> m_flashSaleIamData;
  OfferSeller seller_;
};

}  // namespace game
