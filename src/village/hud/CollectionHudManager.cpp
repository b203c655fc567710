#include "village/hud/CollectionHudManager.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ScrollView.h"
#include "engine/machine/Input.h"
#include "engine/objects/Methods.h"
#include "engine/resources/Template.h"
#include "events/calendar/EventWallButton.h"
#include "events/calendar/EventsCalendarUiElement.h"
#include "events/challenges/AreaChallengeModeHUD.h"
#include "events/challenges/ChallengeModeHUD.h"
#include "events/chooseone/ChooseOneEventPopup.h"
#include "events/chooseone/ChooseOneEventRulePopup.h"
#include "events/minimap/VuvavedMinimapEventHUD.h"
#include "events/seasonal/SeasonalEventHUD.h"
#include "events/streak/StreakEventHUD.h"
#include "events/teambattle/TeamBattleModeHUD.h"
#include "foundation/objects/Listen.h"
#include "level/popups/EndOfLevelsPopups.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartCounter.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/gifts/CollectWumpleBerries.h"
#include "progression/gifts/RewardedAdFreeCoins.h"
#include "progression/missions/MissionHuds.h"
#include "progression/missions/MissionService.h"
#include "services/messages/IAM.h"
#include "social/friends/LeaderboardUserInfoData.h"
#include "store/offers/SpecialSaleHomeButton.h"
#include "story/actions/DailyGiftAction.h"
#include "ui/menus/SettingsMenu.h"
#include "ui/meters/CoinFloatHud.h"
#include "ui/popups/HudPopups.h"
#include "ui/screens/UIView.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CoinCountHud.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/CollectionShopButton.h"
#include "village/hud/PlayButtonHud.h"
#include "village/locations/LocationGoalHud.h"
#include "village/placemat/PlaceNpcToPlacematSequence.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/quests/MissionPopups.h"

namespace game {

ENGINE_COMPONENT(CollectionHudManager);

void CollectionHudManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_coinCountHud", m_coinCountHud);
  f("m_berryCountHud", m_berryCountHud);
  f("m_coinFloat", m_coinFloat);
  f("m_berryFloat", m_berryFloat);
  f("m_floaterParent", m_floaterParent);
  f("m_heartCounter", m_heartCounter);
  f("m_heartService", m_heartService);
  f("m_playButtonHud", m_playButtonHud);
  f("m_allLevelsCompletedButton", m_allLevelsCompletedButton);
  f("m_mailboxBadgeObject", m_mailboxBadgeObject);
  f("m_mailboxBadgeText", m_mailboxBadgeText);
  f("m_missionGoalHud", m_missionGoalHud);
  f("m_locationGoalHud", m_locationGoalHud);
  f("m_missionCompleteHud", m_missionCompleteHud);
  f("m_seasonalEventHud", m_seasonalEventHud);
  f("m_challengeModeHud", m_challengeModeHud);
  f("m_areaChallengeModeHud", m_areaChallengeModeHud);
  f("m_TeamBattleModeHUD", m_TeamBattleModeHUD);
  f("m_minimapHud", m_minimapHud);
  f("m_streakEventHud", m_streakEventHud);
  f("m_eventWallButton", m_eventWallButton);
  f("m_buttonFizzoEvent", m_buttonFizzoEvent);
  f("m_buttonDailyGift", m_buttonDailyGift);
  f("m_iconDatabase", m_iconDatabase);
  f("m_wumpleDatabase", m_wumpleDatabase);
  f("m_placematViewModel", m_placematViewModel);
  f("m_placeNpcToPlacematSequence", m_placeNpcToPlacematSequence);
  f("m_placematScrollView", m_placematScrollView);
  f("m_panesController", m_panesController);
  f("m_shopButton", m_shopButton);
  f("m_specialSaleButton", m_specialSaleButton);
  f("m_offerButton", m_offerButton);
  f("m_buttonsParent", m_buttonsParent);
  f("m_graphicRaycaster", m_graphicRaycaster);
  f("m_settingsMenu", m_settingsMenu);
  f("settingsButtonFTUE", settingsButtonFTUE);
  f("ftueSettingsScrim", ftueSettingsScrim);
  f("collectionFriendsSceneName", collectionFriendsSceneName);
}

void CollectionHudManager::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OpenSettingsPopup", &Self::OpenSettingsPopup);
  m("HandleAllLevelsCompletedButtonPressed", &Self::HandleAllLevelsCompletedButtonPressed);
  m("OpenEventsCalendar", &Self::OpenEventsCalendar);
  m("OpenDailyGiftPopUp", &Self::OpenDailyGiftPopUp);
  m("OpenChooseOneRulePopUp", &Self::OpenChooseOneRulePopUp);
  m("OpenMailboxPopup", &Self::OpenMailboxPopup);
  m("OpenLeaderboardPopup", &Self::OpenLeaderboardPopup);
}

void CollectionHudManager::OnCreate() {
  SetInstance(this);
  SetInteractable(true);
}

