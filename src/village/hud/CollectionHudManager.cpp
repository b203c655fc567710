/*
 * Joins the parts of the village's HUD and decides what input may do. OnCreate finds the parts on
 * the same object, and requests from elsewhere are handed on to them. CanPlay and IsPlayerFree
 * answer whether a level may start and whether the village is at rest. The back key runs from
 * OnUpdate through OnBackButton to the routine ProcessBackButton, which closes what FindWayBack
 * names. IsPlayerFree asks the same FindWayBack, so whatever the key could close also counts as
 * something open.
 */
#include "village/hud/CollectionHudManager.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "account/cloud/RecordSync.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ScrollView.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/gifts/RewardedAdFreeCoins.h"
#include "progression/missions/MissionService.h"
#include "services/ads/Advertising.h"
#include "services/messages/IAM.h"
#include "services/settings/SettingsMenu.h"
#include "services/settings/VuvavedSettingsPopup.h"
#include "social/teampane/CreateProfilePresenter.h"
#include "store/purchases/PurchaseService.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/PopupWaits.h"
#include "ui/screens/UIView.h"
#include "village/events/AreaChallengeModeHUD.h"
#include "village/events/ChallengeModeHUD.h"
#include "village/events/EventWallButton.h"
#include "village/events/SeasonalEventHUD.h"
#include "village/events/StreakEventHUD.h"
#include "village/events/TeamBattleModeHUD.h"
#include "village/events/VuvavedMinimapEventHUD.h"
#include "village/hud/CoinShopFtueManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/OutdatedVillage.h"
#include "village/hud/PlayButtonHud.h"
#include "village/hud/SideColumn.h"
#include "village/hud/parts/CollectionHudCounters.h"
#include "village/hud/parts/CollectionHudEvents.h"
#include "village/hud/parts/CollectionHudFriends.h"
#include "village/hud/parts/CollectionHudGoals.h"
#include "village/hud/parts/CollectionHudLives.h"
#include "village/hud/parts/CollectionHudMailbox.h"
#include "village/hud/parts/CollectionHudPlay.h"
#include "village/hud/parts/CollectionHudStore.h"
#include "village/hud/parts/CollectionHudStreak.h"
#include "village/locations/LocationGoalHud.h"
#include "village/placemat/PlaceNpcToPlacematSequence.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(CollectionHudManager);

namespace {

// It is taught at the return from level 3, or never.
bool IsFirstWishToCome() {
  // The index counts from 0, so 2 is level 3. Once the player has completed a further level the
  // condition can't hold again, which keeps this from blocking play later on. Without a record it
  // is false.
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record && record->highestLevelCompletedIndex == 2 && !record->wumpleRequestFTUEShown &&
         !IsVillageWelcomeOver();
}

}  // namespace

// The nine parts are not listed, as OnCreate looks them up on the object itself.
void CollectionHudManager::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_heartService", m_heartService);
  f("m_playButtonHud", m_playButtonHud);
  f("m_seasonalEventHud", m_seasonalEventHud);
  f("m_challengeModeHud", m_challengeModeHud);
  f("m_areaChallengeModeHud", m_areaChallengeModeHud);
  f("m_TeamBattleModeHUD", m_TeamBattleModeHUD);
  f("m_minimapHud", m_minimapHud);
  f("m_streakEventHud", m_streakEventHud);
  f("m_eventWallButton", m_eventWallButton);
  f("m_iconDatabase", m_iconDatabase);
  f("m_wumpleDatabase", m_wumpleDatabase);
  f("m_placematViewModel", m_placematViewModel);
  f("m_placeNpcToPlacematSequence", m_placeNpcToPlacematSequence);
  f("m_placematScrollView", m_placematScrollView);
  f("m_panesController", m_panesController);
  f("m_graphicRaycaster", m_graphicRaycaster);
  f("m_settingsMenu", m_settingsMenu);
  f("settingsButtonFTUE", settingsButtonFTUE);
  f("ftueSettingsScrim", ftueSettingsScrim);
}

