// What the player puts into the sling besides the level's own bubbles.

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "level/play/UserLevelStats.h"
#include "rules/boosters/RewardedBoosterHelper.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "services/analytics/FirebaseConstants.h"

namespace game {
namespace {

using shooter::BubbleType;

struct ShotBooster {
  BoosterType booster;
  BubbleType bubble;
  engine::PerRun<int>& used;
};
constexpr ShotBooster kShotBoosters[] = {
    {BoosterType::RainbowBubble, BubbleType::RainbowBubble, UserLevelStats::boostersUsed_rainbowBubble},
    {BoosterType::VerticalZap, BubbleType::VerticalZapBubble, UserLevelStats::boostersUsed_verticalZap},
    {BoosterType::HorizontalZap, BubbleType::HorizontalZapBubble, UserLevelStats::boostersUsed_horizontalZap},
    {BoosterType::ColorClear, BubbleType::ColorClearBooster, UserLevelStats::boostersUsed_colorClear}};

const ShotBooster* Find(BoosterType booster) {
  for (const ShotBooster& known : kShotBoosters)
    if (known.booster == booster) return &known;
  return nullptr;
}

}  // namespace

BubbleType VuvavedBubbleShooter::ActiveBubbleType() const {
  const shooter::IBubble* active = GetBubbleQueue() ? GetBubbleQueue()->ActiveBubble() : nullptr;
  return active ? active->GetBubbleType() : BubbleType::Unsupported;
}

void VuvavedBubbleShooter::IncrementUsedBooster(BoosterType booster) {
  if (!RewardedBoosterHelper::ShouldBlockIncrement(booster)) ++usedBoosters[booster];
}

void VuvavedBubbleShooter::DecrementUsedBooster(BoosterType booster) {
  if (!RewardedBoosterHelper::ShouldBlockIncrement(booster)) --usedBoosters[booster];
}

bool VuvavedBubbleShooter::IsBoosterActive(BoosterType booster) const {
  const ShotBooster* known = Find(booster);
  return known && known->bubble == ActiveBubbleType();
}

bool VuvavedBubbleShooter::IsAnyBoosterActive() const {
  for (const ShotBooster& known : kShotBoosters)
    if (known.bubble == ActiveBubbleType()) return true;
  return false;
}

bool VuvavedBubbleShooter::IsSuperActive() const {
  using enum BubbleType;
  const BubbleType type = ActiveBubbleType();
  return type == SuperBubble || type == BounceSuper || type == NorthSuper || type == VSplit;
}

bool VuvavedBubbleShooter::IsStreakBooster(const shooter::IBubble& bubble) const {
  return m_freeBubbles.contains(bubble.Id());
}

void VuvavedBubbleShooter::FlagAsStreakBooster(const shooter::IBubble& bubble) {
  m_freeBubbles.insert(bubble.Id());
}

bool VuvavedBubbleShooter::ActivateBoosterBubble(BoosterType booster) {
  const ShotBooster* known = Find(booster);
  shooter::BubbleQueue& queue = *GetBubbleQueue();
  if (!known || !queue.InsertBubbleInQueue(known->bubble)) return false;
  queue.SetBubbleCount(queue.BubbleCount() + 1);
  queue.Reposition();
  ++*known->used;
  GetBubbleLauncher()->SetBubbleIndexForAimline(static_cast<int>(known->bubble));
  return true;
}

void VuvavedBubbleShooter::DeactivateBoosterBubble(BoosterType booster) {
  if (!IsBoosterActive(booster)) return;
  shooter::BubbleQueue& queue = *GetBubbleQueue();
  queue.SetBubbleCount(queue.BubbleCount() - 1);
  queue.RemoveBubble(queue.ActiveBubble());
  queue.Reposition();
  --*Find(booster)->used;
  GetBubbleLauncher()->SetBubbleIndexForAimline(static_cast<int>(ActiveBubbleType()));
}

void VuvavedBubbleShooter::ActivateSuper() {
  if (SuperManager::Current() && !BoosterOrSuperIsActiveInLauncher())
    SuperManager::Current()->ActivateSuper();
}

void VuvavedBubbleShooter::ActivateAddMoreBubbles(int quantity) {
  shooter::BubbleQueue& queue = *GetBubbleQueue();
  const bool wasLastShot = queue.BubbleCount() == 1;
  queue.SetBubbleCount(queue.BubbleCount() + quantity);
  *FirebaseConstants::BubbleCountBeginning += quantity;
  *FirebaseConstants::BubbleRemaining += quantity;
  if (wasLastShot && queue.GenerateNextBubble()) queue.Reposition();
  AddedBubblesEvent();
}

}  // namespace game
