/*
 * Moves a figure's art between the layers of the board and those of the HUD, and keeps its idle
 * clips going. A spawn starts the default clip and hooks up OnCompleted, which picks the next clip
 * whenever one ends, so the idling feeds itself. For the Pomble, isIdling_ breaks that chain once
 * it is freed or despawned.
 */
#include "rules/rescues/RescueArt.h"

#include "engine/animation/SkeletonPlayer.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(PombleBubbleArtPoolable);
ENGINE_COMPONENT(RainbowChestBubbleArt);

namespace {

constexpr int kUiLayer = 5;

bool OneIn(int count) {
  // The odds are one in count only as long as Int leaves out its upper bound.
  return engine::Random::Shared().Int(0, count) == 0;
}

}  // namespace

void RescueArt::SetLayers(int objectLayer, std::string_view sortingLayer) {
  // Inactive children count too: a glass that PlayFreeAnimation has hidden must be on the right
  // layer when it is shown again.
  for (auto* renderer : Object().GetAllInChildren<engine::Renderer>(engine::Inactive::Include)) {
    renderer->Object().SetLayer(objectLayer);
    renderer->SetSortingLayer(sortingLayer);
  }
}

void RescueArt::SetToUIForeground() {
  SetLayers(kUiLayer, "OnTop");
}

void RescueArt::SetToBoardForeground() {
  SetLayers(0, "BoardForeground");
}

void RescueArt::OnDespawn() {
  // The flight has left the art on the HUD's layers; its next use begins on the board.
  SetToBoardForeground();
}

// --- the Pomble ---

void PombleBubbleArtPoolable::Fields(engine::Fields& f) {
  RescueArt::Fields(f);
  f("m_animation", m_animation);
  f("glass", glass);
  f("m_defaultIdleAnimation", m_defaultIdleAnimation);
  f("m_alternateIdleAnimation1", m_alternateIdleAnimation1);
  f("m_alternateIdleAnimation2", m_alternateIdleAnimation2);
  f("m_freeAnimation", m_freeAnimation);
  f("m_freeAnimationLoop", m_freeAnimationLoop);
  f("m_freeSfx", m_freeSfx);
  f("m_freeSfxVolume", m_freeSfxVolume);
}

void PombleBubbleArtPoolable::OnSpawn() {
  isIdling_ = true;
  if (glass) glass->SetActive(true);
  // What follows needs both a renderer and a clip that it could play.
  if (!m_animation || !m_animation->Play(m_defaultIdleAnimation)) return;
  // Neighbours shouldn't breathe in step.
  const float duration = m_animation->Data()->FindAnimation(m_defaultIdleAnimation)->length;
  m_animation->Player()->SetTime(0, engine::Random::Shared().Float(0, duration));
  // OnDespawn leaves the handler in place, so a second spawn must not add it again, or each ending
  // would pick twice.
  m_animation->Player()->Completed.AddIfNew(this, &PombleBubbleArtPoolable::OnCompleted);
}

void PombleBubbleArtPoolable::OnDespawn() {
  isIdling_ = false;
  RescueArt::OnDespawn();
}

void PombleBubbleArtPoolable::OnCompleted(const std::string&) {
  if (!isIdling_) return;
  // The second draw happens only when the first succeeds. With true odds that makes 3/4 for the
  // default clip and 1/8 for each alternative.
  m_animation->Play(!OneIn(4)  ? m_defaultIdleAnimation
                    : OneIn(2) ? m_alternateIdleAnimation1
                               : m_alternateIdleAnimation2);
}

void PombleBubbleArtPoolable::PlayFreeAnimation() {
  // Cleared before Play, so that a clip's end from here on doesn't put an idle clip over the free
  // one.
  isIdling_ = false;
  if (glass) glass->SetActive(false);
  if (m_freeSfx) AudioManager::Instance().PlaySoundEffect(m_freeSfx, m_freeSfxVolume);
  if (!m_animation) return;
  m_animation->Play(m_freeAnimation);
  m_animation->Queue(m_freeAnimationLoop, true);
}

// --- the big bubble ---

void RainbowChestBubbleArt::Fields(engine::Fields& f) {
  RescueArt::Fields(f);
  f("m_rainbowChestAnimation", m_rainbowChestAnimation);
  f("m_defaultIdleAnimation", m_defaultIdleAnimation);
  f("m_alternateIdleAnimation", m_alternateIdleAnimation);
}

void RainbowChestBubbleArt::OnSpawn() {
  if (!m_rainbowChestAnimation || !m_rainbowChestAnimation->Play(m_defaultIdleAnimation)) return;
  m_rainbowChestAnimation->Player()->Completed.AddIfNew(this, &RainbowChestBubbleArt::OnCompleted);
}

void RainbowChestBubbleArt::OnCompleted(const std::string&) {
  m_rainbowChestAnimation->Play(OneIn(4) ? m_alternateIdleAnimation : m_defaultIdleAnimation);
}

}  // namespace game
