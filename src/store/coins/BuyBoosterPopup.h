#pragma once

#include "content/records/BoosterType.h"
#include "playerdata/currency/PriceTag.h"
#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class ImageView;
class Text;
}  // namespace engine

namespace game {

class BoosterDatabase;
class IconDatabase;

// Offers a booster for coins. Its opener takes the coins and gives the booster.
class BuyBoosterPopup : public ConfirmCancelPopup {
 public:
  // A price of 1 or more takes the place of the booster's own, and of its sale.
  void DisplayBooster(BoosterType boost, int quantity, int overridePrice);
  // In place of the booster's general description.
  void SetBlurb(const std::string& text);
  const PriceTag& Price() const { return price_; }
  // With MoreBubblesInGame.
  int ExtraShots() const { return extraShots_; }
  // For the next showing, before DisplayBooster: it is a gift, and the only way out is to take it.
  void SetupFTUEMode() { m_isFtueMode = true; }
  void UpdatePlayerCoinCount();
  void UpdateUILayout();

  engine::Ref<engine::GameObject> attachPoint;  // For the watch-video button.

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnOutroStart() override;
  void OnOutroEnd() override;

 private:
  void TakeGift() { OnConfirmClicked(); }

  engine::Ref<engine::Text> m_boosterNameText, m_boosterCoinCostText, m_strikeOutCoinText, m_boosterBlurbText,
      m_playerCoinCountText, m_ingameMoreBubblesQuantityText, m_boosterQuantityText;
  engine::Ref<engine::ImageView> m_boosterIconImage;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
  engine::Ref<engine::GameObject> m_baseGroup, m_ftueGroup;
  engine::Ref<engine::GameObject> purse_;  // What the player has, unless it is a gift.
  engine::Ref<engine::Button> m_ftueButton;
  bool m_isFtueMode = false;
  PriceTag price_;
  int extraShots_ = 0;
};

}  // namespace game
