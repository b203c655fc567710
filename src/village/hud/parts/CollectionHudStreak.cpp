#include "village/hud/parts/CollectionHudStreak.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "events/streak/StreakEventHUD.h"
#include "events/streak/StreakEventPopupView.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/objects/Listen.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "ui/popups/HudPopups.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

ENGINE_COMPONENT(CollectionHudStreak);

namespace {

bool HasTimeLeft(const StreakEventData& event) {
  return event.TimeRemaining() > engine::TimeSpan();
}

void JoinStreakEvent(const StreakEventData& event, StreakEventHUD* button) {
  if (button) button->Init(event);
  VuvavedSaveService::Record()->currentStreakEventId = event.m_id;
  VuvavedSaveService::Instance()->Save(false);
}

void ReportStreak(StreakEffector effector) {
  if (const auto event = StreakEventsManager::GetActiveEvent())
    Analytics::Streak_Event(effector, event->m_id, event->BoostersInOrder(), 0);
}

}  // namespace

void CollectionHudStreak::Subscribe(bool on) {
  if (const auto& button = Hub().m_streakEventHud)
    Listen(on, button->ClickEvent, this, &CollectionHudStreak::OnStreakEventHudClicked);
}

void CollectionHudStreak::OnStreakEventHudClicked() {
  const auto event = StreakEventsManager::GetActiveEvent();
  if (event ? !HasTimeLeft(*event) : Hub().m_streakEventHud->HasEnded()) return OpenStreakEventEndedPopup();
  if (!event) return;
  // The village may have stayed open from one event to the next.
  const bool isNew = event->m_id != VuvavedSaveService::Record()->currentStreakEventId;
  if (isNew) JoinStreakEvent(*event, Hub().m_streakEventHud.Get());
  OpenStreakEventPopup(isNew);
}

void CollectionHudStreak::OpenStreakEventPopup(bool isFirstTime) {
  if (isFirstTime) ReportStreak(StreakEffector::STARTED);
  auto* popup = GetPopup<StreakEventPopupView>("StreakEventPopup");
  if (!popup) return;
  streakViewModel_ = std::make_shared<StreakEventPopupViewModel>(isFirstTime, true, Hub().m_iconDatabase,
                                                                 [this] { PlayButtonClickAction(); });
  popup->SetViewModel(streakViewModel_.get());
  StartRoutine(ShowUntilClosed(popup));
}

void CollectionHudStreak::PlayButtonClickAction() {
  shooter::InputLocker::Reset();
  HidePopup(GetPopup<IPopup>("StreakEventPopup"));
  Hub().HandleGameplayRequested();
}

void CollectionHudStreak::OpenStreakEventEndedPopup() {
  ReportStreak(StreakEffector::ENDED);
  if (auto* popup = GetPopup<ClosePopup>("StreakEventEndedPopup")) {
    Listen(true, popup->CloseEvent, this, &CollectionHudStreak::CloseStreakEventEndedPopup);
    OpenPopup(popup);
  }
  StreakEventsManager::CompleteCurrentEvent();
}

void CollectionHudStreak::CloseStreakEventEndedPopup() {
  auto* popup = GetPopup<ClosePopup>("StreakEventEndedPopup");
  Listen(false, popup->CloseEvent, this, &CollectionHudStreak::CloseStreakEventEndedPopup);
  HidePopup(popup);

  const auto next = StreakEventsManager::GetActiveEvent();
  if (!next || !HasTimeLeft(*next)) {
    if (Hub().m_streakEventHud) Hub().m_streakEventHud->Init({});
    return;
  }
  JoinStreakEvent(*next, Hub().m_streakEventHud.Get());
  OpenStreakEventPopup(true);
}

}  // namespace game
