/*
 * Works out which objects a super will strike on its way, and pops them once it touches one of
 * them in flight. The preview's search walks ahead in short steps and turns at walls; its result
 * has to be in BubblesToPop before the flight. Activate() starts the watch, each physics step then
 * sweeps the stretch just flown, and the first touch of a marked object starts the pops. End()
 * closes a flight in which that hasn't happened.
 */
#include "rules/supers/BounceSuperBubble.h"

#include <algorithm>
#include <array>

#include "BubbleShooterFramework/board/BubbleSearch.h"
#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Time.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"
#include "ui/screen/ScreenShake.h"

namespace game {

using engine::CastHit;
using engine::Vec2;

ENGINE_COMPONENT(BounceSuperBubble);

namespace {

std::span<CastHit> Sweep(Vec2 from, Vec2 way, float radius, int layer, std::span<CastHit> hits) {
  // The result is a view of the filled part of the caller's buffer, so the next sweep into the
  // same buffer overwrites it.
  return hits.first(
      engine::Physics::CircleCast(from, radius, way.Normalized(), way.Length(), engine::Layers(layer), hits));
}

bool Holds(const BounceSuperBubble::Objects& objects, const engine::GameObject* object) {
  return std::ranges::any_of(objects, [=](const auto& each) { return each.Get() == object; });
}

}  // namespace

BounceSuperBubble::Objects BounceSuperBubble::GetListOfAffectedObjects(
    Vec2 currentPosition, Vec2 forwardPosition, Vec2 aimDirection, const shooter::IBoard& board,
    std::span<CastHit> preAllocatedResults) {
  constexpr float kNoLength = 1e-5f, kRounding = 1e-3f;
  Objects affected;
  // With steps of 0.5 the total runs from 0 to 5, which makes eleven sweeps. The rounding
  // allowance keeps the last one from being lost to small errors in the summed lengths.
  for (float total = 0; total + 1 <= SUPER_DISTANCE + kRounding;
       forwardPosition = currentPosition + aimDirection) {
    const Vec2 step = forwardPosition - currentPosition;
    auto sweep = [&](int layer) {
      return Sweep(forwardPosition, step, board.CellRadius(), layer, preAllocatedResults);
    };
    for (int layer : {shooter::kBoardLayer, shooter::kSinkHoleLayer, shooter::kFoamLayer})
      for (const CastHit& hit : sweep(layer))
        if (!Holds(affected, hit.object)) affected.emplace_back(hit.object);
    // A step without length would never raise the total, and the loop wouldn't end. The sweep
    // comes first, so what lies at this spot is still found.
    if (step.Length() <= kNoLength) break;

    // A wall that it is leaving behind doesn't turn it again.
    const bool meetsWall = std::ranges::any_of(sweep(shooter::kWallLayer), [&](const CastHit& wall) {
      // The product is positive if the wall lies on the side it is flying to. With the wall 1 to
      // the right, a step of 0.5 gives 0.5 and turns it; on the way back, -0.5 gives -0.5 and
      // doesn't.
      return (wall.object->transform.Position().x - forwardPosition.x) * step.x > 0;
    });
    if (meetsWall) aimDirection = Vec2{-aimDirection.x, aimDirection.y}.Normalized() * kStep;
    // After a wall the way goes on from the old position, not from the one at the wall. From (0,
    // 0) with a step of (0.3, 0.4) it moves to (-0.3, 0.4), and the next sweep starts at (-0.6,
    // 0.8).
    currentPosition = meetsWall ? currentPosition + aimDirection : forwardPosition;
    total += step.Length();
  }
  return affected;
}

BounceSuperBubble::Objects BounceSuperBubble::FindTargets(Vec2 legStart, Vec2 legEnd,
                                                          const shooter::IBoard& board) {
  // Only the direction of the leg matters, not its length: the search begins where the leg ends.
  const Vec2 step = (legEnd - legStart).Normalized() * kStep;
  std::array<CastHit, kMostHitsInAStep> hits;
  return GetListOfAffectedObjects(legEnd - step, legEnd, step, board, hits);
}

void BounceSuperBubble::Fields(engine::Fields& f) {
  BaseSuperBubble::Fields(f);
  f("m_launchSfx", m_launchSfx);
  f("m_bubblePopDelay", m_bubblePopDelay);
  f("m_perBubbleDelay", m_perBubbleDelay);
  f("m_screenshakeIntensity", m_screenshakeIntensity);
}

void BounceSuperBubble::OnSpawn() {
  BaseSuperBubble::OnSpawn();
  BubblesToPop.clear();
  isOn_ = isDone_ = false;
}

void BounceSuperBubble::NotifyShot() {
  if (m_launchSfx) AudioManager::Instance().PlaySoundEffect(m_launchSfx);
}

void BounceSuperBubble::Activate() {
  AnnounceSuperActivated();
  BaseBubble::Activate();
  isDone_ = false;
  isOn_ = true;
  // The first sweep starts from here; an older position would make it cross bubbles that were
  // never on the way.
  lastPos_ = GetTransform().Position();
}

void BounceSuperBubble::OnFixedUpdate() {
  if (!isOn_) return;
  ScreenShake::Screenshake(m_screenshakeIntensity * engine::Time::Delta());
  if (HasTouchedTarget()) StartPoppingBubbles();
}

// Sweeps the whole stretch since the last call, so a fast flight can't jump over a bubble. The
// position is stored before the board is checked, which keeps it current in any case.
bool BounceSuperBubble::HasTouchedTarget() {
  const Vec2 position = GetTransform().Position();
  const Vec2 from = std::exchange(lastPos_, position);
  if (!Board()) return false;
  std::array<CastHit, 5> hits;
  // Foam is left out: it can be marked and pops with the others, but touching it doesn't start the
  // pops.
  for (int layer : {shooter::kBoardLayer, shooter::kSinkHoleLayer})
    for (const CastHit& hit : Sweep(from, position - from, Board()->CellRadius(), layer, hits))
      if (Holds(BubblesToPop, hit.object)) return true;
  return false;
}

void BounceSuperBubble::StartPoppingBubbles() {
  // Cleared first, so that the next physics step doesn't start the pops again.
  isOn_ = false;
  SchedulePop(m_bubblePopDelay, false);
  float delay = 0;
  // The list is taken out before the loop, so nothing that a pop does to BubblesToPop can disturb
  // it. With a delay of 0.02 the pops are due at 0, 0.02, 0.04 and so on; an entry that has gone
  // still uses up its turn.
  for (const auto& object : std::exchange(BubblesToPop, {})) {
    const float due = std::exchange(delay, delay + m_perBubbleDelay);
    auto* bubble = object ? object->Get<BaseBubble>() : nullptr;
    if (bubble && bubble != this) shooter::PopByBlast(*bubble, due);
  }
}

void BounceSuperBubble::End() {
  // Its last stretch, as through a single row below the ceiling, may lie between two physics steps.
  if (isOn_ && HasTouchedTarget()) return StartPoppingBubbles();
  // Gets here when the pops have already started or no marked bubble was touched. Only the super's
  // own pop is scheduled.
  isOn_ = false;
  SchedulePop(m_bubblePopDelay, false);
}

engine::Routine BounceSuperBubble::PopAnimationSequence() {
  // Set before the animation plays, so the super counts as done without waiting for its end.
  isDone_ = true;
  co_await BaseBubble::PopAnimationSequence();
}

}  // namespace game
