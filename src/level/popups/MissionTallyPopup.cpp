#include "level/popups/MissionTallyPopup.h"

#include <algorithm>

#include "content/gate/EssentialCDNFilesManager.h"
#include "content/gate/EssentialCDNFilesPopupFlowController.h"
#include "content/placeables/CollectionLocationDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Format.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/dailygift/DailyGift.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "social/challenges/WinLevelAreaChallengeController.h"
#include "ui/audio/AudioManager.h"
#include "ui/meters/CountUpText.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

namespace {

constexpr float kHardBelowWinRate = 21;
constexpr float kSecondsBeforeMusic = 2;

// So the village has a prize to give or a miss to tell, after which the next event begins. In a challenge the
// prize depends on the final rank, which only the network knows.
bool IsAnEventOver() {
  MinimapEventManager* maps = MinimapEventManager::Instance();
  const bool isRankDue = AreaChallengeManager::ShouldRewardPlayerIfChallengeComplete() ||
                         ChallengeManager::ShouldRewardPlayerIfChallengeComplete();
  return (maps && maps->ShouldRewardUserForTheCurrentEvent()) ||
         SeasonalEventManager::HasCompletedSeasonalEvent() || SeasonalEventManager::HasMissedGoal() ||
         (isRankDue && engine::Device::Instance().isOnline());
}

void PlayIfSet(const std::shared_ptr<engine::AudioClip>& clip) {
  if (clip) AudioManager::Instance().PlaySoundEffect(clip);
}

}  // namespace

ENGINE_COMPONENT(MissionTallyPopup);

void MissionTallyPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_collectButton", m_collectButton);
  f("m_playButton", m_playButton);
  f("m_watchAdButton", m_watchAdButton);
  f("m_regularButtonsParent", m_regularButtonsParent);
  f("m_collectButtonParent", m_collectButtonParent);
  f("m_hardElement", m_hardElement);
  f("m_playButtonStreakImage", m_playButtonStreakImage);
  f("m_collectButtonStreakImage", m_collectButtonStreakImage);
  f("m_subHeaderText", m_subHeaderText);
  f("m_subHeaderHardText", m_subHeaderHardText);
  f("m_winConditionText", m_winConditionText);
  f("m_totalBonusText", m_totalBonusText);
  f("m_buttonScaleDefault", m_buttonScaleDefault);
  f("m_buttonScaleNoAds", m_buttonScaleNoAds);
  f("m_winLevelAreaChallengeController", m_winLevelAreaChallengeController);
  f("m_highScoreBannerAnimator", m_highScoreBannerAnimator);
  f("highScoreText", highScoreText);
  f("m_iconDatabase", m_iconDatabase);
  f("openSFX", openSFX);
  f("afterWinLoopSFX", afterWinLoopSFX);
  f("postIntroSFX", postIntroSFX);
  f("continueButtonShowSFX", continueButtonShowSFX);
  f("counterHighlightSFX", counterHighlightSFX);
  f("redbubblesSFX", redbubblesSFX);
  f("levelsToGoMap", levelsToGoMap);
}

void MissionTallyPopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("OnPostIntro", &MissionTallyPopup::OnPostIntro);
  m("OnContinueButtonShow", &MissionTallyPopup::OnContinueButtonShow);
  m("OnCounterHighlight", &MissionTallyPopup::OnCounterHighlight);
  m("OnRedBubblesAppear", &MissionTallyPopup::OnRedBubblesAppear);
  m("DispatchCloseEvent", &MissionTallyPopup::DispatchCloseEvent);
}

// --- filling ---

