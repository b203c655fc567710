/*
 * Fills and runs the popup shown after a won level. Init takes the result, writes the texts and
 * decides between the collect button, which leads to the village, and the regular buttons; it has
 * to run before the popup is enabled, because OnEnable hands the high score flag to the animator.
 * The animation then calls the sound methods by name, and the end of the intro brings the banner,
 * the challenge and the music. Clicks are logged and passed on as events, and OfferVideo can add
 * or remove the ad button at any time.
 */
#include "level/popups/MissionTallyPopup.h"

#include <algorithm>

#include "BubbleShooterFramework/data/GameMode.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Format.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "foundation/texts/Localization.h"
#include "services/analytics/Analytics.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "services/gate/EssentialCDNFilesPopupFlowController.h"
#include "social/challenges/WinLevelAreaChallengeController.h"
#include "ui/audio/AudioManager.h"
#include "ui/meters/CountUpText.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

namespace {

constexpr float kSecondsBeforeMusic = 2;
constexpr float kScaleBesideVideo = 0.9f, kScaleAlone = 1.2f;  // Of "Collect".

std::string GoalOf(const MissionTallyPopup::Win& win) {
  // Tested before the mode, so level 1 of the main map gets the beginner's text even if its mode
  // is PopBubbles.
  if (win.isOnMainMap && win.levelNumber == 1) return "Popup_Win_Goal_FTUE";
  if (win.mode == GameMode::PopBubbles) return "Popup_Win_Goal_Bubble";
  // What is left counts as a boss level, so a new game mode would get the boss text until it has a
  // case here.
  return win.mode == GameMode::RescueWumple ? "Popup_Win_Goal_Pomble" : "BOSS_BEATEN_DESCRIPTION";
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
  f("m_winConditionText", m_winConditionText);
  f("m_totalBonusText", m_totalBonusText);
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
  // These strings are what the animation calls, so a renamed method keeps working just as long as
  // its string stays the same.
  m("OnPostIntro", &MissionTallyPopup::OnPostIntro);
  m("OnContinueButtonShow", &MissionTallyPopup::OnContinueButtonShow);
  m("OnCounterHighlight", &MissionTallyPopup::OnCounterHighlight);
  m("OnRedBubblesAppear", &MissionTallyPopup::OnRedBubblesAppear);
  m("DispatchCloseEvent", &MissionTallyPopup::DispatchCloseEvent);
}

void MissionTallyPopup::OnCreate() {
  ClosePopup::OnCreate();
  m_collectButton->Clicked.Add(this, &MissionTallyPopup::HandleCollectClicked);
  m_playButton->Clicked.Add(this, &MissionTallyPopup::HandlePlayClicked);
  m_watchAdButton->Clicked.Add(this, &MissionTallyPopup::HandleWatchAdClicked);
}

// --- filling ---

void MissionTallyPopup::Init(const Win& win) {
  // Kept because it is needed after Init: by OnEnable, by SkipIntro and at the end of the intro.
  m_isHighScore = win.isHighScore;
  SetShown(m_hardElement, win.isHard);
  SetLabel(m_subHeaderText, win.isOnMainMap
                                ? Localization::GetText("Level") + " " + std::to_string(win.levelNumber)
                                : Localization::GetText("Mission_LevelEnd_Header"));
  SetLabel(m_winConditionText, Localization::GetText(GoalOf(win)));
  m_totalBonusText->SetTargetValue(win.berries);
  SetLabel(highScoreText, engine::Format(Localization::GetText("Tally_HighScore"),
                                         Localization::ConvertInt(win.totalScore)));
  ShowButtons(LeadsToVillage(win), win.streakLevel);
}

bool MissionTallyPopup::LeadsToVillage(const Win& win) const {
  // Requested on each win, before the decision, so that missing files can already be on their way
  // while the player is still here.
  EssentialCDNFilesManager::RequestDownloadOutdatedFilesIfAny();
  const bool isContentMissing = EssentialCDNFilesPopupFlowController::AreDecorationAssetBundlesRequired() &&
                                !EssentialCDNFilesManager::AreAllFilesDownloaded();
  // These cases come before the configured variant: with decoration files missing, or after a
  // mission or any level off the main map, the village is the way on.
  if (isContentMissing || win.isMissionLevel || !win.isOnMainMap) return true;
  const std::string variant = GameConstants::GetString(GameConstantsKeys::LevelEndAction);
  // CONTROL and A lead to the village after each level, B just after the listed ones. If the list
  // holds 10, variant B leads there after level 10 and offers the regular buttons after 11. Any
  // other value offers the regular buttons.
  return variant == "CONTROL" || variant == "A" ||
         (variant == "B" && std::ranges::count(levelsToGoMap, win.levelNumber) > 0);
}

void MissionTallyPopup::ShowButtons(bool collectOnly, int streakLevel) {
  SetShown(m_collectButtonParent, collectOnly);
  SetShown(m_regularButtonsParent, !collectOnly);
  // A streak of 0 has no crown. The icon may also be null, and then both images stay hidden.
  const auto crown = streakLevel >= 1 ? m_iconDatabase->GetIconForStreak(streakLevel) : nullptr;
  SetShown(m_collectButtonStreakImage, crown && collectOnly);
  SetShown(m_playButtonStreakImage, crown && !collectOnly);
  (collectOnly ? m_collectButtonStreakImage : m_playButtonStreakImage)->SetSprite(crown);
}

// --- showing ---

void MissionTallyPopup::OnEnable() {
  ClosePopup::OnEnable();
  // Set on each enabling, so the intro that follows matches the latest result and not an earlier
  // one.
  animator->SetBool("HighScore", m_isHighScore);
  m_winLevelAreaChallengeController->Init(true);
}

void MissionTallyPopup::OnDisable() {
  // Hidden here so that the banner doesn't show from the start when the popup is used again;
  // OnIntroEnd decides anew.
  SetShown(m_highScoreBannerAnimator, false);
  ClosePopup::OnDisable();
}

void MissionTallyPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  AudioManager::Instance().PlaySoundEffect(openSFX);
}