void CollectionHudManager::Subscribe(bool on) {
  Listen(on, SpecialSaleHomeButton::OnOpenShopSelected, this, &Self::HandleCoinShopRequested);
  Listen(on, CollectionShopButton::OnOpenShopSelected, this, &Self::HandleCoinShopRequested);
  Listen(on, WumpleInventory::CoinCountChanged, this, &Self::HandleCoinUpdate);
  Listen(on, WumpleInventory::WumpleBerryCountChanged, this, &Self::HandleBerryUpdate);
  Listen(on, AllLevelsCompletedPopup::OpenBrunkoChallenge, this, &Self::HandleOpenBrunkoChallenge);
  Listen(on, AllLevelsCompletedPopup::OpenUrl, this, &Self::HandleOpenUrl);
  Listen(on, CollectWumpleBerriesShop::OnBerriesFXEnd, this, &Self::OnBerriesFxEnd);
  Listen(on, CollectWumpleBerries::OnBerriesButtonClick, this, &Self::OpenShop);
  Listen(on, ChooseOneEventPopup::OnOpenShopClicked, this, &Self::OnOpenShopClicked);
  Listen(on, ChooseOneEventRulePopup::OnOpenShopClicked, this, &Self::OnOpenShopClicked);
  Listen(on, ChooseOneEventRulePopup::OnPlayEventClicked, this, &Self::OpenChooseOneEventPopUp);
  Listen(on, CollectionPanesController::OnLocationChange, this, &Self::InitLocationGoalHud);
  Listen(on, DailyGiftAction::OnDailyActive, this, &Self::CheckDailyGift);
  Listen(on, EventsCalendarUiElement::OnMinimapClicked, this, &Self::OnMinimapClicked);
  Listen(on, EventsCalendarUiElement::OnLevelEventClicked, this, &Self::HandleGameplayRequested);
  Listen(on, EventsCalendarUiElement::OnChooseOneClicked, this, &Self::OpenChooseOneRulePopUp);
  Listen(on, EventsCalendarUiElement::OnAreaChallengeClicked, this, &Self::OnAreaChallengeClicked);
  Listen(on, EventsCalendarUiElement::OnTeamBattleClicked, this, &Self::OnTeamBattleClicked);
  Listen(on, RewardedAdFreeCoins::RewardedVideoFinished, this,
         &Self::RewardedAdFreeCoinsOnRewardedVideoFinished);

  if (m_coinCountHud) Listen(on, m_coinCountHud->ShopButtonClickAction, this, &Self::HandleCoinShopRequested);
  if (m_berryCountHud)
    Listen(on, m_berryCountHud->ShopButtonClickAction, this, &Self::HandleCoinConversionShop);
  if (m_coinFloat && m_coinCountHud)
    Listen(on, m_coinFloat->CoinFloatUpdate, m_coinCountHud.Get(), &CoinCountHud::HandleNewCoinCount);
  if (m_berryFloat && m_berryCountHud)
    Listen(on, m_berryFloat->CoinFloatUpdate, m_berryCountHud.Get(), &CoinCountHud::HandleNewCoinCount);
  if (m_heartCounter) Listen(on, m_heartCounter->PlusClickEvent, this, &Self::OnHeartCounterPlusClicked);
  if (m_playButtonHud) Listen(on, m_playButtonHud->PlayGameplayRequested, this, &Self::HandlePlayButtonClick);
  if (m_streakEventHud) Listen(on, m_streakEventHud->ClickEvent, this, &Self::OnStreakEventHudClicked);
  if (m_missionGoalHud) Listen(on, m_missionGoalHud->ClickEvent, this, &Self::OnMissionGoalHudClicked);
  if (m_missionCompleteHud)
    Listen(on, m_missionCompleteHud->ClickEvent, this, &Self::OnMissionCompleteHudClicked);
}

void CollectionHudManager::OnStart() {
  if (!VuvavedSaveService::Record()) return;
  if (LeaderboardUserInfoData::PrefSetForSceneChange()) LeaderboardUserInfoData::ClearPrefForSceneChange();
  if (m_coinCountHud) m_coinCountHud->Init(WumpleInventory::CoinCount());
  if (m_berryCountHud) m_berryCountHud->Init(WumpleInventory::WumpleBerryCount());
  InitPlayButton();
  SetShown(m_missionGoalHud, false);
  HideMissionCompleteHud();
  InitLocationGoalHud();
  CheckChooseOneEvent();
  if (m_eventWallButton) m_eventWallButton->Init();
  InitializeInbox();
  InitializeSpecialSalesButton();
}

void CollectionHudManager::OnDisable() {
  Subscribe(false);
  // The button belongs to this scene, and the popup that has borrowed it outlives that.
  OfferFreeHeart(false);
}

// --- input ---

bool CollectionHudManager::IsScrollEnabled() const {
  return m_placematScrollView && m_placematScrollView->IsEnabled();
}

