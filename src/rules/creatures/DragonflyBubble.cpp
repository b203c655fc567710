/*
 * A rider that sends itself at a new target when the bubble beneath it pops.
 * OnAffectedBubblePopped has the target picked by chance, by colour or among obstacles, and Hunt
 * runs the rest in order: flight, hop, pops, then its own end. The field layer_ tells two states
 * apart, 1 while perched and 2 from take-off, and other dragonflies read layer 2 of the grid to
 * keep off a target already claimed. Hunt holds its target as a BubbleRef and tests it again after
 * waiting, as it may go meanwhile.
 */
#include "rules/creatures/DragonflyBubble.h"

#include <algorithm>

#include "BubbleShooterFramework/board/BubbleSearch.h"
#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/board/ScreenEdges.h"
#include "BubbleShooterFramework/board/TurnLock.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "engine/data/Random.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "rules/bubbles/Glide.h"
#include "rules/bubbles/LillyPadBubble.h"
#include "rules/creatures/DragonflyBubbleArtPoolable.h"
#include "ui/audio/AudioManager.h"

namespace game {

using engine::Routine;
using shooter::BubbleColorMask;
using shooter::BubbleRef;
using shooter::BubbleType;
using shooter::IBoard;
using shooter::IBubble;
using shooter::VectorHex;
using Bubbles = std::vector<IBubble*>;

ENGINE_COMPONENT(DragonflyBubble);

namespace {

bool IsDragonfly(const IBubble* bubble) {
  return bubble && bubble->GetBubbleType() == BubbleType::DragonflyBubble;
}

bool IsInSight(const IBubble& bubble) {
  return shooter::ScreenEdges::Now().Show(bubble.GetGameObject().transform.Position().y);
}

IBubble* AnyOf(const Bubbles& bubbles) {
  if (bubbles.empty()) return nullptr;
  return bubbles[engine::Random::Shared().Int(0, static_cast<int>(bubbles.size()))];
}

// Looks for a dragonfly in flight to any cell of the group, so that two of them don't spend
// themselves on one match.
bool HasActiveDragonflyInColorGroup(IBubble& first) {
  return std::ranges::any_of(
      GetConnectedBubblesWithSameColor(&first, first.GetBubbleColorMask()),
      [&](const shooter::BubbleDistance& member) {
        return IsDragonfly(first.Board()->GetCell(member.bubble->Position(), DragonflyBubble::kFlyingLayer));
      });
}

IBubble* AnyCarriedBy(const LillyPadBubble& pad) {
  Bubbles carried;
  for (VectorHex cell : pad.GetOccupiedPositions())
    if (IBubble* bubble = pad.Board()->GetCell(cell, 0)) carried.push_back(bubble);
  return AnyOf(carried);
}

// A pad itself is never the target; one of the bubbles it carries stands in, even one that is no
// obstacle by itself.
IBubble* AsObstacle(IBubble& bubble) {
  if (const auto* pad = dynamic_cast<const LillyPadBubble*>(&bubble)) return AnyCarriedBy(*pad);
  return bubble.IsObstacle() ? &bubble : nullptr;
}

IBubble* FindObstacleAmong(const Bubbles& cell) {
  auto isOffLimits = [](const IBubble* bubble) {
    return IsDragonfly(bubble) || bubble->GetBubbleType() == BubbleType::ItemBubble;
  };
  // The empty test has to come first, as front() needs an element. One dragonfly or item bubble
  // rules out the whole cell, whatever else is in it.
  if (cell.empty() || !IsInSight(*cell.front()) || std::ranges::any_of(cell, isOffLimits)) return nullptr;
  for (IBubble* bubble : cell)
    if (IBubble* obstacle = AsObstacle(*bubble)) return obstacle;
  return nullptr;
}

}  // namespace

void DragonflyBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_dragonflyBubbleArt", m_dragonflyBubbleArt);
  f("m_dragonflyFlyingArt", m_dragonflyFlyingArt);
  f("m_goToTargetDirection", m_goToTargetDirection);
  f("m_waitBeforePop", m_waitBeforePop);
  f("m_hopDisplacement", m_hopDisplacement);
  f("takeOffSfx", takeOffSfx);
}

void DragonflyBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p("colorMask", *this, &DragonflyBubble::GetBubbleColorMask, &DragonflyBubble::SetBubbleColorMask);
}

void DragonflyBubble::OnSpawn() {
  // A pooled dragonfly may have been used before, so layer, activation and path start over. The
  // colour is cleared through the base class, and ShowArt then paints the fresh art with it.
  layer_ = kPerchedLayer;
  m_isActivated = false;
  m_worldPathDirection = {};
  BaseBubble::OnSpawn();
  BaseBubble::SetBubbleColorMask(BubbleColorMask::colorless);
  ShowArt(m_dragonflyBubbleArt);
}

void DragonflyBubble::OnDespawn() {
  layer_ = kPerchedLayer;
  RidingBubble::OnDespawn();
}

// --- its perch ---

void DragonflyBubble::OnPreScroll() {
  if (layer_ == kPerchedLayer) SetAffectedBubble(FindAffectedBubble());
}

void DragonflyBubble::OnAffectedBubbleDropped(IBubble*) {
  SetAffectedBubble(nullptr);
  Pop();
}

// With a colour it looks for a bubble to match, other than the one just popped; without one it
// takes an obstacle. Finding none, it sets m_isActivated, which is what IsPoppable() answers, and
// pops on the spot.
void DragonflyBubble::OnAffectedBubblePopped(IBubble* popped) {
  SetAffectedBubble(nullptr);
  if (!IsOnBoard()) return;
  IBubble* target = HasColor(GetBubbleColorMask()) ? SelectColoredBubbleCandidate(kRange, popped)
                                                   : SelectObstacleBubbleCandidate(kRange);
  if (target) {
    StartRoutine(Hunt(target));
    return;
  }
  m_isActivated = true;
  Pop();
}

void DragonflyBubble::Drop() {
  if (!IsLeaving()) PopIgnoreDrop();
}

// --- its target ---

IBubble* DragonflyBubble::SelectColoredBubbleCandidate(int radius, const IBubble* parentBubble) const {
  const bool areOthersFlying = !Board()->GetCells(kFlyingLayer).empty();
  Bubbles candidates;
  for (VectorHex position : Position().GetInRange(radius)) {
    IBubble* bubble = Board()->GetCell(position, 0);
    if (!bubble || bubble == parentBubble || bubble->IsLeaving()) continue;
    if (bubble->GetBubbleType() != BubbleType::NormalColored ||
        bubble->GetBubbleColorMask() != GetBubbleColorMask())
      continue;
    // A cell with two bubbles is passed over: a plain red one with a rider on layer 1 gives a size
    // of 2, so only uncovered ones are hunted.
    if (Board()->GetCells(position).size() > 1 || !IsInSight(*bubble)) continue;
    // The group search walks the connected bubbles anew for each candidate, so it is left out when
    // nothing is in flight.
    if (!areOthersFlying || !HasActiveDragonflyInColorGroup(*bubble)) candidates.push_back(bubble);
  }
  return AnyOf(candidates);
}

IBubble* DragonflyBubble::SelectObstacleBubbleCandidate(int radius) const {
  Bubbles candidates;
  for (VectorHex position : Position().GetInRange(radius)) {
    IBubble* obstacle = FindObstacleAmong(Board()->GetCells(position));
    // A pad may offer a bubble in a cell to which another dragonfly is on its way.
    if (obstacle && !Board()->GetCell(obstacle->Position(), kFlyingLayer)) candidates.push_back(obstacle);
  }
  return AnyOf(candidates);
}

Routine DragonflyBubble::Hunt(BubbleRef target) {
  // Lives as long as the routine, through its waits, so the turn is held until the last scheduled
  // pop is done.
  const shooter::TurnLock lock(*this);
  co_await FlyToTarget(target->Position());
  if (IsOnBoard() && target && !target->IsLeaving()) co_await HopOnBubble();
  if (IsPopped()) co_return;
  // Something has taken its place on the grid, so nobody else will give it back.
  if (!IsOnBoard()) PopEndEvent.Add(&shooter::ReturnToPool);
  m_isActivated = true;
  const bool isColored = HasColor(GetBubbleColorMask());
  const BubbleRef last = target && isColored ? PopGroupOf(*target.Get()) : nullptr;
  if (target && !isColored) PopObstacle(target);
  Pop();
  // Up to the last pop, which may send off the next dragonfly.
  while (last && last->IsScheduledToPop()) co_await engine::NextFrame();
}

