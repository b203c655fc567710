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

void Burst(engine::Vec2 from, engine::Vec2 to, float radius) {
  std::array<engine::CastHit, 25> hits;
  const engine::Vec2 way = to - from;
  const int count =
      engine::Physics::CircleCast(from, radius, way, way.Length(), engine::Layers(kFoamLayer), hits);
  for (int i = 0; i < count; ++i) {
    auto* foam = hits[i].object->Get<FoamBubble>();
    if (foam && foam->IsOnBoard() && !foam->IsLeaving()) foam->Pop();
  }
}

}  // namespace

void FoamBubble::OnTurnStart() {
  // Where the casts of shots don't see it.
  Object().SetLayer(kFoamLayer);
}

void FoamBubble::OnBubbleThrown(IBubble* bubble) {
  if ((following.IsRunning() && followedShot == bubble) || !Board()) return;
  ForgetShot();
  followedShot = bubble;
  following = engine::StartRoutine(FollowShot(bubble));
}

void FoamBubble::ForgetShot() {
  followedShot = nullptr;
  following.Stop();
}

engine::Routine FoamBubble::FollowShot(engine::Ref<IBubble> shot) {
  engine::Vec2 last = shot->GetGameObject().transform.Position();
  const float radius = shot->Board() ? shot->Board()->CellRadius() : 0.5f;
  while (true) {
    co_await engine::FixedStep();
    // No foam may be left to hear where it lands.
    if (!shot || shot->IsOnBoard() || shot->IsLeaving() || !shot->GetGameObject().IsActive()) co_return;
    const engine::Vec2 now = shot->GetGameObject().transform.Position();
    if (now != last) Burst(last, now, radius);
    last = now;
  }
}

}  // namespace shooter
