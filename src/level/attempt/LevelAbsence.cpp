/*
 * Takes a life and the streak when the game is paused, loses focus or quits during an undecided
 * level, and gives them back on return. What was taken stands in taken_, which also marks a booked
 * absence, so a pause and a lost focus that come together take only once. LevelLoss and
 * LevelVictory call End before they book the real outcome.
 */
#include "level/attempt/LevelAbsence.h"

#include <utility>

#include "events/minimap/MinimapEventManager.h"
#include "level/attempt/LevelLoss.h"
#include "level/attempt/LevelVictory.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"

namespace game {

ENGINE_COMPONENT(LevelAbsence);

void LevelAbsence::ApplicationPause(bool paused) {
  VuvavedBubbleShooter* shooter = Attempt().Shooter();
  if (!shooter || !VuvavedSaveService::Instance()) return;
  if (paused) {
    shooter->TriggerNewBubblesPoppedQuest();
    if (taken_ || !IsAtStake()) return;
    Begin();
  } else {
    if (!taken_) return;
    End();
  }
  // Saved at once both ways: if the game never comes back, the record already holds the loss.
  Save(false);
}

// Who quits before the first shot loses nothing, either.
bool LevelAbsence::IsAtStake() const {
  const VuvavedActualGame& attempt = Attempt();
  const bool isDecided = attempt.IsLeaving() || The<LevelVictory>().IsBooked() || The<LevelLoss>().IsLost() ||
                         attempt.Shooter()->IsWinCertain();
  return attempt.HasShot() && !isDecided && attempt.LevelIndex() != -1 && attempt.Hearts().HasHearts();
}

void LevelAbsence::Begin() {
  Taken& taken = taken_.emplace(Taken{});
  HeartService& hearts = Attempt().Hearts();
  if (!hearts.IsUnlimitedHeartsActive()) {
    // Asked before RemoveHeart changes the counts, because End returns an extra heart by another
    // way than an ordinary one.
    taken.tookExtraLife = hearts.ExtraHearts() > 0;
    taken.tookLife = hearts.RemoveHeart();
  }
  if (auto* events = MinimapEventManager::Instance(); events && Attempt().isMinimapLevel)
    events->RecordLevelLoss();
  taken.streak = Record().currentStreakProgress;
  if (Attempt().CrownsAtStake() > 0) Record().currentStreakProgress = 0;
}

void LevelAbsence::End() {
  // Emptied before anything is given back, so a second End finds nothing and can't pay twice.
  const std::optional<Taken> taken = std::exchange(taken_, std::nullopt);
  if (!taken) return;
  HeartService& hearts = Attempt().Hearts();
  if (taken->tookExtraLife) {
    ++Record().extraHearts;
    hearts.HeartCountChanged(hearts.HeartsRemaining());
  } else if (taken->tookLife) {
    hearts.AddHeart();
  }
  if (auto* events = MinimapEventManager::Instance(); events && Attempt().isMinimapLevel)
    events->TakeBackLevelLoss();
  Record().currentStreakProgress = taken->streak;
}

}  // namespace game
