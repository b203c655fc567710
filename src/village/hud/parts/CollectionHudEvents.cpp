/*
 * Opens the village's events, challenges and daily gift, and shows buttons for what is running. On
 * start it joins the running events and then has each button that is present set itself up. Later
 * calls come from buttons, from the calendar's entries and from other popups, and are answered by
 * opening a popup or by handing the tap to the hud of the event. The choose-one event takes two
 * steps, first its rules and then the event itself, and its start is counted only in the second.
 */
#include "village/hud/parts/CollectionHudEvents.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/constants/GameConstants.h"
#include "engine/objects/Methods.h"
#include "events/calendar/EventsCalendarUiElement.h"
#include "events/calendar/RunningEvents.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/ChooseOneEventPopup.h"
#include "events/chooseone/ChooseOneEventRulePopup.h"
#include "events/chooseone/DailyStarts.h"
#include "events/dailygift/DailyGiftCalendarPopup.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/objects/Listen.h"
#include "level/popups/EndOfLevelsPopups.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/widgets/OptionalParts.h"
#include "village/events/AreaChallengeModeHUD.h"
#include "village/events/ChallengeModeHUD.h"
#include "village/events/EventWallButton.h"
#include "village/events/SeasonalEventHUD.h"
#include "village/events/StreakEventHUD.h"
#include "village/events/TeamBattleModeHUD.h"
#include "village/events/VuvavedMinimapEventHUD.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/OutdatedVillage.h"
#include "village/hud/SideColumn.h"
#include "village/hud/UiInteraction.h"

namespace game {

ENGINE_COMPONENT(CollectionHudEvents);

namespace {

// Spring's popup also serves the themes that have none of their own.
std::string Themed(const std::string& popupKey) {
  // The theme is appended to the popup's name. If the service has no such key, ChooseOneEventPopup
  // becomes ChooseOneEventPopupSPRING, so a caller passes the bare name and never the theme.
  const std::string themed = popupKey + GameConstants::GetString(GameConstantsKeys::Theme);
  return Contains(NewPopupService::Instance()->GetKeys(), themed) ? themed : popupKey + "SPRING";
}

}  // namespace

void CollectionHudEvents::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_buttonFizzoEvent", m_buttonFizzoEvent);
  f("m_buttonDailyGift", m_buttonDailyGift);
}

void CollectionHudEvents::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OpenEventsCalendar", &Self::OpenEventsCalendar);
  m("OpenEventWall", &Self::OpenEventWall);
  m("HandleAllLevelsCompletedButtonPressed", &Self::HandleAllLevelsCompletedButtonPressed);
  m("OpenDailyGiftPopUp", &Self::OpenDailyGiftPopUp);
  m("OpenChooseOneRulePopUp", &Self::OpenChooseOneRulePopUp);
}

// The calendar's choose-one entry leads to the rules, and only the play button in the rules leads
// on to the event, so a start cannot be counted from the calendar alone.
void CollectionHudEvents::Subscribe(bool on) {
  Listen(on, AllLevelsCompletedPopup::OpenBrunkoChallenge, this, &Self::HandleOpenBrunkoChallenge);
  Listen(on, ChooseOneEventRulePopup::OnPlayEventClicked, this, &Self::OpenChooseOneEventPopUp);
  Listen(on, EventsCalendarUiElement::OnMinimapClicked, this, &Self::OnMinimapClicked);
  Listen(on, EventsCalendarUiElement::OnLevelEventClicked, this, &Self::OnLevelEventClicked);
  Listen(on, EventsCalendarUiElement::OnChooseOneClicked, this, &Self::OpenChooseOneRulePopUp);
  Listen(on, EventsCalendarUiElement::OnAreaChallengeClicked, this, &Self::OnAreaChallengeClicked);
  Listen(on, EventsCalendarUiElement::OnTeamBattleClicked, this, &Self::OnTeamBattleClicked);
}

void CollectionHudEvents::OnStart() {
  // Without a record neither the buttons nor the routine for late events is started.
  if (!VuvavedSaveService::Record()) return;
  ShowWhatRuns();
  StartRoutine(ShowLateEvents());
}

void CollectionHudEvents::ShowWhatRuns() {
  // Joining comes before the buttons are set up, so they see the state that joining leaves behind.
  // The huds below are optional, and one that is absent is passed over.
  JoinRunningEvents();
  CheckChooseOneEvent();
  if (Hub().m_eventWallButton) Hub().m_eventWallButton->CountAgain();
  if (Hub().m_challengeModeHud) Hub().m_challengeModeHud->ShowIfRunning();
  // Brunko's challenge comes first.
  if (Hub().m_areaChallengeModeHud && !ChallengeManager::challengeIsInProgress())
    Hub().m_areaChallengeModeHud->ShowIfRunning();
  if (Hub().m_TeamBattleModeHUD) Hub().m_TeamBattleModeHUD->FollowMembership();
  if (Hub().m_minimapHud) Hub().m_minimapHud->ShowIfRunning();
  if (Hub().m_seasonalEventHud) Hub().m_seasonalEventHud->ShowIfRunning();
  if (Hub().m_streakEventHud) Hub().m_streakEventHud->Init(StreakEventsManager::GetActiveEvent());
}

// --- the calendar ---

