/*
 * Ties together the heart counter, the refill popup and the offer made when lives run out: their
 * events are bound to the private handlers, while the public methods are the way in for the rest
 * of the village.
 */
#pragma once

#include "level/popups/LifeOffer.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace game {

class BuyHeartRefillPopup;
class HeartCounter;

// What the village does about lives: it counts them, sells them, and gives one for a video.
class CollectionHudLives : public CollectionHudPart {
 public:
  // The answers come back through the events bound in Subscribe.
  void OpenNoHeartsPopup() { offer_.Open(); }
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

 private:
  using Self = CollectionHudLives;

  void OpenStoreForLives();
  void OnVideoAnswered(bool isWatched);
  void ShowNewLives(int count);
  void ListenTo(BuyHeartRefillPopup& popup, bool on);
  void CloseBuyHeartRefillPopup();
  void AttemptBuyHearts();
  void HandleHeartRefillSendClicked();
  void ConnectFromActivePopup();
  void OpenMailboxPopup();

  // May be empty, so it is checked before its event is bound.
  engine::Ref<HeartCounter> m_heartCounter;
  // Held by value, so it lives exactly as long as this part.
  LifeOffer offer_;
};

}  // namespace game
