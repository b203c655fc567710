/*
 * Moves a freeze ball through its two flights. In the cast the bubble keeps its cell and just its
 * art travels from the boss's place, after which the ball takes layer 0 from the bubble beneath
 * it. When dropped, the bubble itself flies to the boss, makes him react and reports its arrival.
 * CastAnimationCompleted tells whoever waits that a cast has ended, also when it was cut short.
 */
#include "rules/bosses/FreezeBallBubble.h"

#include <cmath>
#include <numbers>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/loading/LevelEditorScene.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "rules/bosses/BossAnimationController.h"
#include "ui/audio/AudioManager.h"
#include "ui/widgets/SetSortingLayer.h"

namespace game {

using engine::Routine;
using engine::Time;
using engine::Vec2;

ENGINE_COMPONENT(FreezeBallArtPoolable);
ENGINE_COMPONENT(FreezeBallBubble);

namespace {
constexpr float kUnseen = 0.00001f;
constexpr float kLatestStart = 0.4f;
}  // namespace

void FreezeBallArtPoolable::Fields(engine::Fields& f) {
  BubbleArtPoolable::Fields(f);
  f("FreezeBubbleEffect", FreezeBubbleEffect);
}

void FreezeBallBubble::Fields(engine::Fields& f) {
  MovingVuvavedBubble::Fields(f);
  f("viewportCastSource", viewportCastSource);
  f("m_freezeBallReleaseClip", m_freezeBallReleaseClip);
  f("m_freezeBallLandClip", m_freezeBallLandClip);
  f("m_arriveDistance", m_arriveDistance);
  f("castTravelTotalTime", castTravelTotalTime);
  f("timeTravelToBoss", timeTravelToBoss);
}

void FreezeBallBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p("layer", layer_);
}

void FreezeBallBubble::OnSpawn() {
  MovingVuvavedBubble::OnSpawn();
  // Bubbles are reused, so listeners of an earlier cast have to go. Outside the level editor the
  // art is then shrunk until the cast begins; in the editor it is shown at full size.
  CastAnimationCompleted.Clear();
  layer_ = 1;
  awaitsCast_ = !IsInLevelEditor();
  ArtPlacement()->transform.Reset();
  if (!IsInLevelEditor()) ArtPlacement()->transform.SetLocalScale(kUnseen);
  SetEffectShown(IsInLevelEditor());
}

void FreezeBallBubble::OnDisable() {
  // A ball that is disabled in mid-cast still reports, or those who wait for it would wait on.
  EndCast();
  MovingVuvavedBubble::OnDisable();
}

void FreezeBallBubble::SetEffectShown(bool isShown) {
  const auto* art = BubbleArt() ? BubbleArt()->Get<FreezeBallArtPoolable>() : nullptr;
  if (art && art->FreezeBubbleEffect) return art->FreezeBubbleEffect->SetActive(isShown);
  if (isShown) LogIt::Error(this, "null m_effectParticle");
}

Vec2 FreezeBallBubble::BossPlace() const {
  const engine::Camera* camera = engine::Camera::Main();
  return camera ? camera->ViewportToWorld(viewportCastSource) : Vec2{};
}

void FreezeBallBubble::PlayCastAnimation() {
  awaitsCast_ = false;
  // No routine is started on an inactive object, so the cast counts as completed at once. A second
  // call during a cast does nothing.
  if (!Object().IsActive()) return CastAnimationCompleted(this);
  if (!std::exchange(isBeingCast_, true)) StartRoutine(CastRoutine());
}

Routine FreezeBallBubble::CastRoutine() {
  if (!BubbleArt()) {
    LogIt::Error(this, "null bubbleArt or bubbleArt.transform");
  } else if (!engine::Camera::Main()) {
    LogIt::Error(this, "null Camera.main or transform");
  } else {
    co_await FlyIn();
  }
  // Puts the art in its place at full size, also when an error above has skipped the flight.
  ArtPlacement()->transform.Reset();
  co_await engine::NextFrame();
  // The ball may have been dropped during the flight, and then it must leave the cell as it is.
  if (!IsDropped()) RemoveBubbleUnderneathAndSetLayerToZero();
  EndCast();
}

