// The village's ways into events and challenges.

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/machine/Device.h"
#include "events/calendar/EventWallButton.h"
#include "events/challenges/AreaChallengeModeHUD.h"
#include "events/challenges/ChallengeModeHUD.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/ChooseOneEventPopup.h"
#include "events/chooseone/ChooseOneEventRulePopup.h"
#include "events/chooseone/DailyStarts.h"
#include "events/dailygift/DailyGiftCalendarPopup.h"
#include "events/minimap/VuvavedMinimapEventHUD.h"
#include "events/streak/StreakEventHUD.h"
#include "events/streak/StreakEventPopupView.h"
#include "events/streak/StreakEventsManager.h"
#include "events/teambattle/TeamBattleModeHUD.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/objects/Listen.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/UiInteraction.h"

namespace game {

namespace {

// Spring's popup also serves the themes that have none of their own.
std::string Themed(const std::string& popupKey) {
  // With a theme of "WINTER", "ChooseOneEventPopup" becomes "ChooseOneEventPopupWINTER" if the
  // popup service lists that key, and "ChooseOneEventPopupSPRING" if not. The fallback key itself
  // isn't looked up, so callers still test what GetPopup returns.
  const std::string themed = popupKey + GameConstants::GetString(GameConstantsKeys::Theme);
  return Contains(NewPopupService::Instance()->GetKeys(), themed) ? themed : popupKey + "SPRING";
}

// Strictly more than zero: an event whose remaining time is exactly zero, or already negative,
// counts as over.
bool HasTimeLeft(const StreakEventData& event) {
  return event.TimeRemaining() > engine::TimeSpan();
}

// The id written here is what OnStreakEventHudClicked compares with, so an event that has been
// joined is not taken for new at the next click. A missing button doesn't keep the record from
// being updated.
void JoinStreakEvent(const StreakEventData& event, StreakEventHUD* button) {
  if (button) button->Init(event);
  VuvavedSaveService::Record()->currentStreakEventId = event.m_id;
  VuvavedSaveService::Instance()->Save(false);
}

// Reads the active event at the moment of the call and reports nothing when there is none. An
// ending must therefore be reported before CompleteCurrentEvent.
void ReportStreak(StreakEffector effector) {
  if (const auto event = StreakEventsManager::GetActiveEvent())
    Analytics::Streak_Event(effector, event->m_id, event->BoostersInOrder(), 0);
}

}  // namespace

// --- the calendar ---

void CollectionHudManager::OpenEventsCalendar() {
  // Leaving here, or for want of the popup, keeps the button's indicator on, since the calendar
  // has not been seen.
  if (NetworkServiceErrorHandler::ShownNoInternetConnection()) return;
  auto* popup = GetPopup<IPopup>("EventsCalendarPopup");
  if (!popup) return;
  if (m_eventWallButton) m_eventWallButton->DisableIndicator();
  SetPopupOpen(true, popup, Opening::CloseOthers);
  ReportUiInteraction("EventCalendarOpen", popup->GetGameObject().Name());
}

// By the device's clock a map may run that the server has yet to open, or whose art has yet to come. The
// button tells of it.
void CollectionHudManager::OnMinimapClicked() {
  // A click goes to the button where the scene has one; only without it is the level loaded
  // directly.
  m_minimapHud ? m_minimapHud->OnClick() : shooter::LoadingScreen::LoadLevel("VuvavedMiniMap");
}

void CollectionHudManager::OnAreaChallengeClicked() {
  if (m_areaChallengeModeHud) m_areaChallengeModeHud->HandleBrunkosIconClicked();
}

void CollectionHudManager::OnTeamBattleClicked() {
  if (m_TeamBattleModeHUD) m_TeamBattleModeHUD->HandleTeamBattleIconClicked();
}

// --- after the last level ---

void CollectionHudManager::HandleAllLevelsCompletedButtonPressed() {
  auto* popup = GetPopup<ClosePopup>("AllLevelsCompletedPopup");
  if (!popup) return;
  // The routine does the waiting for the close; the click is reported without waiting for it.
  StartRoutine(ShowUntilClosed(popup, Opening::CloseOthers));
  ReportUiInteraction("AllLevelsCompletedButton", popup->Object().Name());
}

void CollectionHudManager::HandleOpenBrunkoChallenge() {
  if (m_challengeModeHud) m_challengeModeHud->OpenBrunkosChallengeLeaderboard();
}

void CollectionHudManager::HandleOpenUrl(const std::string& url) {
  engine::Device::Instance().openUrl(url);
}

// --- the daily gift ---

void CollectionHudManager::CheckDailyGift() {
  // Only the value "CONTROL" hides the button. Any other group, also one added later, sees it.
  SetShown(m_buttonDailyGift, GameConstants::GetString(GameConstantsKeys::FtueAbtestGroup) != "CONTROL");
}

void CollectionHudManager::OpenDailyGiftPopUp() {
  auto* popup = GetPopup<DailyGiftCalendarPopup>("DailyGiftCalendarPopup");
  if (!popup) return;
  popup->SetOpenFirstTime(false);
  // The day is taken from the record at each opening and set before the popup is shown, so a popup
  // used before doesn't come up with an older day.
  popup->SetDailyGiftDay(VuvavedSaveService::Record()->GetDailyGiftActualDay());
  StartRoutine(ShowUntilClosed(popup));
}

// --- choosing one ---

void CollectionHudManager::CheckChooseOneEvent() {
  SetShown(m_buttonFizzoEvent, ChooseOneEventManager::IsEventActiveAndEnable());
}

// Shows the rules only. No start is counted until OpenChooseOneEventPopUp.
void CollectionHudManager::OpenChooseOneRulePopUp() {
  auto* rules = GetPopup<ChooseOneEventRulePopup>(Themed("ChooseOneEventRulePopup"));
  if (!rules) return;
  rules->Init();
  SetPopupOpen(true, rules, Opening::CloseOthers);
}

void CollectionHudManager::OpenChooseOneEventPopUp() {
  // The rules may be what the player comes from, so they are closed first; without a rules popup
  // the event opens all the same.
  if (auto* rules = GetPopup<ChooseOneEventRulePopup>(Themed("ChooseOneEventRulePopup")))
    SetPopupOpen(false, rules);
  auto* popup = GetPopup<ChooseOneEventPopup>(Themed("ChooseOneEventPopup"));
  // Has to come before the count below, or a start would be used up with nothing to show for it.
  if (!popup) return;
  // One save for the start and what was paid for it.
  DailyStarts(*VuvavedSaveService::Record()).CountStart();
  VuvavedSaveService::Instance()->Save(false);
  SetPopupOpen(true, popup, Opening::CloseOthers);
}

// --- the winning streak ---

void CollectionHudManager::OnStreakEventHudClicked() {
  // Three outcomes: no active event, and the click does nothing; an event out of time, and its
  // ending is shown; a running one, and its popup opens, after joining if the record holds another
  // id.
  const auto event = StreakEventsManager::GetActiveEvent();
  if (!event) return;
  if (!HasTimeLeft(*event)) return OpenStreakEventEndedPopup();
  // The village may have stayed open from one event to the next.
  const bool isNew = event->m_id != VuvavedSaveService::Record()->currentStreakEventId;
  // JoinStreakEvent overwrites the saved id, so isNew must be worked out before it. Compared
  // afterwards, the ids would be equal and the start would go unreported.
  if (isNew) JoinStreakEvent(*event, m_streakEventHud.Get());
  OpenStreakEventPopup(isNew);
}

void CollectionHudManager::OpenStreakEventPopup(bool isFirstTime) {
  // The start is reported even if the popup turns out to be missing, because the event has been
  // joined by then.
  if (isFirstTime) ReportStreak(StreakEffector::STARTED);
  auto* popup = GetPopup<StreakEventPopupView>("StreakEventPopup");
  if (!popup) return;
  // The popup is handed a bare pointer, so streakViewModel_ has to keep the model alive for as
  // long as the popup uses it.
  streakViewModel_ = std::make_shared<StreakEventPopupViewModel>(isFirstTime, true, m_iconDatabase,
                                                                 [this] { PlayButtonClickAction(); });
  popup->SetViewModel(streakViewModel_.get());
  StartRoutine(ShowUntilClosed(popup));
}

// Reached from the popup's view model. The input locks are reset and the popup closed before the
// level is asked for, so neither is left over from the popup.
void CollectionHudManager::PlayButtonClickAction() {
  shooter::InputLocker::Reset();
  SetPopupOpen(false, GetPopup<IPopup>("StreakEventPopup"));
  HandleGameplayRequested(false);
}

void CollectionHudManager::OpenStreakEventEndedPopup() {
  // Comes first because ReportStreak looks up the active event, which CompleteCurrentEvent below
  // brings to its end.
  ReportStreak(StreakEffector::ENDED);
  if (auto* popup = GetPopup<ClosePopup>("StreakEventEndedPopup")) {
    // Taken off again in CloseStreakEventEndedPopup with the same arguments, so that one close is
    // handled once however often the popup is shown.
    Listen(true, popup->CloseEvent, this, &Self::CloseStreakEventEndedPopup);
    SetPopupOpen(true, popup);
  }
  // Outside the condition: the event is completed even when there is no popup to tell of it.
  StreakEventsManager::CompleteCurrentEvent();
}

void CollectionHudManager::CloseStreakEventEndedPopup() {
  auto* popup = GetPopup<ClosePopup>("StreakEventEndedPopup");
  Listen(false, popup->CloseEvent, this, &Self::CloseStreakEventEndedPopup);
  SetPopupOpen(false, popup);

  // The old event was completed when the popup opened, so what is active now is its successor.
  // With none, or one already out of time, the player is simply back in the village.
  const auto next = StreakEventsManager::GetActiveEvent();
  if (!next || !HasTimeLeft(*next)) return;
  JoinStreakEvent(*next, m_streakEventHud.Get());
  // Always as a first time: the ids need no comparing here, and the start is reported for the
  // event just joined.
  OpenStreakEventPopup(true);
}

}  // namespace game
