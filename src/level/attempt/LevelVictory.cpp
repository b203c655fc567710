/*
 * Books a win in two steps. HandleWinEventStart computes the reward and writes progress, streak,
 * berries and high score into the record, and Win later sends the messages, clears the count of
 * losses and starts the VictoryPopups. The reward_ it fills is also the sign that the win is
 * booked, which LevelAbsence asks for. Both steps run only once per attempt.
 */
#include "level/attempt/LevelVictory.h"

#include <algorithm>
#include <utility>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfProgressions.h"
#include "engine/animation/Animator.h"
#include "engine/files/Preferences.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "level/attempt/LevelAbsence.h"
#include "level/attempt/VictoryPopups.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/UserLevelStats.h"
#include "services/messages/IAM.h"
#include "ui/audio/AudioManager.h"

namespace game {

using Stats = UserLevelStats;

ENGINE_COMPONENT(LevelVictory);

void LevelVictory::HandleWinEventStart() {
  if (reward_) return;
  // Has to come before the booking: if an absence has set the streak to 0, AdvanceStreak would
  // count on from 0 and not from the player's old value.
  The<LevelAbsence>().End();
  VuvavedActualGame& attempt = Attempt();
  AudioManager::Instance().StopBackgroundMusic(attempt.winTransitionFade);
  AudioManager::Instance().PlaySoundEffect(attempt.m_sfxCelebration);
  // Computed before BookProgress, which needs the total score. Once it is set, a pause during the
  // fireworks takes nothing.
  reward_ = attempt.ComputeReward();
  attempt.HandleEndLevelTracking(LevelOutcome::WON, false);
  BookProgress();

  VuvavedPlayerData& record = Record();
  WumpleInventory::AddBerries(reward_->Berries(), BerryEffector::LEVELWIN);
  record.wumpleberryReward = reward_->Berries();  // Only for the village to show how they come in.
  // Compared before the record is overwritten. An equal score is no new high score: against 500,
  // only 501 or more counts.
  m_gotHighScore = record.highScore < reward_->totalScore;
  if (m_gotHighScore) record.highScore = reward_->totalScore;
  Save(true);
}

void LevelVictory::BookProgress() {
  const VuvavedActualGame& attempt = Attempt();
  // A win on an event's map counts for that event alone and touches neither the main progress nor
  // the streak.
  if (attempt.isMinimapLevel) {
    if (auto* events = MinimapEventManager::Instance()) events->RecordLevelWin(attempt.LevelIndex() + 1);
    return;
  }
  VuvavedPlayerData& record = Record();
  if (attempt.isInfinityLevel) {
    record.currentInfinityLevelInfo.clear();
    ++record.highestInfinityLevelCompleted;
  } else {
    BookMainMapLevel(record);
  }
  AdvanceStreak(record);
}

void LevelVictory::BookMainMapLevel(VuvavedPlayerData& record) {
  const int levelIndex = Attempt().LevelIndex();
  Analytics::SetUserLevel(levelIndex + 1);
  // Replaying an old level must not lower the progress: with a highest index of 9, a win at index
  // 4 leaves 9, while the last completed level becomes number 5.
  record.highestLevelCompletedIndex = std::max(record.highestLevelCompletedIndex, levelIndex);
  record.lastLevelCompleted = levelIndex + 1;
  record.AddLevelScore(levelIndex, reward_->totalScore);
  if (PfUserDataClass::HasClan()) PfModule::Get<PfProgressions>().UpdateGroupLevelScore(1);
}

void LevelVictory::AdvanceStreak(VuvavedPlayerData& record) {
  const auto streak = StreakEventsManager::GetActiveEvent();
  if (!streak) return;
  // The streak stops at its maximum, and further wins leave it there. Without an active event it
  // doesn't move.
  record.currentStreakProgress = std::min(record.currentStreakProgress + 1, StreakEventData::MaxStreakCount);
  Analytics::Streak_Event(StreakEffector::LEVELWON, streak->m_id, streak->BoostersInOrder(),
                          record.currentStreakProgress);
}

void LevelVictory::Win() {
  // The exchange sets the flag and returns the old one, so a repeated call sends no second message
  // and opens no second popups.
  if (std::exchange(didTriggerEndGamePopup, true)) return;
  Stats::StopFPS();
  const VuvavedActualGame& attempt = Attempt();
  if (auto* animator = attempt.Shooter()->GetBubbleLauncher()->Object().Get<engine::Animator>())
    animator->SetBool("SildeIn", false);
  const int number = attempt.isInfinityLevel ? *Stats::brunkoLevelNumber : attempt.LevelIndex() + 1;
  IAM::Request(attempt.isInfinityLevel ? "iam.brunkochallenge.levelWin" : "iam.game.levelWin",
               {{"levelNumber", std::to_string(number)}});
  // Covers index 0 and also -1, the first level of a new player.
  if (attempt.LevelIndex() <= 0) Analytics::Funnel_event(FunnelEvents::WIN_FIRST_LEVEL);
  ForgetLosses();
  The<VictoryPopups>().Begin();
}

void LevelVictory::ForgetLosses() {
  // The next loss message counts its attempts from zero again. The mark of a win set below makes
  // LevelLoss start its losses in a row at 1.
  engine::Preferences::SetInt(Stats::kAttemptsKey, 0);
  Record().currentLevelAttempts = 0;
  *Stats::sessionSameLevelLose = 0;
  *Stats::sessionLastWin = true;
  ++*Stats::sessionWin;
  Analytics::UpdateLevelSession();
}

}  // namespace game
