#pragma once

#include "playerdata/currency/PriceTag.h"
#include "ui/popups/ConfirmCancelPopup.h"

namespace game {

class HeartService;

// Offers to refill the lives for coins, and a reward for connecting to who may still earn it. ConfirmEvent
// buys; the opener moves coins and lives.
class HeartOfferPopup : public ConfirmCancelPopup {
 public:
  engine::Event<> FacebookButtonClickedEvent;
  void HandleFacebookButtonClick() { FacebookButtonClickedEvent(); }

  const PriceTag& Price() const { return price_; }

  engine::Ref<engine::GameObject> attachPoint;  // For the watch-video button.

  void Fields(engine::Fields& f) override;

 protected:
  // Never to a minor.
  void ShowIncentive(bool isEarned);
  void ShowPrice(int coins) { price_.Show(m_heartsCostText, coins); }
  void OnConfirmClicked() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::Ref<engine::GameObject> m_neverFacebookObject, m_regularObject;
  engine::Ref<engine::Button> m_facebookButton;
  engine::Ref<engine::Text> m_heartsCostText;
  PriceTag price_;
};

// In the village, behind the counter's plus. From here lives can also be sent, and those of friends be taken.
class BuyHeartRefillPopup : public HeartOfferPopup {
 public:
  engine::Event<> SendEvent;
  // Leads to the mailbox.
  engine::Event<> AcceptEvent;

  void UpdatePopupData(int heartsRefillCost, bool earnedFacebookIncent);
  void DispatchSendEvent() { SendEvent(); }
  void DispatchAcceptEvent() { AcceptEvent(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnUpdate() override;

 private:
  // One may arrive while the popup is open.
  void ShowWaitingLives();

  engine::Ref<engine::Button> m_sendButton, m_acceptButton;
  engine::Ref<engine::Text> m_playerCoins;
  bool m_earnedFacebookIncent = false;
};

// When the last life is gone, or a player between two levels wants more: shows those that are left, and
// counts down to the next.
class NoHeartsPopup : public HeartOfferPopup {
 public:
  std::function<std::string()> prettyHeartTimerDelegate;
  bool EarnedFacebookIncent = false;

  // Lets prettyHeartTimerDelegate tell the time to that service's next life.
  void CountDownFor(engine::Ref<HeartService> hearts);

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;
  void OnUpdate() override;

 private:
  void ShowLives();

  engine::Ref<HeartService> hearts_;
  std::vector<engine::Ref<engine::GameObject>> m_fullHearts;
  engine::Ref<engine::Text> m_titleText, m_playerCoinText, m_heartTimerText;
};

}  // namespace game