void CollectionHudManager::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OpenSettingsPopup", &CollectionHudManager::OpenSettingsPopup);
}

void CollectionHudManager::OnCreate() {
  SetInstance(this);
  // Brings the flag and the raycaster into agreement, whatever the scene had set.
  SetInteractable(true);
  // The type of the reference passed in decides which component is looked for, so a new part needs
  // only its member and one more line below.
  const auto find = [this]<class Part>(engine::Ref<Part>& part) { part = Object().Get<Part>(); };
  find(play);
  find(counters);
  find(goals);
  find(lives);
  find(store);
  find(events);
  find(streak);
  find(mailbox);
  find(friends);
  // Levels changed by the record's sync and a payment that arrives late both alter what the
  // village should show, so either one has it opened from the start.
  const auto openAnew = [this] { StartRoutine(OpenVillageAnew()); };
  RecordSync::LevelsChanged.Add(this, openAnew);
  PurchaseService::LatePaymentEvent.Add(this, openAnew);
}

void CollectionHudManager::OnEnable() {
  // A finished video turns scrolling on again, and with it one of the conditions of CanPlay.
  // OnDisable removes exactly this pair of owner and method.
  RewardedAdFreeCoins::RewardedVideoFinished.Add(
      this, &CollectionHudManager::RewardedAdFreeCoinsOnRewardedVideoFinished);
}

void CollectionHudManager::OnDisable() {
  RewardedAdFreeCoins::RewardedVideoFinished.Remove(
      this, &CollectionHudManager::RewardedAdFreeCoinsOnRewardedVideoFinished);
}

// --- input ---

bool CollectionHudManager::IsScrollEnabled() const {
  // Without a scroll view this is false, and so is CanPlay, while ModifyScrollInput does nothing.
  return m_placematScrollView && m_placematScrollView->IsEnabled();
}

// Not before a mission's reward, which the next level would forget.
bool CollectionHudManager::CanPlay() const {
  return IsScrollEnabled() && !shooter::InputLocker::IsLocked(shooter::InputLocker::PLAY_LEVEL) &&
         !MissionService::IsRewardDue() && !IsFirstWishToCome();
}

void CollectionHudManager::ModifyScrollInput(bool isEnabled) {
  if (m_placematScrollView) m_placematScrollView->SetEnabled(isEnabled);
}

bool CollectionHudManager::IsPlayerFree() const {
  // Things that pass by themselves are tested first; FindWayBack, which searches the scene, comes
  // last.
  if (shooter::LoadingScreen::IsLoading() || engine::Input::IsAllTaken() || Advertising::IsVideoPlaying())
    return false;
  const CollectionPanesController* panes = m_panesController.Get();
  if (panes && (panes->IsPaneTransitioning() || panes->IsNpcBeingPlaced() || panes->isPlacingDecoration))
    return false;
  const LocationGoalHud* goal = goals ? goals->m_locationGoalHud.Get() : nullptr;
  // An empty function from FindWayBack means that only the village is left. Its function that does
  // nothing counts as something open.
  return !(goal && goal->IsCelebrating()) && !FindWayBack();
}

void CollectionHudManager::SetInteractable(bool isInteractable) {
  // The flag is kept even when there is no raycaster to switch, so IsInteractable still tells what
  // was asked for.
  m_isInteractable = isInteractable;
  if (m_graphicRaycaster) m_graphicRaycaster->SetTakesTouches(isInteractable);
}

void CollectionHudManager::OnUpdate() {
  if (engine::Input::WasReleased(engine::Key::Escape)) OnBackButton();
}

void CollectionHudManager::OnBackButton() {
  if (shooter::LoadingScreen::IsLoading() || IAM::InAppMessageStatus() == IAMState::DISPLAYED) return;
  if (NewPopupService::Instance()->IsLoadingIndicatorVisible()) return;
  // One press at a time: a second one during the two frames of waiting is dropped, so it can't
  // close another thing.
  if (!backKey_.IsRunning()) backKey_ = StartRoutine(ProcessBackButton());
}