Routine DragonflyBubble::FlyToTarget(VectorHex cell) {
  const engine::Vec2 start = GetTransform().LocalPosition();
  // The old slot must be cleared while layer_ still names it. SetCell then claims the target's
  // cell on layer 2, and the position is set back to the start for the glide and for FaceTarget,
  // which measures from there.
  Board()->RemoveCell(Position(), layer_);
  layer_ = kFlyingLayer;
  Board()->SetCell(cell, this, layer_);
  GetTransform().SetLocalPosition(start);
  if (auto* art = ShowArt(m_dragonflyFlyingArt)) {
    art->ChangePose(DragonflyBubbleArtPoolable::kFlying);
    m_worldPathDirection = art->FaceTarget(Board()->GetWorldPosition(cell));
  }
  if (takeOffSfx) AudioManager::Instance().PlaySoundEffect(takeOffSfx);
  co_await GlideToCell(this, start, m_goToTargetDirection, engine::Ease::InOutQuad);
}

Routine DragonflyBubble::HopOnBubble() {
  if (auto* art = Art()) {
    constexpr float kHeadUp = -90;
    art->ChangePose(DragonflyBubbleArtPoolable::kHopping);
    // Clears the turn and mirroring left by FaceTarget. It has to come before the next two calls,
    // or it would wipe them as well.
    art->GetTransform().Reset();
    art->GetTransform().SetLocalRotation(kHeadUp);
    art->GetTransform().SetLocalPosition(m_hopDisplacement);
  }
  co_await engine::Seconds(m_waitBeforePop);
}

IBubble* DragonflyBubble::PopGroupOf(IBubble& target) {
  auto group = GetConnectedBubblesWithSameColor(&target, GetBubbleColorMask());
  // Another dragonfly in the group is kept out of the match. If nothing is left, PopMatch gets an
  // empty list and the answer is null.
  std::erase_if(group, [](const shooter::BubbleDistance& member) { return IsDragonfly(member.bubble); });
  PopMatch(group);
  return group.empty() ? nullptr : group.back().bubble;
}

// Each step may send the target back to the pool.
void DragonflyBubble::PopObstacle(BubbleRef target) {
  // A target above layer 0 takes the bubble under it along, which pops first, while the target's
  // position can still be read.
  if (target->Layer() != 0)
    if (IBubble* under = Board()->GetCell(target->Position(), 0)) under->Pop();
  if (target && target->IsChainable()) target->Activate();
  if (target) target->Pop();
}

// --- its looks ---

DragonflyBubbleArtPoolable* DragonflyBubble::Art() const {
  return BubbleArt() ? BubbleArt()->Get<DragonflyBubbleArtPoolable>() : nullptr;
}

DragonflyBubbleArtPoolable* DragonflyBubble::ShowArt(const Prefab& prefab) {
  SetArt(prefab, ArtPlacement());
  auto* art = Art();
  if (art) art->SetColor(GetBubbleColorMask());
  return art;
}

void DragonflyBubble::SetBubbleColorMask(BubbleColorMask mask) {
  BaseBubble::SetBubbleColorMask(mask);
  if (auto* art = Art()) art->SetColor(mask);
}

Routine DragonflyBubble::PopAnimationSequence() {
  if (!IsOnScreen() || !PopEffectPrefab()) co_return;
  PlayPopSfx();
  Vanish();
  // As its art, the effect goes back to the pool with it.
  auto* art = ShowArt(PopEffectPrefab());
  if (!art) co_return;
  // The effect is new art and knows nothing of the earlier turn, so it gets the direction kept
  // from take-off; a dragonfly that never flew has (0, 0) here.
  art->SetRotationViaNormal(m_worldPathDirection);
  co_await art->PlayFlyAnim();
}

}  // namespace game