void CollectionHudEvents::OpenEventWall() {
  // The sheet belongs to the column that holds the wall button, so it is looked for among the
  // button's parents. Without a column, or if its sheet does not open, the calendar opens in its
  // place and deals with the indicator itself.
  auto* column = Hub().m_eventWallButton->Object().GetInParents<SideColumn>();
  if (!column || !column->OpenSheet()) return OpenEventsCalendar();
  Hub().m_eventWallButton->DisableIndicator();  // What it counts stands beside the sheet.
}

void CollectionHudEvents::OpenEventsCalendar() {
  // When the notice about the missing connection has been shown, the calendar stays closed and the
  // indicator stays as it was.
  if (NetworkServiceErrorHandler::ShownNoInternetConnection()) return;
  auto* popup = GetPopup<IPopup>("EventsCalendarPopup");
  if (!popup) return;
  // Cleared only once the popup is known to exist, so the indicator does not vanish when there is
  // nothing to open.
  if (Hub().m_eventWallButton) Hub().m_eventWallButton->DisableIndicator();
  OpenPopup(popup, Opening::CloseOthers);
  ReportUiInteraction("EventCalendarOpen", popup->GetGameObject().Name());
}

// By the device's clock a map may run that the server has yet to open, or whose art has yet to come. The
// button tells of it.
void CollectionHudEvents::OnMinimapClicked() {
  Hub().m_minimapHud ? Hub().m_minimapHud->OnClick() : shooter::LoadingScreen::LoadLevel("VuvavedMiniMap");
}

void CollectionHudEvents::OnLevelEventClicked() {
  Hub().HandleGameplayRequested();
}

void CollectionHudEvents::OnAreaChallengeClicked() {
  // Without this hud the tap does nothing; there is no other way in, as there is for the minimap.
  if (Hub().m_areaChallengeModeHud) Hub().m_areaChallengeModeHud->HandleBrunkosIconClicked();
}

void CollectionHudEvents::OnTeamBattleClicked() {
  if (Hub().m_TeamBattleModeHUD) Hub().m_TeamBattleModeHUD->HandleTeamBattleIconClicked();
}

// --- after the last level ---

void CollectionHudEvents::HandleAllLevelsCompletedButtonPressed() {
  auto* popup = GetPopup<ClosePopup>("AllLevelsCompletedPopup");
  if (!popup) return;
  // The routine sees the popup through until it is closed, so no close handler has to be attached
  // or removed here.
  StartRoutine(ShowUntilClosed(popup, Opening::CloseOthers));
  ReportUiInteraction("AllLevelsCompletedButton", popup->Object().Name());
}

void CollectionHudEvents::HandleOpenBrunkoChallenge() {
  if (Hub().m_challengeModeHud) Hub().m_challengeModeHud->OpenBrunkosChallengeLeaderboard();
}

// --- the daily gift ---

void CollectionHudEvents::CheckDailyGift() {
  // This button gives way to DailyGiftCalendar7Popup: while that one is in use, it is hidden.
  SetShown(m_buttonDailyGift, !DailyGiftCalendar7Popup::IsInUse());
}

void CollectionHudEvents::OpenDailyGiftPopUp() {
  auto* popup = GetPopup<DailyGiftCalendarPopup>("DailyGiftCalendarPopup");
  if (!popup) return;
  // The gift is emptied and the day set before the popup is shown, so nothing from an earlier
  // opening is left in it.
  popup->SetGift({});
  popup->SetDailyGiftDay(VuvavedSaveService::Record()->GetDailyGiftActualDay());
  StartRoutine(ShowUntilClosed(popup));
}

// --- choosing one ---

void CollectionHudEvents::CheckChooseOneEvent() {
  // Asked afresh on each call, so calling it again after the event starts or ends brings the
  // button up to date.
  SetShown(m_buttonFizzoEvent, ChooseOneEventManager::IsEventActiveAndEnable());
}

void CollectionHudEvents::OpenChooseOneRulePopUp() {
  // Event listeners and buttons call a plain method, while the payment has to be awaited, so the
  // work is handed to a routine.
  StartRoutine(OpenChooseOneRules());
}

// A run whose popup had to make room is paid before the next.
engine::Routine CollectionHudEvents::OpenChooseOneRules() {
  co_await ChooseOneEventManager::PayBrokenOffRun();
  // Looked up only after the wait, so the pointer cannot go stale while the payment is under way.
  auto* rules = GetPopup<ChooseOneEventRulePopup>(Themed("ChooseOneEventRulePopup"));
  if (!rules) co_return;
  rules->Init();
  OpenPopup(rules, Opening::CloseOthers);
}

void CollectionHudEvents::OpenChooseOneEventPopUp() {
  // The rules are hidden first if they are there, and a missing rules popup does not keep the
  // event from opening.
  if (auto* rules = GetPopup<ChooseOneEventRulePopup>(Themed("ChooseOneEventRulePopup"))) HidePopup(rules);
  auto* popup = GetPopup<ChooseOneEventPopup>(Themed("ChooseOneEventPopup"));
  // Leaves before the start is counted, so a popup that cannot be found does not cost the player
  // one of the day's starts.
  if (!popup) return;
  // One save for the start and what was paid for it.
  DailyStarts(*VuvavedSaveService::Record()).CountStart();
  // Saved before the popup opens, so the start is already on record when the run is shown.
  VuvavedSaveService::Instance()->Save(false);
  OpenPopup(popup, Opening::CloseOthers);
}

}  // namespace game
