#pragma once

#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

// Coins that were earned on an offer wall. They are paid when the player claims them.
class OfferWallRewardPopup : public ClosePopup {
 public:
  static void Show(int rewardValue);
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Claim();

  engine::Ref<engine::Button> m_claimButton;
  engine::Ref<engine::Text> amountText_;
  int rewardValue = 0;
};

// For a button: tells the player that purchases are switched off.
class OpenDisableIapPopup : public engine::Component {
 public:
  void OpenPopup();
  void ClosePopup();
  void Methods(engine::Methods& m) override;
};

}  // namespace game