void MissionTallyPopup::Init(int levelNumber, bool isMissionLevel, int streakLevel, int levelBerryBonus,
                             int shotsRemainingBerryBonus, int totalScore, bool isHighScore,
                             bool isMinimapLevel, bool isBrunkoLevel, float targetWinRate, bool adActive,
                             const std::string& gameMode) {
  SetShown(m_hardElement, targetWinRate < kHardBelowWinRate);
  const std::string header = levelNumber == 0 || isMinimapLevel || isBrunkoLevel
                                 ? Localization::GetText("Mission_LevelEnd_Header")
                                 : Localization::GetText("Level") + " " + std::to_string(levelNumber);
  SetLabel(m_subHeaderText, header);
  SetLabel(m_subHeaderHardText, header);
  OfferVideo(adActive);
  m_totalBonusText->SetTargetValue(levelBerryBonus + shotsRemainingBerryBonus);
  m_isHighScore = isHighScore;
  SetLabel(highScoreText,
           engine::Format(Localization::GetText("Tally_HighScore"), Localization::ConvertInt(totalScore)));
  ShowGoal(levelNumber == 1 && !isMinimapLevel, gameMode);

  EssentialCDNFilesManager::RequestDownloadOutdatedFilesIfAny();
  const bool isContentMissing = EssentialCDNFilesPopupFlowController::AreDecorationAssetBundlesRequired() &&
                                !EssentialCDNFilesManager::AreAllFilesDownloaded();
  ShowButtons(isMissionLevel || isMinimapLevel || isBrunkoLevel || isContentMissing ||
                  VariantOnlyCollects(levelNumber),
              streakLevel);
}

void MissionTallyPopup::ShowGoal(bool isFirstWin, const std::string& gameMode) {
  GameMode mode{};
  if (!engine::ParseEnum(gameMode, mode)) return;
  SetLabel(m_winConditionText,
           Localization::GetText(isFirstWin                       ? "Popup_Win_Goal_FTUE"
                                 : mode == GameMode::PopBubbles   ? "Popup_Win_Goal_Bubble"
                                 : mode == GameMode::RescueWumple ? "Popup_Win_Goal_Pomble"
                                                                  : "BOSS_BEATEN_DESCRIPTION"));
}

bool MissionTallyPopup::VariantOnlyCollects(int levelNumber) const {
  const std::string variant = GameConstants::ConstantsLoaded()
                                  ? GameConstants::GetString(GameConstantsKeys::LevelEndAction)
                                  : "CONTROL";
  if (variant == "B") return HasVillageNews(levelNumber);
  return variant == "CONTROL" || variant == "A";
}

bool MissionTallyPopup::HasVillageNews(int levelNumber) const {
  return std::ranges::count(levelsToGoMap, levelNumber) > 0 || IsDailyGiftDue() || IsAnEventOver() ||
         CollectionLocationDatabase::Instance().FindUnseenLocation(*VuvavedSaveService::Record());
}

void MissionTallyPopup::ShowButtons(bool collectOnly, int streakLevel) {
  SetShown(m_collectButtonParent, collectOnly);
  SetShown(m_regularButtonsParent, !collectOnly);
  const auto crown = streakLevel >= 1 ? m_iconDatabase->GetIconForStreak(streakLevel) : nullptr;
  SetShown(m_collectButtonStreakImage, crown && collectOnly);
  SetShown(m_playButtonStreakImage, crown && !collectOnly);
  (collectOnly ? m_collectButtonStreakImage : m_playButtonStreakImage)->SetSprite(crown);
}

// --- showing ---

void MissionTallyPopup::OnEnable() {
  ClosePopup::OnEnable();
  if (m_collectButton) m_collectButton->Clicked.Add(this, &MissionTallyPopup::HandleCollectClicked);
  if (m_playButton) m_playButton->Clicked.Add(this, &MissionTallyPopup::HandlePlayClicked);
  if (m_watchAdButton) m_watchAdButton->Clicked.Add(this, &MissionTallyPopup::HandleWatchAdClicked);
  animator->SetBool("HighScore", m_isHighScore);
  if (m_winLevelAreaChallengeController) m_winLevelAreaChallengeController->Init(true);
  if (Advertising* ads = Advertising::Instance())
    ads->onRewardedAdFinished.Add(this, &MissionTallyPopup::HandleRewardedAdFinished);
}