void MissionTallyPopup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  SetShown(m_highScoreBannerAnimator, m_isHighScore);
  m_winLevelAreaChallengeController->Animate();
  StartRoutine(PlayAfterWinLoop());
}

void MissionTallyPopup::OnUpdate() {
  ClosePopup::OnUpdate();
  // Listens for presses and touches during the intro alone. Afterwards a tap belongs to the
  // buttons.
  if (IsTransitioningIn() && (engine::Input::WasPressed() || !engine::Input::Touches().empty())) SkipIntro();
}

// Leaving the intro's state is what ends the intro.
void MissionTallyPopup::SkipIntro() {
  animator->Play("PopIdle");
  // Applies the new state at once instead of on the animator's next update.
  animator->UpdateNow();
  if (m_isHighScore) m_highScoreBannerAnimator->Play("Idle");
}

engine::Routine MissionTallyPopup::PlayAfterWinLoop() {
  // Leaves the opening sounds two seconds to themselves. The routine belongs to the popup and is
  // started at the end of the intro, whether it was skipped or played out.
  co_await engine::Seconds(kSecondsBeforeMusic);
  AudioManager::Instance().PlayBackgroundMusic(afterWinLoopSFX);
}

void MissionTallyPopup::OnPostIntro() {
  AudioManager::Instance().PlaySoundEffect(postIntroSFX);
}

void MissionTallyPopup::OnContinueButtonShow() {
  AudioManager::Instance().PlaySoundEffect(continueButtonShowSFX);
}

void MissionTallyPopup::OnCounterHighlight() {
  AudioManager::Instance().PlaySoundEffect(counterHighlightSFX);
}

void MissionTallyPopup::OnRedBubblesAppear() {
  AudioManager::Instance().PlaySoundEffect(redbubblesSFX);
}

// --- buttons ---

void MissionTallyPopup::HandleCollectClicked() {
  Analytics::Basic_Event("CollectionWinLevel");
  // Reports the wish to go to the village; the popup doesn't close itself here.
  GoToCollectionEvent();
}

void MissionTallyPopup::HandlePlayClicked() {
  Analytics::Basic_Event("PlayWinLevel");
  PlayButtonClickedEvent();
}

void MissionTallyPopup::HandleWatchAdClicked() {
  // Disabled before the event, so a second tap can't ask for another video. OfferVideo(true)
  // enables it again.
  m_watchAdButton->SetInteractable(false);
  WatchAdClickedEvent();
}

void MissionTallyPopup::OnCloseClicked() {
  Analytics::Basic_Event("BackToMapWinLevel");
  ClosePopup::OnCloseClicked();
}

void MissionTallyPopup::OfferVideo(bool isThereOne) {
  // The collect button shrinks to 0.9 to make room for the ad button and grows to 1.2 when it
  // stands alone.
  m_collectButtonParent->transform.SetLocalScale(isThereOne ? kScaleBesideVideo : kScaleAlone);
  m_watchAdButton->SetInteractable(isThereOne);
  // Scale and interactability are set even when the visibility stays the same, which is how a
  // button disabled by a click comes back. The layout is settled again just when the button
  // appears or goes.
  if (m_watchAdButton->Object().IsActiveSelf() == isThereOne) return;
  SetShown(m_watchAdButton, isThereOne);
  LetSettle();
}

}  // namespace game
