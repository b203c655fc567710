// What the player puts into the sling besides the level's own bubbles.

#include <algorithm>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/tables/BoosterDatabase.h"
#include "events/streak/StreakEventsManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/blasts/ColorClearBoosterBubbleManager.h"
#include "rules/boosters/BoosterSequences.h"
#include "rules/boosters/RewardedBoosterHelper.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperBubbles.h"
#include "rules/supers/SuperManager.h"
#include "services/analytics/UserLevelStats.h"
#include "ui/audio/AudioManager.h"

namespace game {
namespace {

using shooter::BubbleType;

// One row ties a booster to the bubble it becomes in the queue and to its counter for the run. The
// counter is held by reference, so counting through a row changes the statistic itself although
// the table is constant.
struct ShotBooster {
  BoosterType booster;
  BubbleType bubble;
  engine::PerRun<int>& used;
};
// The table is read both ways, from booster to bubble and back, so a booster and a bubble type may
// each stand in one row only. A booster without a row can't be put into the sling.
constexpr ShotBooster kShotBoosters[] = {
    {BoosterType::RainbowBubble, BubbleType::RainbowBubble, UserLevelStats::boostersUsed_rainbowBubble},
    {BoosterType::VerticalZap, BubbleType::VerticalZapBubble, UserLevelStats::boostersUsed_verticalZap},
    {BoosterType::HorizontalZap, BubbleType::HorizontalZapBubble, UserLevelStats::boostersUsed_horizontalZap},
    {BoosterType::ColorClear, BubbleType::ColorClearBooster, UserLevelStats::boostersUsed_colorClear}};

// The result points into the table and so stays valid. It is null for a booster that isn't shot as
// a bubble.
const ShotBooster* Find(BoosterType booster) {
  for (const ShotBooster& known : kShotBoosters)
    if (known.booster == booster) return &known;
  return nullptr;
}

}  // namespace

// Null without a queue as well as when the queue has no active bubble, so callers need just one
// check.
const shooter::IBubble* VuvavedBubbleShooter::ActiveBubble() const {
  return GetBubbleQueue() ? GetBubbleQueue()->ActiveBubble() : nullptr;
}

// Unsupported stands for an empty sling. No row of the table has that type, so an empty sling
// never passes for a booster.
BubbleType VuvavedBubbleShooter::ActiveBubbleType() const {
  const shooter::IBubble* active = ActiveBubble();
  return active ? active->GetBubbleType() : BubbleType::Unsupported;
}

// The first use of a booster creates its entry, which starts from zero.
void VuvavedBubbleShooter::IncrementUsedBooster(BoosterType booster) {
  if (!RewardedBoosterHelper::ShouldBlockIncrement(booster)) ++usedBoosters[booster];
}

// Asks the same question as the increment, so that a blocked booster is left out in both
// directions. The entry stays in the map when it comes back to zero.
void VuvavedBubbleShooter::DecrementUsedBooster(BoosterType booster) {
  if (!RewardedBoosterHelper::ShouldBlockIncrement(booster)) --usedBoosters[booster];
}

// An entry alone proves nothing: one use that was taken back leaves a count of 0, which is why the
// counts are compared and not just the map's size.
bool VuvavedBubbleShooter::HasUnplayed() const {
  return coinsForLevel > 0 ||
         std::ranges::any_of(usedBoosters, [](const auto& used) { return used.second != 0; });
}

void VuvavedBubbleShooter::ForgetUnplayed() {
  usedBoosters.clear();
  coinsForLevel = 0;
}

// Goes by the type of the bubble alone, so a streak booster counts here too, unlike in
// BoosterInSling().
bool VuvavedBubbleShooter::IsBoosterActive(BoosterType booster) const {
  const ShotBooster* known = Find(booster);
  return known && known->bubble == ActiveBubbleType();
}

BoosterType VuvavedBubbleShooter::BoosterOf(const shooter::IBubble& shot) {
  for (const ShotBooster& known : kShotBoosters)
    if (known.bubble == shot.GetBubbleType()) return known.booster;
  return BoosterType::None;
}

// None has three causes: an empty sling, a bubble that was flagged as a streak booster, and a
// bubble whose type has no row.
BoosterType VuvavedBubbleShooter::BoosterInSling() const {
  const shooter::IBubble* active = ActiveBubble();
  return active && !IsStreakBooster(*active) ? BoosterOf(*active) : BoosterType::None;
}

bool VuvavedBubbleShooter::IsAnyBoosterActive() const {
  return ActiveBubble() && BoosterOf(*ActiveBubble()) != BoosterType::None;
}

// The cast of a null pointer gives null, so an empty sling needs no check of its own.
bool VuvavedBubbleShooter::IsSuperActive() const {
  return dynamic_cast<const BaseSuperBubble*>(ActiveBubble());
}

// Only the paint bucket can be wasted: when it hits no bubble, or when the bubble that it hits
// would give it nothing to pop. The hit must be tested first, as the second test dereferences it.
bool VuvavedBubbleShooter::IsWasted(const shooter::TrajectoryData& path) const {
  return IsPaintBucketBoosterActive() &&
         (!path.HitBubble ||
          ColorClearBoosterBubbleManager::CalculateBubblesToPop(*path.HitBubble, *Board).empty());
}

bool VuvavedBubbleShooter::IsStreakBooster(const shooter::IBubble& bubble) const {
  return m_freeBubbles.contains(bubble.Id());
}

void VuvavedBubbleShooter::FlagAsStreakBooster(const shooter::IBubble& bubble) {
  m_freeBubbles.insert(bubble.Id());
}

// Needs a queue. When the booster has no row or the queue refuses the bubble, it returns false
// before any count, layer or sound has changed.
bool VuvavedBubbleShooter::ActivateBoosterBubble(BoosterType booster) {
  const ShotBooster* known = Find(booster);
  shooter::BubbleQueue& queue = *GetBubbleQueue();
  if (!known || !queue.InsertBubbleInQueue(known->bubble)) return false;
  // The booster comes on top of the level's bubbles: with 20 left the count becomes 21, so that
  // shooting it costs none of them.
  queue.SetBubbleCount(queue.BubbleCount() + 1);
  queue.Reposition();
  ++*known->used;
  if (booster == BoosterType::ColorClear) SetAllBubblesOnSinkHoleLayer();
  // Find() has already turned away boosters without a row, so the last branch is left for the
  // colour clear alone. A new row in the table needs a branch here, or it gets that sound.
  const Clip& sfx = booster == BoosterType::RainbowBubble   ? m_rainbowBubbleActivationSfx
                    : booster == BoosterType::VerticalZap   ? m_verticalZapActivationSfx
                    : booster == BoosterType::HorizontalZap ? m_horizontalZapActivationSfx
                                                            : m_colorClearActivationSfx;
  if (sfx) AudioManager::Instance().PlaySoundEffect(sfx);
  return true;
}

// Takes back what the activation did: the layers, the bubble count, the bubble in the queue and
// the counter for the run. It leaves usedBoosters alone, as the activation does. Past the first
// check Find() can't return null.
void VuvavedBubbleShooter::DeactivateBoosterBubble(BoosterType booster) {
  if (!IsBoosterActive(booster)) return;
  RestoreAllBubblesToOriginalLayer();
  shooter::BubbleQueue& queue = *GetBubbleQueue();
  queue.SetBubbleCount(queue.BubbleCount() - 1);
  queue.RemoveBubble(queue.ActiveBubble());
  queue.Reposition();
  --*Find(booster)->used;
}

// The bucket goes into the bubble whose colour it takes, instead of landing beside it.
void VuvavedBubbleShooter::SetAllBubblesOnSinkHoleLayer() {
  // Empties the cache first, so that it holds just the bubbles that this call moves.
  RestoreAllBubblesToOriginalLayer();
  for (shooter::IBubble* bubble : shooter::BoardSnapshot(*Board)) {
    // Shots fly through open pods and foam.
    if (bubble->GetGameObject().Layer() != shooter::kBoardLayer) continue;
    // Only moved bubbles are remembered. The restoring puts all it finds here on the board layer,
    // which would be wrong for one that came from another layer.
    m_cachedBubblesLayer.emplace_back(bubble);
    bubble->GetGameObject().SetLayer(shooter::kSinkHoleLayer);
  }
}

// A bubble may have gone or left the board since it was cached, and is then passed over. The cache
// ends up empty, so a second call does nothing.
void VuvavedBubbleShooter::RestoreAllBubblesToOriginalLayer() {
  for (const shooter::BubbleRef& bubble : m_cachedBubblesLayer)
    if (bubble && bubble->IsOnBoard()) bubble->GetGameObject().SetLayer(shooter::kBoardLayer);
  m_cachedBubblesLayer.clear();
}

// --- the super ---

SuperManager* VuvavedBubbleShooter::super() const {
  return m_superManager.Get();
}

void VuvavedBubbleShooter::FillSuperMeter() {
  if (m_superManager) m_superManager->Fill();
}

// The multiplier is set and not multiplied, so a second call doesn't raise it further. The event
// goes out even in a level without a super.
void VuvavedBubbleShooter::ActivateIncreasedSuperFill() {
  if (m_superManager) m_superManager->fillMultiplier = 1.15f;
  IncreasedSuperFillActivationEvent();
}

void VuvavedBubbleShooter::ActivateSuper() {
  // The order matters: the manager is asked to activate only once the launcher is known to hold
  // neither booster nor super.
  if (BoosterOrSuperIsActiveInLauncher() || !m_superManager || !m_superManager->ActivateSuper()) return;
  // A loop that still plays must end before its id is overwritten, or nothing could stop it later.
  StopSuperLoopSfx();
  if (int id = 0;
      m_superActivateLoopSfx && AudioManager::Instance().PlaySoundEffect(m_superActivateLoopSfx, 1, true, id))
    m_superActivateLoopSfxId = id;
  reports_.SuperActivated(m_superManager->superType);
  DispatchActionEvent();
}

void VuvavedBubbleShooter::StopSuperLoopSfx() {
  if (m_superActivateLoopSfxId) AudioManager::Instance().StopSoundEffect(*m_superActivateLoopSfxId);
  m_superActivateLoopSfxId.reset();
}

// --- boosters that play by themselves ---

BoosterSequences* VuvavedBubbleShooter::Sequences() const {
  return Object().Get<BoosterSequences>();
}

void VuvavedBubbleShooter::ActivatePrelevelBoosters() {
  boosterSequence_ = StartRoutine(PlayPrelevelBoosters());
}

// The end event is raised even when there are no sequences to play, so whoever waits for it isn't
// left waiting.
engine::Routine VuvavedBubbleShooter::PlayPrelevelBoosters() {
  if (Sequences()) co_await Sequences()->Prelevel();
  PrelevelBoosterActivationSequenceEndEvent();
}

void VuvavedBubbleShooter::ActivateStreakBoosters() {
  boosterSequence_ = StartRoutine(PlayStreakBoosters());
}

// Plays only for a running event, outside tutorials and minimap games. The end event follows in
// any case.
engine::Routine VuvavedBubbleShooter::PlayStreakBoosters() {
  const bool isTutorial =
      m_boosterDatabase && m_boosterDatabase->IsSuperOrBoosterFtueAtLevelNumber(levelIndex_);
  const std::optional<StreakEventData> streak = StreakEventsManager::GetActiveEvent();
  if (streak && !isTutorial && !shooter::BaseGameInitializer::isMinimapGame() && Sequences())
    co_await Sequences()->Streak(*streak, Sequences()->StreakAtStart());
  StreakBoosterActivationSequenceEndEvent();
}

void VuvavedBubbleShooter::ActivateAddMoreBubbles(int quantity) {
  StartRoutine(AddBoughtBubbles(quantity));
}

engine::Routine VuvavedBubbleShooter::AddBoughtBubbles(int quantity) {
  GetBubbleLauncher()->shootingEnabled = false;
  if (Sequences()) co_await Sequences()->MoreBubbles(quantity);
  // Input may have been switched off during the sequence, so the present state is asked for
  // instead of simply allowing shots again.
  GetBubbleLauncher()->shootingEnabled = InputEnabled();
  AddedBubblesEvent();
}

}  // namespace game
