/*
 * Books a won level and then leads the player through the popups that follow it.
 * HandleWinEventStart works out the reward once and writes it to the player's record; Win resets
 * the attempt counters and starts a delayed routine, which opens the first popup.
 * OpenNextVictoryPopup picks one step at a time from flags that remember what was shown, and the
 * close handlers either call it again or leave the scene. The mission tally and the ad doubling
 * read reward_, so HandleWinEventStart has to run before them.
 */
#include <algorithm>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/UserLevelStats.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/QuestEventBus.h"
#include "engine/animation/Animator.h"
#include "engine/machine/Preferences.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/seasonal/SeasonalEventVictoryFlowPopup.h"
#include "events/streak/StreakEventPopupView.h"
#include "events/streak/StreakEventsManager.h"
#include "level/hud/GameplayHudSlide.h"
#include "level/play/VuvavedActualGame.h"
#include "level/play/WumpleGameInitializer.h"
#include "level/popups/BossBeatenPopup.h"
#include "level/popups/MissionTallyPopup.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/levels/MaxPlayableLevel.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "social/challenges/ChallengeLeaderboardPopups.h"
#include "social/players/PfUserDataClass.h"
#include "social/statistics/PfProgressions.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/IPopupService.h"
#include "village/panes/DecorationUnlockedPopup.h"

