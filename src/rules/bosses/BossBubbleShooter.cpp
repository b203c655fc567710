/*
 * Runs a boss level, in which progress is counted in freeze balls and captives instead of cleared
 * bubbles. Drops and pops change the counts and bossLife at once, while BossLifeChanged waits
 * until the moving bubble reaches its target, so that listeners see the loss when the hit lands.
 * Ghosts and duplicators are subscribed to SegmentLoadedEvent as they join the board and removed
 * when they pop or drop.
 */
#include "rules/bosses/BossBubbleShooter.h"

#include <algorithm>

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "rules/bubbles/VuvavedDuplicatorBubble.h"
#include "rules/creatures/GhostBubble.h"
#include "rules/rescues/NpcBubble.h"

namespace game {

using shooter::BubbleType;
using shooter::IBubble;

ENGINE_COMPONENT(BossBubbleShooter);

void BossBubbleShooter::Fields(engine::Fields& f) {
  SegmentedBubbleShooter::Fields(f);
  f("bossAnimationLoader", bossAnimationLoader);
}

Boss BossBubbleShooter::Opponent() const {
  GameMode mode{};
  engine::ParseEnum(LevelData()->gameMode, mode);
  return BossOf(mode, hasRainbowChest());
}

BossAnimationController* BossBubbleShooter::BossAnimController() const {
  return bossAnimationLoader ? bossAnimationLoader->bossAnim() : nullptr;
}

void BossBubbleShooter::Load(const Level& levelData, int levelIndex, bool testing) {
  // The counts are set before the base class loads, so that an override it calls doesn't judge by
  // the last level.
  isWonByCaptive_ = levelData->gameMode == engine::EnumName(GameMode::BossWithNpc);
  totalBossHealth_ = levelData->vuvavedData.freezeBallsRequired;
  freezeBallsDropped_ = freedCaptives_ = 0;
  countersRunUpToBossHealth = 1;
  SegmentedBubbleShooter::Load(levelData, levelIndex, testing);
  UpdateLife();
}

void BossBubbleShooter::UpdateLife() {
  // With 8 balls required and 2 dropped, life is 6 / 8 = 0.75. Without a required number there is
  // nothing to divide by, and life is whole until the game is won.
  if (totalBossHealth_ > 0) {
    // In one division, so that a life that is at a threshold compares equal to it.
    bossLife =
        static_cast<float>(totalBossHealth_ - freezeBallsDropped_) / static_cast<float>(totalBossHealth_);
  } else {
    bossLife = IsGameWon() ? 0 : 1;
  }
}

bool BossBubbleShooter::IsGameWon() const {
  return isWinCheatActivated ||
         (isWonByCaptive_ ? freedCaptives_ > 0 : freezeBallsDropped_ >= totalBossHealth_);
}

bool BossBubbleShooter::IsGameLost() const {
  // With nothing left to drop and no segment to come, spending the shots is all that remains.
  const bool isLastSegment = CurrentSegmentIndex() + 1 >= SegmentCount();
  // Of three segments, index 2 is the last, since 2 + 1 reaches 3. There an unwon game is lost
  // only when the queue is empty; otherwise the base class decides.
  if (isLastSegment && !IsGameWon()) return GetBubbleQueue()->BubbleCount() < 1;
  return SegmentedBubbleShooter::IsGameLost();
}

bool BossBubbleShooter::IsSegmentClear() const {
  return IsGameWon() || std::ranges::none_of(shooter::BoardSnapshot(*Board), [](const IBubble* bubble) {
           return bubble->GetBubbleType() == BubbleType::FreezeBall || NpcBubble::IsCenter(bubble);
         });
}

void BossBubbleShooter::OnBubbleAddedOnBoard(IBubble* bubble) {
  SegmentedBubbleShooter::OnBubbleAddedOnBoard(bubble);
  if (auto* ghost = dynamic_cast<GhostBubble*>(bubble))
    SegmentLoadedEvent.AddIfNew(ghost, &GhostBubble::OnSegmentLoaded);
  if (auto* duplicator = dynamic_cast<VuvavedDuplicatorBubble*>(bubble))
    SegmentLoadedEvent.AddIfNew(duplicator, &VuvavedDuplicatorBubble::OnSegmentCleared);
  auto* moving = dynamic_cast<MovingVuvavedBubble*>(bubble);
  // The flag on the bubble keeps a second call for it from adding the listener twice, which would
  // report one hit two times.
  if (moving && !std::exchange(moving->IsRegistered, true))
    moving->ReachedDestinationEvent.Add(this, &BossBubbleShooter::OnBubbleReachedTarget);
}

// ReachedDestinationEvent is left alone here, because a dropped bubble has yet to arrive and
// report its hit.
void BossBubbleShooter::StopTelling(IBubble* bubble) {
  if (auto* ghost = dynamic_cast<GhostBubble*>(bubble))
    SegmentLoadedEvent.Remove(ghost, &GhostBubble::OnSegmentLoaded);
  if (auto* duplicator = dynamic_cast<VuvavedDuplicatorBubble*>(bubble))
    SegmentLoadedEvent.Remove(duplicator, &VuvavedDuplicatorBubble::OnSegmentCleared);
}

void BossBubbleShooter::OnBubbleReachedTarget(IBubble* bubble) {
  // The life is read on arrival, not at the drop: if 2 of 8 balls fall together, both report 0.75.
  // A captive reports 0 whatever the count.
  BossLifeChanged(NpcBubble::IsCenter(bubble) ? 0.f : bossLife);
}

void BossBubbleShooter::OnBubbleDropped(IBubble* bubble) {
  const bool isCaptive = NpcBubble::IsCenter(bubble);
  if (isCaptive) ++freedCaptives_;
  if (isCaptive || bubble->GetBubbleType() == BubbleType::FreezeBall) ++freezeBallsDropped_;
  UpdateLife();
  StopTelling(bubble);
  SegmentedBubbleShooter::OnBubbleDropped(bubble);
}

void BossBubbleShooter::OnBubblePopped(IBubble* bubble) {
  if (NpcBubble::IsCenter(bubble)) {
    ++freedCaptives_;
    FinalBossBubbleDropped = true;
    UpdateLife();
  }
  StopTelling(bubble);
  SegmentedBubbleShooter::OnBubblePopped(bubble);
}

void BossBubbleShooter::OnBubbleLauncherFinishedThrow(IBubble* thrownBubble, IBubble* hitBubble) {
  // The base class may do away with the bubble while it handles the throw, so it is held by a Ref
  // and tested again. A shot in row 11 stays, one in row 12 pops.
  const engine::Ref<IBubble> shot = thrownBubble;
  SegmentedBubbleShooter::OnBubbleLauncherFinishedThrow(thrownBubble, hitBubble);
  if (shot && shot->IsOnBoard() && shot->Position().Row() >= BOTTOM_LINE_FOR_BUBBLES)
    shot->SchedulePop(0, true);
}

}  // namespace game