void CollectionHudManager::ModifyScrollInput(bool isEnabled) {
  if (m_placematScrollView) m_placematScrollView->SetEnabled(isEnabled);
}

void CollectionHudManager::SetInteractable(bool isInteractable) {
  m_isInteractable = isInteractable;
  if (m_graphicRaycaster) m_graphicRaycaster->SetTakesTouches(isInteractable);
}

void CollectionHudManager::OnUpdate() {
  if (engine::Input::WasReleased(engine::Key::Escape)) OnBackButton();
}

void CollectionHudManager::OnBackButton() {
  if (shooter::LoadingScreen::IsLoading() || IAM::InAppMessageStatus() == IAMState::DISPLAYED) return;
  if (!backKey_.IsRunning()) backKey_ = StartRoutine(ProcessBackButton());
}

engine::Routine CollectionHudManager::ProcessBackButton() {
  // A popup that has heard the same key is closing by then.
  co_await engine::EndOfFrame();
  co_await engine::EndOfFrame();
  if (!m_panesController || m_panesController->IsInShopFTUE || !ArePopupsAtRest()) co_return;
  if (UIView::IsAnyWindowInSight()) co_return;
  if (m_panesController->IsPaneOpen())
    m_panesController->ClosePane();
  else if (m_settingsMenu)
    m_settingsMenu->AskToLeave();
}

// --- the counters ---

void CollectionHudManager::HandleCoinUpdate(int delta, int total, bool showFloaters,
                                            engine::Vec3 worldPosition) {
  ShowBalance(m_coinCountHud.Get(), m_coinFloat.Get(), delta, total, showFloaters, worldPosition);
}

void CollectionHudManager::HandleBerryUpdate(int delta, int total, bool showFloaters,
                                             engine::Vec3 worldPosition) {
  ShowBalance(m_berryCountHud.Get(), m_berryFloat.Get(), delta, total, showFloaters, worldPosition);
}

void CollectionHudManager::ShowBerriesAtOnce() {
  if (m_berryCountHud) m_berryCountHud->HandleNewCoinCount(WumpleInventory::WumpleBerryCount(), false);
}

void CollectionHudManager::ShowBalance(CoinCountHud* counter, CoinFloatHud* floater, int delta, int total,
                                       bool showFloaters, engine::Vec3 worldPosition) {
  if (!counter) return;
  if (delta > 0 && showFloaters && floater && m_floaterParent)
    return floater->StartFloat(delta, total, *m_floaterParent, worldPosition, counter->GetIcon());
  if (floater) floater->Overtake();
  counter->HandleNewCoinCount(total);
}

void CollectionHudManager::PlayCoinCollectAnim() {
  if (m_coinCountHud) m_coinCountHud->PlayCoinCollectAnim();
}

// --- the goals ---

void CollectionHudManager::InitLocationGoalHud() {
  if (m_locationGoalHud) m_locationGoalHud->SetElement(false);
}

void CollectionHudManager::UpdateMissionGoalHud() {
  const std::optional<int> levelIndex = MissionService::GetNextMissionLevelIndex();
  SetShown(m_missionGoalHud, levelIndex.has_value());
  if (levelIndex && m_missionGoalHud)
    m_missionGoalHud->SetUI(*levelIndex + 1, MissionService::Instance()->GetMissionRewardIcon());
}

void CollectionHudManager::OnMissionGoalHudClicked() {
  const std::optional<int> levelIndex = MissionService::GetNextMissionLevelIndex();
  auto* popup = GetPopup<MissionGoalPopup>("MissionGoalPopup");
  if (!levelIndex || !popup) return;
  popup->SetGoalLevel(*levelIndex + 1);
  popup->SetRewardIcon(MissionService::Instance()->GetMissionRewardIcon());
  const std::string reward = MissionService::GetNpcRewardForMission(*levelIndex);
  popup->SetRewardToolTipEnabled(!m_wumpleDatabase->HasWumpleData(reward));
  ShowMissionGoalPopup(true);
}

void CollectionHudManager::ShowMissionGoalPopup(bool on) {
  auto* popup = GetPopup<MissionGoalPopup>("MissionGoalPopup");
  Listen(on, popup->ConfirmEvent, this, &Self::OnMissionGoalPopupConfirmClicked);
  Listen(on, popup->CancelEvent, this, &Self::CloseMissionGoalPopup);
  SetPopupOpen(on, popup);
}

void CollectionHudManager::OnMissionGoalPopupConfirmClicked() {
  CloseMissionGoalPopup();
  HandleGameplayRequested(false);
}

void CollectionHudManager::ShowMissionCompleteHud(std::function<void()> callback) {
  onMissionComplete_ = std::move(callback);
  SetShown(m_missionCompleteHud, true);
}

void CollectionHudManager::HideMissionCompleteHud() {
  SetShown(m_missionCompleteHud, false);
}

void CollectionHudManager::OnMissionCompleteHudClicked() {
  // A copy, for it may put another in its place.
  if (const auto callback = onMissionComplete_) callback();
}

}  // namespace game
