#pragma once

#include "content/records/BoosterType.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace game {

class BuyHeartRefillPopup;
class HeartCounter;
class NoHeartsPopup;

// What the village does about lives: it counts them, sells them, and gives one for a video.
class CollectionHudLives : public CollectionHudPart {
 public:
  void OpenNoHeartsPopup();
  void OnHeartCounterPlusClicked();
  void OpenBuyHeartRefillPopup();
  void OpenUnlimitedHeartsEventPopup();
  void OpenSendLivesPopup();
  int GetCurrentHearts() const;
  void AddHeart(int count);
  void RemoveHeart(int count);

  void Fields(engine::Fields& f) override;

 protected:
  void Subscribe(bool on) override;
  void OnDisable() override;

 private:
  using Self = CollectionHudLives;

  void ListenTo(NoHeartsPopup& popup, bool on);
  void CloseNoHeartsPopup();
  void OfferFreeHeart();
  void WithdrawFreeHeart();
  void HandleRewardedVideoWatched(bool didCompleteVideo);
  void HandleNoHeartsAccept();
  void HandleNoHeartsConfirmHeartSale();
  void HandleNoHeartsCancelEvent();
  void ListenTo(BuyHeartRefillPopup& popup, bool on);
  void CloseBuyHeartRefillPopup();
  void AttemptBuyHearts();
  void HandleHeartRefillSendClicked();
  void ConnectFromActivePopup();
  void OpenMailboxPopup();

  engine::Ref<HeartCounter> m_heartCounter;
  bool wasOfferedFreeHeart = false;
};

}  // namespace game
