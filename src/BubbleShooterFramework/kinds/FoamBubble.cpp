/*
 * Follows the thrown shot through each physics step and pops the foam that it passed.
 * OnBubbleThrown starts a single routine, and its state is shared by all foam bubbles, though each
 * of them gets the events. OnFlightEnded sweeps the last stretch, and a landing or the end of the
 * turn stops the routine.
 */
#include "BubbleShooterFramework/kinds/FoamBubble.h"

#include <array>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "engine/objects/GameObject.h"
#include "engine/physics/Physics.h"

namespace shooter {

ENGINE_COMPONENT(FoamBubble);

namespace {

// One shot at a time, followed for all foam.
engine::Ref<IBubble> followedShot;
engine::RoutineHandle following;
engine::Vec2 sweptTo;

// Bursts what the shot has passed since the last sweep.
void Sweep(const IBubble& shot) {
  const engine::Vec2 now = shot.GetGameObject().transform.Position();
  // Each sweep starts where the one before ended, so no stretch of the way is left out or cast
  // twice.
  const engine::Vec2 from = std::exchange(sweptTo, now);
  const float radius = shot.Board() ? shot.Board()->CellRadius() : 0.5f;
  for (FoamBubble* foam : FoamBubble::FindOnWay(from, now, radius)) foam->Pop();
}

}  // namespace

std::vector<FoamBubble*> FoamBubble::FindOnWay(engine::Vec2 from, engine::Vec2 to, float radius) {
  std::vector<FoamBubble*> found;
  // A cast needs a direction, and a way of no length has none.
  if (from == to) return found;
  const engine::Vec2 way = to - from;
  // One cast reports at most 25 hits.
  std::array<engine::CastHit, 25> hits;
  const int count =
      engine::Physics::CircleCast(from, radius, way, way.Length(), engine::Layers(kFoamLayer), hits);
  for (int i = 0; i < count; ++i) {
    auto* foam = hits[i].object->Get<FoamBubble>();
    if (foam && foam->IsOnBoard() && !foam->IsLeaving()) found.push_back(foam);
  }
  return found;
}

void FoamBubble::OnTurnStart() {
  // Where the casts of shots don't see it.
  Object().SetLayer(kFoamLayer);
}

void FoamBubble::OnBubbleThrown(IBubble* bubble) {
  // Every foam bubble hears of the same throw. The first starts the routine, and the others find
  // it running and leave it alone.
  if ((following.IsRunning() && followedShot == bubble) || !Board()) return;
  ForgetShot();
  followedShot = bubble;
  sweptTo = bubble->GetGameObject().transform.Position();
  following = engine::StartRoutine(FollowShot(bubble));
}

void FoamBubble::OnFlightEnded(IBubble* bubble) {
  // Covers what was flown since the last physics step. Further foam bubbles that call this find no
  // way left to sweep while the shot stays put.
  if (followedShot == bubble) Sweep(*bubble);
}

void FoamBubble::ForgetShot() {
  followedShot = nullptr;
  following.Stop();
}

engine::Routine FoamBubble::FollowShot(engine::Ref<IBubble> shot) {
  while (true) {
    co_await engine::FixedStep();
    // No foam may be left to hear where it lands.
    if (!shot || shot->IsOnBoard() || shot->IsLeaving() || !shot->GetGameObject().IsActive()) co_return;
    Sweep(*shot);
  }
}

}  // namespace shooter