namespace game {

namespace {

using Stats = UserLevelStats;

// One constant serves the ready check for the tally, the check on the tap and the playing itself,
// so that all three ask about the same placement.
constexpr AdLocation kDoubling = AdLocation::POSTLEVELDOUBLEWUMPLEBERRY;

}  // namespace

// Reads the live counters and the bubbles left in the queue, so the result depends on when it is
// called.
LevelReward VuvavedActualGame::ComputeReward() const {
  return LevelReward::For(m_levelData->targetWinRate, *Stats::bubblesRemoved, *Stats::collectedItems,
                          vuvavedShooter->GetBubbleQueue()->BubbleCount());
}

void VuvavedActualGame::HandleEndLevelTracking(LevelOutcome outcome, bool retried) {
  // Computed afresh instead of read from reward_, so that tracking also works when no win has
  // filled reward_.
  const LevelReward reward = ComputeReward();
  *Stats::totalScore = reward.totalScore;
  *Stats::difficultyBonus = reward.scoreMultiplier;
  *Stats::wumpleberriesWon = reward.Berries();
  Stats::FinishTracking(outcome, retried);
}

// All is booked before the fireworks, so that nothing is lost with the game's end.
void VuvavedActualGame::HandleWinEventStart() {
  // A filled reward_ also marks the win as booked. Without this check a second call would add the
  // berries and the streak step again.
  if (reward_) return;
  EndAbsence();
  AudioManager::Instance().StopBackgroundMusic(winTransitionFade);
  AudioManager::Instance().PlaySoundEffect(m_sfxCelebration);
  reward_ = ComputeReward();
  HandleEndLevelTracking(LevelOutcome::WON, false);
  // From here on the index serves as a place in the level scores and, plus one, as a level number,
  // so a negative one is raised to 0, which is level 1.
  levelIndex = std::max(levelIndex, 0);
  // Needs reward_, whose total score goes into the level scores.
  BookProgress();

  VuvavedPlayerData& record = Record();
  WumpleInventory::AddBerries(reward_->Berries(), BerryEffector::LEVELWIN);
  record.wumpleberryReward = reward_->Berries();
  // A tie is no high score: a record of 500 and a score of 500 leave the flag false. The flag is
  // kept for the tally, because by then the record already holds the new score.
  m_gotHighScore = record.highScore < reward_->totalScore;
  if (m_gotHighScore) record.highScore = reward_->totalScore;
  // Comes last, so that one save takes in the progress, the berries and the high score.
  Save(true);
}

// Minimap levels report to their own event and return early, so they touch neither the main map's
// progress nor the streak. Infinity and main map levels keep separate progress, but both go on to
// the streak step.
void VuvavedActualGame::BookProgress() {
  if (isMinimapLevel) {
    if (auto* events = MinimapEventManager::Instance()) events->RecordLevelWin(levelIndex + 1);
    return;
  }
  VuvavedPlayerData& record = Record();
  if (isInfinityLevel) {
    record.currentInfinityLevelInfo.clear();
    ++record.highestInfinityLevelCompleted;
  } else {
    Analytics::SetUserLevel(levelIndex + 1);
    // Replaying an old level must not lower the highest one. With a highest index of 30, winning
    // index 4 leaves 30, while lastLevelCompleted becomes 5, since it holds a number counted from
    // 1 and not an index.
    record.highestLevelCompletedIndex = std::max(record.highestLevelCompletedIndex, levelIndex);
    record.lastLevelCompleted = levelIndex + 1;
    record.AddLevelScore(levelIndex, reward_->totalScore);
    if (PfUserDataClass::HasClan()) PfModule::Get<PfProgressions>().UpdateGroupLevelScore(1);
  }
  const auto streak = StreakEventsManager::GetActiveEvent();
  if (!streak) return;
  // Stops at the maximum; further wins keep the streak there and still send the event.
  record.currentStreakProgress = std::min(record.currentStreakProgress + 1, StreakEventData::MaxStreakCount);
  Analytics::Streak_Event(StreakEffector::LEVELWON, streak->m_id, streak->BoostersInOrder(),
                          record.currentStreakProgress);
}

void VuvavedActualGame::Win() {
  // The flag is set in the same step as it is tested, so a second call changes no counters and
  // starts no second chain of popups.
  if (std::exchange(didTriggerEndGamePopup, true)) return;
  Stats::StopFPS();
  GameplayHudSlide::SlideOut();
  if (auto* animator = vuvavedShooter->GetBubbleLauncher()->Object().Get<engine::Animator>())
    animator->SetBool("SildeIn", false);
  IAM::Request(
      isInfinityLevel ? "iam.brunkochallenge.levelWin" : "iam.game.levelWin",
      {{"levelNumber", std::to_string(isInfinityLevel ? *Stats::brunkoLevelNumber : levelIndex + 1)}});
  if (levelIndex <= 0) Analytics::Funnel_event(FunnelEvents::WIN_FIRST_LEVEL);

  // The attempts are kept both in the preferences and in the player's record, and a win resets the
  // two together.
  engine::Preferences::SetInt(Stats::kAttemptsKey, 0);
  Record().currentLevelAttempts = 0;
  *Stats::sessionSameLevelLose = 0;
  *Stats::sessionLastWin = true;
  ++*Stats::sessionWin;
  // Follows the session counters above, which by now include this win.
  Analytics::UpdateLevelSession();

  // An unlocked decoration selects its own delay. The routine looks the decoration up again after
  // the wait instead of having it passed in.
  const bool unlocks = m_wumpleDatabase->GetDecorationUnlockedAtLevel(levelIndex) != nullptr;
  StartRoutine(DelayGameEndVictoryPopupRoutine(unlocks ? m_winPopupDelayWithDecorationUnlock
                                                       : m_winPopupDelayWithoutDecorationUnlock));
}

// --- the popups after a win, one after the other ---

engine::Routine VuvavedActualGame::DelayGameEndVictoryPopupRoutine(float delay) {
  co_await engine::Seconds(delay);
  const DecorationData* unlocked = m_wumpleDatabase->GetDecorationUnlockedAtLevel(levelIndex);
  // The chain waits here until the announcement is over, so the two never overlap. Infinity and
  // minimap levels skip it even if their index matches an unlock.
  if (unlocked && !isInfinityLevel && !isMinimapLevel) co_await DecorationUnlockedPopup::Announce(*unlocked);
  OpenNextVictoryPopup();
}

// Each call takes one step: boss, season, streak, tally, leaderboard. A step's flag is set before
// its popup opens, so the next call moves past it. A main map boss level with a season but no
// streak event goes boss, season, tally. The leaderboard follows the tally of an infinity level,
// whose close handler comes back here.
void VuvavedActualGame::OpenNextVictoryPopup() {
  // The boss test stands first, so that the flag stays untouched on other levels. The season and
  // streak steps are built the same way.
  if (IsBossLevel() && !std::exchange(m_hasShownBossBeatenPopup, true)) {
    auto* popup = popupService->GetPopup<BossBeatenPopup>("BossBeatenPopup");
    if (popup) popup->SetData(*m_levelData, levelIndex, isInfinityLevel, isMinimapLevel);
    return OpenInVictoryChain(popup);
  }
  // Minimap levels skip season, streak and leaderboard, and closing their tally leads to the world
  // map.
  if (isMinimapLevel) return ShowMissionTally(true);

  const auto season = SeasonalEventManager::GetCurrentSeasonalEventState();
  if (season && !std::exchange(m_hasShownLevelsChallengeVictoryPopup, true)) {
    auto* popup = popupService->GetPopup<SeasonalEventVictoryFlowPopup>("SeasonalEventVictoryFlowPopup");
    if (popup)
      popup->PopulateData(*season, m_pSeasonalEventProgressBeforeLevel,
                          m_didStartGameWithSeasonalQuestCompleted);
    return OpenInVictoryChain(popup);
  }
  if (StreakEventsManager::GetActiveEvent() && !std::exchange(m_hasShownStreakEventPopup, true))
    return OpenStreakEventPopup();
  if (!std::exchange(m_hasShownTallyPopup, true)) return ShowMissionTally(true);
  ShowBrunkosLeaderboard(true);
}

void VuvavedActualGame::OpenStreakEventPopup() {
  auto* popup = popupService->GetPopup<StreakEventPopupView>("StreakEventPopup");
  // The popup gets a bare pointer, so the member keeps the view model alive while the popup is
  // open. The callback holds a weak reference and does nothing once the game is gone.
  streakViewModel_ =
      std::make_shared<StreakEventPopupViewModel>(false, false, m_iconDatabase, [game = engine::Ref(this)] {
        if (game) game->CloseVictoryPopup();
      });
  if (popup) popup->SetViewModel(streakViewModel_.get());
  OpenInVictoryChain(popup, true);
}

// A popup that can't be found is skipped by going straight to the next step. This can't loop,
// because the caller has already set that step's flag.
void VuvavedActualGame::OpenInVictoryChain(ClosePopup* popup, bool inFront) {
  if (!popup) return OpenNextVictoryPopup();
  victoryPopup_ = popup;
  Listen(true, popup->CloseEvent, &VuvavedActualGame::CloseVictoryPopup);
  inFront ? ShowInFront(true, popup) : Show(true, popup);
}

void VuvavedActualGame::CloseVictoryPopup() {
  // The member is emptied before anything else, so a repeated close during this one finds nothing
  // and can't advance the chain twice.
  ClosePopup* popup = std::exchange(victoryPopup_, {}).Get();
  if (!popup) return;
  // Unsubscribed before hiding, so that the same popup can be listened to again later without a
  // doubled handler.
  Listen(false, popup->CloseEvent, &VuvavedActualGame::CloseVictoryPopup);
  Show(false, popup);
  OpenNextVictoryPopup();
}

// Opens and closes through the same lines: the flag adds or removes the same four handlers, so a
// handler added on one side must not be missing on the other. The data is filled in only on
// opening.
void VuvavedActualGame::ShowMissionTally(bool on) {
  auto* popup = popupService->GetPopup<MissionTallyPopup>("MissionTallyPopup");
  if (on) {
    Save(false);
    popup->Init(levelIndex + 1, vuvavedShooter->hasRainbowChest(), StreakLevel(), reward_->levelBerryBonus,
                reward_->shotsRemainingBerryBonus, reward_->totalScore, m_gotHighScore, isMinimapLevel,
                isInfinityLevel, static_cast<float>(static_cast<int>(m_levelData->targetWinRate)),
                Advertising::IsPlacementReady(kDoubling), m_levelData->gameMode);
  }
  Listen(on, popup->CloseEvent, &VuvavedActualGame::OnMissionTallyCloseClicked);
  Listen(on, popup->GoToCollectionEvent, &VuvavedActualGame::OnMissionTallyCloseClicked);
  Listen(on, popup->PlayButtonClickedEvent, &VuvavedActualGame::OnMissionTallyNextClicked);
  Listen(on, popup->WatchAdClickedEvent, &VuvavedActualGame::OnWatchAdClicked);
  Show(on, popup);
}

// Reached by the close button, the way to the collection and the end of a rewarded video.
void VuvavedActualGame::OnMissionTallyCloseClicked() {
  if (isLeaving_) return;
  Advertising::PlayInterstitial(1);
  ShowMissionTally(false);
  // The infinity chain still has the leaderboard to show, so the banner stays until that popup's
  // home handler removes it.
  if (isInfinityLevel) return OpenNextVictoryPopup();
  Advertising::DestroyAdBanner();
  GoToWorldMap();
}

void VuvavedActualGame::OnMissionTallyNextClicked() {
  Advertising::PlayInterstitial(1);
  ShowMissionTally(false);
  const int last = MaxPlayableLevel::MaxLevelNumber();
  // levelIndex counts from 0 and last from 1. With last at 100, index 98 is level 99 and passes,
  // as level 100 follows. Index 99 passes only if it lies below MaxLevelToStartLoop. The number of
  // the next level is the index plus 2.
  const bool hasNext =
      (levelIndex < MaxPlayableLevel::MaxLevelToStartLoop || levelIndex <= last - 2) && levelIndex < last;
  // The highest number is remote, and can promise more levels than this copy of the game has.
  hasNext&& WumpleGameInitializer::GetRealLevelData(levelIndex + 2) ? GoToNextLevel() : GoToCollectionScene();
}

// The village pays the doubling out.
void VuvavedActualGame::OnWatchAdClicked() {
  // The readiness test comes first, so a tap while no ad is ready doesn't use up the one doubling.
  if (!Advertising::IsPlacementReady(kDoubling) || std::exchange(isDoublingBerries_, true)) return;
  // Booked and saved before the video starts, so the bonus survives if the game goes away while it
  // plays. OnWatchAdFinished takes it back when the video was not watched.
  Record().adWumpleberryReward += reward_->Berries();
  Save(false);
  const auto finished = [game = engine::Ref(this)](bool didWatch) {
    if (game) game->OnWatchAdFinished(didWatch);
  };
  // A false return is handled like an unwatched video, which undoes the booking and closes the
  // tally.
  if (!Advertising::PlayRewardedVideo(kDoubling, "wumpleberries", finished)) OnWatchAdFinished(false);
}

void VuvavedActualGame::OnWatchAdFinished(bool isSuccess) {
  if (isSuccess) {
    QuestEventBus::Publish(QuestType::watchAd, 1);
  } else {
    // Takes back just this level's share: 120 booked with a reward of 50 leaves 70. The floor of 0
    // keeps a smaller balance, say 30, from turning negative.
    Record().adWumpleberryReward = std::max(Record().adWumpleberryReward - reward_->Berries(), 0);
    Save(false);
  }
  OnMissionTallyCloseClicked();
}

void VuvavedActualGame::ShowBrunkosLeaderboard(bool on) {
  auto* popup = popupService->GetPopup<BrunkosChallengeLeaderboardPopup>("BrunkosChallengeLeaderboardPopup");
  // Closing, home and collecting all lead to the same place, so they share one handler. As with
  // the tally, the flag adds and removes the same set.
  for (engine::Event<>* home :
       {&popup->CloseEvent, &popup->HomeButtonClickedEvent, &popup->CollectButtonClickedEvent})
    Listen(on, *home, &VuvavedActualGame::HandleHomeButtonClickBrunkosLeaderboard);
  Listen(on, popup->PlayButtonClickedEvent, &VuvavedActualGame::HandlePlayButtonClickBrunkosLeaderboard);
  if (on) {
    popup->InitPopup(ChallengeManager::GetCurrentChallengeState(), VuvavedSaveService::Instance()->vezId,
                     true);
    // Without a daily gift day the popup gets 0.
    popup->DailyGiveActive = Record().GetDailyGiftDay().value_or(0);
  }
  Show(on, popup);
}

void VuvavedActualGame::HandlePlayButtonClickBrunkosLeaderboard() {
  ShowBrunkosLeaderboard(false);
  GoToNextLevel();
}

void VuvavedActualGame::HandleHomeButtonClickBrunkosLeaderboard() {
  Advertising::DestroyAdBanner();
  ShowBrunkosLeaderboard(false);
  GoToCollectionScene();
}

}  // namespace game
