/*
 * A bubble that changes with its primed flag. SetPrimed() is the one place that writes the flag,
 * and it passes it on to the art's animator. The flag then decides which cells are blasted and
 * which pop animation runs.
 */
#include "rules/blasts/PrimeExplodeBubble.h"

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/objects/GameObject.h"
#include "engine/resources/Template.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(PrimeExplodeBubble);

void PrimeExplodeBubble::Fields(engine::Fields& f) {
  BlastBubble::Fields(f);
  f("m_explosionEffectPrefab", m_explosionEffectPrefab);
  f("m_explodeSfx", m_explodeSfx);
  f("m_aoeExplodeDelay", m_aoeExplodeDelay);
}

void PrimeExplodeBubble::KeyAndPropertyNameMapping(shooter::BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p("primed", *this, &PrimeExplodeBubble::Primed, &PrimeExplodeBubble::SetPrimed);
}

void PrimeExplodeBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  m_artAnimator = BubbleArt() ? BubbleArt()->GetInChildren<engine::Animator>() : nullptr;
  if (!m_artAnimator) engine::Log::Error("PrimeExplodeBubble was expecting an animator on it's art!");
  // Comes after the animator is found, so that the art of a bubble that is spawned again loses its
  // primed look as well.
  SetPrimed(false);
}

void PrimeExplodeBubble::SetPrimed(bool primed) {
  m_primed = primed;
  if (m_artAnimator) m_artAnimator->SetBool("primed", primed);
}

std::vector<shooter::VectorHex> PrimeExplodeBubble::CellsInReach() const {
  constexpr int kRadius = 2;
  // An unprimed one reaches no cells, so it takes nothing along.
  return m_primed ? Position().GetInRange(kRadius) : std::vector<shooter::VectorHex>();
}

engine::Routine PrimeExplodeBubble::PopAnimationSequence() {
  if (!m_primed) {
    // One that falls is heard from below the screen, too.
    if (IsDropped() && !IsOnScreen()) PlayPopSfx();
    co_await BaseBubble::PopAnimationSequence();
    co_return;
  }
  if (m_explodeSfx) AudioManager::Instance().PlaySoundEffect(m_explodeSfx);
  Vanish();
  if (m_explosionEffectPrefab) {
    // The sequence lasts as long as the effect does. With no prefab it ends right after the bubble
    // has vanished.
    co_await PlayEffect(m_explosionEffectPrefab);
  } else {
    LogIt::Error(this, "null popEffect");
  }
}

}  // namespace game
