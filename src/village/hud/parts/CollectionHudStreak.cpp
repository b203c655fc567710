/*
 * Shows the streak's popups, on arrival and for its button. Introduce closes a finished event,
 * joins the next, sets up the button and opens the popup if the join was new. A click does the
 * same for a player who takes no part yet, and otherwise just opens the popup.
 */
#include "village/hud/parts/CollectionHudStreak.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "events/streak/StreakEventPopupView.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/objects/Listen.h"
#include "ui/popups/HudPopups.h"
#include "village/events/StreakEventHUD.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

ENGINE_COMPONENT(CollectionHudStreak);

void CollectionHudStreak::Subscribe(bool on) {
  if (const auto& button = Hub().m_streakEventHud)
    Listen(on, button->ClickEvent, this, &CollectionHudStreak::OnStreakEventHudClicked);
}

engine::Routine CollectionHudStreak::Introduce() {
  if (StreakEventsManager::HasEnded()) {
    co_await ShowUntilClosed(GetPopup<ClosePopup>("StreakEventEndedPopup"));
    // Not before: should the village close meanwhile, the next one tells it.
    StreakEventsManager::CompleteCurrentEvent();
  }
  const bool isNew = StreakEventsManager::Join();
  // Also when nothing new was joined, so that the button follows whichever event is active now.
  if (Hub().m_streakEventHud) Hub().m_streakEventHud->Init(StreakEventsManager::GetActiveEvent());
  if (isNew) co_await OpenStreakEventPopup(true);
}

// The village may have stayed open from one event to the next.
void CollectionHudStreak::OnStreakEventHudClicked() {
  StartRoutine(StreakEventsManager::TakesPart() ? OpenStreakEventPopup(false) : Introduce());
}

engine::Routine CollectionHudStreak::OpenStreakEventPopup(bool isFirstTime) {
  auto* popup = GetPopup<StreakEventPopupView>("StreakEventPopup");
  if (!popup) co_return;
  bool wantsToPlay = false;
  // The model and the flag live in this routine's frame, so both must last until the popup has
  // closed. The callback therefore only notes the wish and closes; play begins after the wait.
  StreakEventPopupViewModel shown(isFirstTime, true, Hub().m_iconDatabase, [&wantsToPlay, popup] {
    wantsToPlay = true;
    popup->DispatchCloseEvent();
  });
  popup->SetViewModel(&shown);
  co_await ShowUntilClosed(popup);
  if (!wantsToPlay) co_return;
  shooter::InputLocker::Reset();
  Hub().HandleGameplayRequested();
}

}  // namespace game
