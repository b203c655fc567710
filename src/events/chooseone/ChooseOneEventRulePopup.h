#pragma once

#include <optional>

#include "events/chooseone/ChooseOneEventData.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

// Explains the box game and offers a start: the first of a day for free, further ones for a price, with the
// time until the next free one. Who listens opens the game and counts the start.
class ChooseOneEventRulePopup : public ClosePopup {
 public:
  static inline engine::Event<> OnOpenShopClicked, OnPlayEventClicked;

  // Decides between a free start and a paid one. Without an event there is neither.
  void Init();

  void StartButton();
  void StartPayButton();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnIntroEnd() override;
  void OnOutroStart() override;
  void OnCloseClicked() override;

 private:
  // Who listens closes the popup.
  static void CloseAndSendEvent() { OnPlayEventClicked(); }
  engine::Routine CountdownForLegacy();

  engine::Ref<engine::GameObject> freeButton, payButton, waitingNote;
  engine::Ref<engine::Text> priceText, timerText;
  engine::Ref<engine::GameObject> spriteCoin, spriteBerry;

  std::optional<ChooseOneEventRetryData> price_;  // Nothing unless a paid start is on offer.
  engine::RoutineHandle countdown_;
};

}  // namespace game