engine::Routine CollectionHudManager::ProcessBackButton() {
  // A popup that has heard the same key is closing by then.
  co_await engine::EndOfFrame();
  co_await engine::EndOfFrame();
  // Asked after the wait, since the state may have changed by then. During the shop's lesson the
  // key does nothing at all.
  if (!m_panesController || m_panesController->IsInShopFTUE) co_return;
  // The function must be tested, not merely called: a popup or window yields one that does
  // nothing, which uses up the key and keeps the question about leaving from appearing over it.
  if (const auto close = FindWayBack())
    close();
  else if (m_settingsMenu && shooter::InputLocker::AllowedInputs() != shooter::InputLocker::NONE)
    m_settingsMenu->AskToLeave();
}

// Goes from the foremost thing to the rearmost and returns at the first that is open, so one press
// closes one thing. The order of the tests is therefore the order of closing.
std::function<void()> CollectionHudManager::FindWayBack() const {
  // These hear the key themselves.
  if (!ArePopupsAtRest() || UIView::IsAnyWindowInSight()) return [] {};
  if (auto* lesson = engine::FindFirst<CoinShopFtueManager>()) return [lesson] { lesson->FinishFTUE(true); };
  // A sheet is looked for before the panes, and the first open one found is the one to close.
  for (SideColumn* column : engine::FindAll<SideColumn>())
    if (column->IsSheetOpen()) return [column] { column->CloseSheet(); };
  // Empty only here, when neither popup, lesson, sheet nor pane is open; ProcessBackButton then
  // turns to the settings menu.
  if (!m_panesController || !m_panesController->IsPaneOpen()) return {};
  // Asked only with a pane open, and ahead of it: the picker is cancelled first, and the pane
  // takes another press.
  for (CreateProfilePresenter* picker : engine::FindAll<CreateProfilePresenter>())
    if (picker->IsOpen()) return [picker] { picker->OnCancel(); };
  return [panes = m_panesController] { panes->ClosePane(); };
}

// --- for messages and links ---

void CollectionHudManager::HandleGameplayRequested() {
  // These calls use the part without testing it, so they need OnCreate to have run and the part to
  // be on this object.
  play->HandleGameplayRequested();
}
void CollectionHudManager::HandleBrunkosChallengeGameplayRequested() {
  play->HandleBrunkosChallengeGameplayRequested();
}
void CollectionHudManager::OpenNormalShopPopup() {
  store->OpenNormalShopPopup();
}
void CollectionHudManager::OpenCoinWumpleberryConversionPopup() {
  store->OpenCoinWumpleberryConversionPopup();
}
// The answer is the store's own, passed on unchanged.
bool CollectionHudManager::DeeplinkCoinShop() {
  return store->DeeplinkCoinShop();
}
void CollectionHudManager::OpenPurchaseBoosterPopup(BoosterType boosterType, int quantity, int cost) {
  store->OpenPurchaseBoosterPopup(boosterType, quantity, cost);
}
void CollectionHudManager::OpenPurchaseSuccessPopup(BoosterType boosterType, int quantityRewarded) {
  store->OpenPurchaseSuccessPopup(boosterType, quantityRewarded);
}
void CollectionHudManager::OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount) {
  store->OpenBoosterGrantedPopup(rewardType, rewardAmount);
}
void CollectionHudManager::OpenPurchaseFailedPopup() {
  store->OpenPurchaseFailedPopup();
}
void CollectionHudManager::OpenMailboxPopup() {
  mailbox->OpenMailboxPopup();
}

// --- settings ---

void CollectionHudManager::OpenSettingsPopup() {
  // Without a settings menu in the scene the request is dropped silently, as it is for
  // OpenAboutPopup.
  if (m_settingsMenu) m_settingsMenu->OpenSettings();
}

void CollectionHudManager::OpenAboutPopup() {
  if (m_settingsMenu) m_settingsMenu->OpenAbout();
}

// Only looks the popup up by its key and doesn't open it.
VuvavedSettingsPopup* CollectionHudManager::GetSettingsPopup() const {
  return GetPopup<VuvavedSettingsPopup>("SettingsPopup");
}

}  // namespace game
