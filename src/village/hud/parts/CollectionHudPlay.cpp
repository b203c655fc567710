/*
 * Takes the player from a press of the play button into a level, through checks of which the first
 * to fail ends the attempt. The endless challenge has a shorter way of its own; both ways share
 * CheckHearts and meet in TryPlayLevel, which passes the gate, and PlayLevel, which saves and
 * starts. The button's level numbers count from 1, the indexes in LevelStart from 0.
 */
#include "village/hud/parts/CollectionHudPlay.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "engine/canvas/Button.h"
#include "events/calendar/RunningEvents.h"
#include "events/challenges/AreaChallengeManager.h"
#include "foundation/objects/Listen.h"
#include "level/play/InfinityModeLevelDatabase.h"
#include "level/play/WumpleGameInitializer.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
#include "services/analytics/Analytics.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "services/messages/IAM.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/ConfirmPopup.h"
#include "ui/popups/HudPopups.h"
#include "ui/widgets/OptionalParts.h"
#include "village/events/AreaChallengeModeHUD.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/PlayButtonHud.h"
#include "village/hud/parts/CollectionHudLives.h"

namespace game {

ENGINE_COMPONENT(CollectionHudPlay);

namespace {

using shooter::InputLocker;

void ShowNextLevelOn(PlayButtonHud& button) {
  // With index 9 completed, the next index is 10 and the button shows 11; PlayNextLevel later
  // takes the 1 off again.
  const int nextIndex = VuvavedSaveService::Record()->highestLevelCompletedIndex + 1;
  button.SetLevel(nextIndex + 1);
  // No villain holds Zinnet.
  button.morvathLevel =
      LevelMetaDatabase::IsMissionLevel(nextIndex) && nextIndex > MissionService::ZinnetUnlockLevelIndex;
  // Last, when the level and the flag that the art may depend on are both set.
  button.SetButtonArt();
}

}  // namespace

void CollectionHudPlay::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_allLevelsCompletedButton", m_allLevelsCompletedButton);
}

void CollectionHudPlay::Subscribe(bool on) {
  if (const auto& button = Hub().m_playButtonHud)
    Listen(on, button->PlayGameplayRequested, this, &Self::HandlePlayButtonClick);
}

void CollectionHudPlay::ShowNextLevel() {
  const engine::Ref<PlayButtonHud> button = Hub().m_playButtonHud;
  if (!button) return;
  ShowNextLevelOn(*button);
  const bool hasLevelsLeft = button->Level() <= MaxPlayableLevel::MaxLevelNumber();
  // Without the other button, the play button stays in view and is only switched on or off; with
  // it, the two change places. At a highest number of 100, a button at 101 has no level left.
  if (!m_allLevelsCompletedButton) return hasLevelsLeft ? button->EnableButton() : button->DisableButton();
  SetShown(button, hasLevelsLeft);
  SetShown(m_allLevelsCompletedButton, !hasLevelsLeft);
}

void CollectionHudPlay::OpenFTUEPlayButtonPopup() {
  m_ftuePlayPopup = GetPopup<ConfirmPopup>("PressPlayFTUE");
  if (!m_ftuePlayPopup) return;
  // The popup has a play button of its own, perhaps still inactive, and it must show the same
  // level as the hub's.
  if (auto* copy = m_ftuePlayPopup->Object().GetInChildren<PlayButtonHud>(engine::Inactive::Include))
    ShowNextLevelOn(*copy);
  // Confirming plays without the area challenge check, unlike a press of the hub's button.
  Listen(true, m_ftuePlayPopup->ConfirmEvent, this, &Self::HandleGameplayRequested);
  OpenPopup(m_ftuePlayPopup.Get(), Opening::CloseOthers);
}

void CollectionHudPlay::ForgetPlayTutorial() {
  if (m_ftuePlayPopup) Listen(false, m_ftuePlayPopup->ConfirmEvent, this, &Self::HandleGameplayRequested);
}

void CollectionHudPlay::OpenComingSoonPopup() {
  StartRoutine(ShowUntilClosed(GetPopup<ClosePopup>("ComingSoonPopup"), Opening::CloseOthers));
}

void CollectionHudPlay::PlayNextLevel(bool checkAreaChallenges) {
  if (!Hub().CanPlay() || !Hub().m_playButtonHud) return;
  const int level = Hub().m_playButtonHud->Level();
  if (level > MaxPlayableLevel::MaxLevelNumber()) return OpenComingSoonPopup();
  if (IAM::InAppMessageStatus() != IAMState::IDLE) return;
  // Only after the returns above, so an attempt that they stop leaves the popup's confirm button
  // bound for another try.
  ForgetPlayTutorial();
  if (!CheckHearts()) return;
  // The highest number is remote, and can promise more levels than this copy of the game has.
  if (!WumpleGameInitializer::GetRealLevelData(level)) return OpenComingSoonPopup();
  if (checkAreaChallenges && AreaChallengeManager::IsFirstTimeOnAreaChallenge()) {
    if (Hub().m_areaChallengeModeHud) Hub().m_areaChallengeModeHud->OpenAreaChallengeAdvise();
    // Marked even where there is no challenge HUD to give the advice, so that this doesn't hold up
    // the next press too.
    return AreaChallengeManager::SetFirstTimeChallengeShowed();
  }
  // Set before the gate is asked, so IsGameLaunching is already true while the level still waits
  // there.
  m_isGameLaunching = true;
  TryPlayLevel({.levelIndex = level - 1});
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::COLLECTION_GAME);
}

void CollectionHudPlay::HandleBrunkosChallengeGameplayRequested() {
  if (InputLocker::IsLocked(InputLocker::PLAY_LEVEL)) return;
  ForgetPlayTutorial();
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  if (!InfinityModeLevelDatabase::GetInfinityLevel(
          record.highestInfinityLevelCompleted, record.infinityLevelsPlayed, record.currentInfinityLevelInfo))
    return;
  // Stored and saved before the hearts are checked: if the attempt ends there, the next one hands
  // this same info to GetInfinityLevel.
  record.currentInfinityLevelInfo = *InfinityModeLevelDatabase::loadedInfinityLevelInfo;
  VuvavedSaveService::Instance()->Save(false);
  if (CheckHearts()) TryPlayLevel({.levelIndex = record.highestLevelCompletedIndex, .isEndless = true});
}

bool CollectionHudPlay::CheckHearts() {
  // Before the hearts are looked at, so the events are joined even when the press ends at the
  // popup for no hearts.
  JoinRunningEvents();
  if (Hub().m_heartService->HasHearts()) return true;
  Hub().lives->OpenNoHeartsPopup();
  Analytics::Basic_Event("collection_play_noHearts");
  return false;
}

void CollectionHudPlay::TryPlayLevel(const shooter::LevelStart& start) {
  if (!gate_.MustWait()) return PlayLevel(start);
  gate_.isDismissableBeforeFinishing = false;
  // The flow may call back after this method has returned, so the lambda holds a copy of start and
  // not the caller's reference.
  gate_.StartFlow([this, start] { PlayLevel(start); });
}

void CollectionHudPlay::PlayLevel(const shooter::LevelStart& start) {
  VuvavedSaveService::Instance()->Save(true);
  shooter::BaseGameInitializer::Start(start);
  Analytics::Basic_Event("collection_play");
}

}  // namespace game