Routine FreezeBallBubble::FlyIn() {
  AudioManager::Instance().PlaySoundEffect(m_freezeBallReleaseClip);
  // A random delay of up to 0.4 seconds keeps balls that are cast together from flying in step.
  co_await engine::Seconds(engine::Random::Shared().Float(0, kLatestStart));
  // In the ball's own space, so that the art is home at zero.
  const Vec2 start = GetTransform().ToLocal(BossPlace());
  bool hasArrived = false;
  for (float time = 0; time <= castTravelTotalTime; time += Time::Delta()) {
    // Fast at first, then slowing: halfway through the time the sine is about 0.71, so 29% of the
    // way is left and the art has 71% of its size.
    const float share = std::sin(time / castTravelTotalTime * std::numbers::pi_v<float> / 2);
    const Vec2 wayLeft = start * (1 - share);
    ArtPlacement()->transform.SetLocalPosition({wayLeft, 0});
    ArtPlacement()->transform.SetLocalScale(std::max(share, kUnseen));
    SetEffectShown(time > 0.2f);
    // Sounds once, shortly before the end. With the default values and a start 5 units away, that
    // is when the share passes 0.98, after about 0.87 seconds.
    if (std::hypot(wayLeft.x, wayLeft.y) < m_arriveDistance && !std::exchange(hasArrived, true))
      AudioManager::Instance().PlaySoundEffect(m_freezeBallLandClip);
    co_await engine::NextFrame();
  }
}

void FreezeBallBubble::EndCast() {
  // Clearing the flag first gives one report per cast, whether the routine or OnDisable gets here
  // first.
  if (std::exchange(isBeingCast_, false)) CastAnimationCompleted(this);
}

void FreezeBallBubble::RemoveBubbleUnderneathAndSetLayerToZero() {
  shooter::IBoard* board = Board();
  if (layer_ == 0 || !board) return;
  const shooter::VectorHex cell = Position();
  if (IBubble* underneath = board->GetCell(cell, 0)) {
    board->RemoveCell(cell, 0);
    ReturnToPool(underneath);
  }
  // The exchange passes the old layer to RemoveCell and has Layer() answer 0 before the ball is
  // set into the cell again.
  board->RemoveCell(cell, std::exchange(layer_, 0));
  board->SetCell(cell, this, 0);
}

Routine FreezeBallBubble::DropSequenceRoutine() {
  co_await Fall();
  co_await TweenToBossRoutine();
  auto* boss = engine::FindFirst<BossAnimationController>();
  boss ? boss->GetHit() : LogIt::Error(this, "null bossAnim");
  // Sent even when no boss was found, since the shooter announces the new life on this event.
  DispatchReachedTargetEvent();
  co_await PopAnimationSequence();
  DispatchEnd();
}

Routine FreezeBallBubble::TweenToBossRoutine() {
  if (BubbleArt()) BubbleArt()->GetOrAdd<SetSortingLayer>().SetLayer("Foreground");
  const Vec2 target = BossPlace();
  const float depth = GetTransform().Position().z;
  for (float time = 0; time <= timeTravelToBoss; time += Time::Delta()) {
    const engine::Vec3 at = GetTransform().Position();
    // Starts at about 0.001, is 0.03 at half time and 1 at the end. It is applied to the present
    // position, not to the start, so the pull adds up from frame to frame.
    const float pull = std::exp2(10 * (time / timeTravelToBoss - 1));
    GetTransform().SetPosition({std::lerp(at.x, target.x, pull), std::lerp(at.y, target.y, pull), depth});
    co_await engine::NextFrame();
  }
  // The last frame may fall short of the full time, so the target is set exactly.
  GetTransform().SetPosition({target, depth});
}

}  // namespace game