void MissionTallyPopup::OnDisable() {
  if (m_collectButton) m_collectButton->Clicked.Remove(this, &MissionTallyPopup::HandleCollectClicked);
  if (m_playButton) m_playButton->Clicked.Remove(this, &MissionTallyPopup::HandlePlayClicked);
  if (m_watchAdButton) m_watchAdButton->Clicked.Remove(this, &MissionTallyPopup::HandleWatchAdClicked);
  if (Advertising* ads = Advertising::Instance())
    ads->onRewardedAdFinished.Remove(this, &MissionTallyPopup::HandleRewardedAdFinished);
  SetShown(m_highScoreBannerAnimator, false);
  ClosePopup::OnDisable();
}

void MissionTallyPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  musicLoopEnable = false;
  PlayIfSet(openSFX);
}

void MissionTallyPopup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  SetShown(m_highScoreBannerAnimator, m_isHighScore);
  if (m_winLevelAreaChallengeController) m_winLevelAreaChallengeController->Animate();
}

void MissionTallyPopup::OnUpdate() {
  ClosePopup::OnUpdate();
  if (IsTransitioningIn()) {
    if (engine::Input::WasPressed() || !engine::Input::Touches().empty()) SkipIntro();
  } else if (IsReady() && !std::exchange(musicLoopEnable, true)) {
    StartRoutine(PlayAfterWinLoop());
  }
}

// Leaving the intro's state is what ends the intro.
void MissionTallyPopup::SkipIntro() {
  animator->Play("PopIdle");
  animator->UpdateNow();
  if (m_isHighScore && m_highScoreBannerAnimator) m_highScoreBannerAnimator->Play("Idle");
}

engine::Routine MissionTallyPopup::PlayAfterWinLoop() {
  co_await engine::Seconds(kSecondsBeforeMusic);
  if (afterWinLoopSFX) AudioManager::Instance().PlayBackgroundMusic(afterWinLoopSFX);
}

void MissionTallyPopup::OnLateUpdate() {
  ClosePopup::OnLateUpdate();
  const bool offersVideo = m_watchAdButton && m_watchAdButton->Object().IsActiveSelf();
  m_collectButtonParent->transform.SetLocalScale(offersVideo ? m_buttonScaleDefault : m_buttonScaleNoAds);
}

void MissionTallyPopup::OnPostIntro() {
  PlayIfSet(postIntroSFX);
}

void MissionTallyPopup::OnContinueButtonShow() {
  PlayIfSet(continueButtonShowSFX);
}

void MissionTallyPopup::OnCounterHighlight() {
  PlayIfSet(counterHighlightSFX);
}

void MissionTallyPopup::OnRedBubblesAppear() {
  PlayIfSet(redbubblesSFX);
}

// --- buttons ---

void MissionTallyPopup::HandleCollectClicked() {
  Analytics::Basic_Event("CollectionWinLevel");
  GoToCollectionEvent();
}

void MissionTallyPopup::HandlePlayClicked() {
  Analytics::Basic_Event("PlayWinLevel");
  PlayButtonClickedEvent();
}

void MissionTallyPopup::HandleWatchAdClicked() {
  m_watchAdButton->SetInteractable(false);
  WatchAdClickedEvent();
}

void MissionTallyPopup::OnCloseClicked() {
  Analytics::Basic_Event("BackToMapWinLevel");
  ClosePopup::OnCloseClicked();
}

void MissionTallyPopup::HandleRewardedAdFinished(bool /*didWatch*/) {
  OfferVideo(false);
}

void MissionTallyPopup::OfferVideo(bool isThereOne) {
  if (!m_watchAdButton) return;
  m_watchAdButton->SetInteractable(isThereOne);
  if (m_watchAdButton->Object().IsActiveSelf() == isThereOne) return;
  SetShown(m_watchAdButton, isThereOne);
  if (IsOn()) LetSettle();
}

}  // namespace game
