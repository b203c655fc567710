#pragma once

#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class Text;
}

namespace game {

// Offers berries for a visit to the game's page on the social network; confirming opens the page.
class FacebookLikePopup : public ConfirmCancelPopup {
 public:
  static int Reward();

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnConfirmClicked() override;
  void OnCloseClicked() override;

 private:
  engine::Ref<engine::Text> m_fbLikeRewardAmountText;
};

}  // namespace game
