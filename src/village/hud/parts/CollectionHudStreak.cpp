#include "village/hud/parts/CollectionHudStreak.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "events/streak/StreakEventPopupView.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/objects/Listen.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "ui/popups/HudPopups.h"
#include "village/events/StreakEventHUD.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

ENGINE_COMPONENT(CollectionHudStreak);

namespace {

void ReportStreak(StreakEffector effector) {
  if (const auto event = StreakEventsManager::GetActiveEvent())
    Analytics::Streak_Event(effector, event->m_id, event->BoostersInOrder(), 0);
}

}  // namespace

void CollectionHudStreak::Subscribe(bool on) {
  if (const auto& button = Hub().m_streakEventHud)
    Listen(on, button->ClickEvent, this, &CollectionHudStreak::OnStreakEventHudClicked);
}

engine::Routine CollectionHudStreak::Introduce() {
  const bool isNew = StreakEventsManager::Join();
  const auto event = StreakEventsManager::GetActiveEvent();
  if (event && Hub().m_streakEventHud) Hub().m_streakEventHud->Init(event);
  if (isNew) co_await OpenStreakEventPopup(true);
}

// The village may have stayed open from one event to the next.
void CollectionHudStreak::OnStreakEventHudClicked() {
  const auto event = StreakEventsManager::GetActiveEvent();
  if (!event && Hub().m_streakEventHud->HasEnded())
    StartRoutine(OpenStreakEventEndedPopup());
  else if (event)
    StartRoutine(event->m_id == VuvavedSaveService::Record()->currentStreakEventId
                     ? OpenStreakEventPopup(false)
                     : Introduce());
}

engine::Routine CollectionHudStreak::OpenStreakEventPopup(bool isFirstTime) {
  if (isFirstTime) ReportStreak(StreakEffector::STARTED);
  auto* popup = GetPopup<StreakEventPopupView>("StreakEventPopup");
  if (!popup) co_return;
  bool wantsToPlay = false;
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

engine::Routine CollectionHudStreak::OpenStreakEventEndedPopup() {
  ReportStreak(StreakEffector::ENDED);
  StreakEventsManager::CompleteCurrentEvent();
  co_await ShowUntilClosed(GetPopup<ClosePopup>("StreakEventEndedPopup"));
  if (Hub().m_streakEventHud) Hub().m_streakEventHud->Init({});
  co_await Introduce();
}

}  // namespace game
