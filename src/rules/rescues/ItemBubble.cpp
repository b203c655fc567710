/*
 * Plays out what a freed Pomble does between falling and vanishing. DropSequenceRoutine awaits the
 * growth, Hop and FlyTo one after another, then takes the art away and ends. The target is the
 * shared objectiveIcon, and each stage starts from the position and scale that the one before has
 * left. The figure itself is reached through Pomble(), and its steps are skipped where that gives
 * null.
 */
#include "rules/rescues/ItemBubble.h"

#include <cmath>
#include <numbers>

#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "rules/rescues/RescueArt.h"
#include "ui/audio/AudioManager.h"

namespace game {

using engine::Routine;
using engine::Time;

ENGINE_COMPONENT(ItemBubble);

namespace {
constexpr float kFreedScale = 1.5f, kArrivalScale = 0.67f;
}

void ItemBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_collectedSfx", m_collectedSfx);
  f("m_xCurve", m_xCurve);
  f("m_yCurve", m_yCurve);
}

void ItemBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p("item", item);
}

void ItemBubble::SetBubbleColorMask(shooter::BubbleColorMask mask) {
  LogIt::Error(this, "Food Bubble is ignoring bubbleColorMask " + std::string(engine::EnumName(mask)));
}

PombleBubbleArtPoolable* ItemBubble::Pomble() const {
  return BubbleArt() ? BubbleArt()->Get<PombleBubbleArtPoolable>() : nullptr;
}

void ItemBubble::HandleZOrderingOnBoard() {
  if (auto* pomble = Pomble()) pomble->SetToBoardForeground();
}

Routine ItemBubble::DropSequenceRoutine() {
  constexpr float kGrowSeconds = 0.2f;
  Object().SetLayer(shooter::kFallingLayer);
  StartRoutine(PlayEffect(PopEffectPrefab()));
  for (float time = 0; time < kGrowSeconds; time += Time::Delta()) {
    // After 0.1 of the 0.2 seconds the scale is 1.25. The loop leaves before the end value, so
    // kFreedScale is set outright below it; FlyTo shrinks from that same value.
    GetTransform().SetLocalScale(std::lerp(1.f, kFreedScale, time / kGrowSeconds));
    co_await engine::NextFrame();
  }
  GetTransform().SetLocalScale(kFreedScale);
  if (auto* pomble = Pomble()) {
    pomble->SetToUIForeground();
    pomble->PlayFreeAnimation();
  }
  co_await engine::Seconds(0.5f);
  co_await Hop();
  co_await FlyTo(objectiveIcon);
  // Reached without an icon too, since FlyTo then returns at once, so DispatchEnd still comes.
  if (m_collectedSfx) AudioManager::Instance().PlaySoundEffect(m_collectedSfx);
  SetArt(nullptr, ArtPlacement());
  DispatchEnd();
}

Routine ItemBubble::Hop() {
  const engine::Vec3 start = GetTransform().Position();
  for (float time = 0; time < 1; time += Time::Delta()) {
    // Two full waves in a second: 0.125 up at 0.125 s, as far down at 0.375 s.
    GetTransform().SetPosition(
        {start.x, start.y + 0.125f * std::sin(4 * std::numbers::pi_v<float> * time), start.z});
    co_await engine::NextFrame();
  }
  GetTransform().SetPosition(start);
}

Routine ItemBubble::FlyTo(engine::Ref<engine::GameObject> icon) {
  constexpr float kSeconds = 1.25f;
  const engine::Vec3 start = GetTransform().Position();
  // The icon is tested and its place read anew in each frame, so a moving icon is followed and a
  // lost one ends the flight.
  for (float t = 0; icon && t < 1; t += Time::Delta() / kSeconds) {
    const engine::Vec3 target = icon->transform.Position();
    GetTransform().SetPosition({std::lerp(start.x, target.x, m_xCurve.Evaluate(t)),
                                std::lerp(start.y, target.y, m_yCurve.Evaluate(t)), start.z});
    GetTransform().SetLocalScale(std::lerp(kFreedScale, kArrivalScale, t));
    co_await engine::NextFrame();
  }
  if (icon) GetTransform().SetPosition(icon->transform.Position());
}

}  // namespace game
