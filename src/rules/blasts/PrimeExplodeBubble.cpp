#include "rules/blasts/PrimeExplodeBubble.h"

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/board/BubbleSearch.h"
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
  BaseBubble::Fields(f);
  f("m_explosionEffectPrefab", m_explosionEffectPrefab);
  f("m_explodeSfx", m_explodeSfx);
  f("m_aoeExplodeDelay", m_aoeExplodeDelay);
}

const shooter::BubbleProperties& PrimeExplodeBubble::KeyAndPropertyNameMapping() const {
  using Own = PrimeExplodeBubble;
  static const shooter::BubbleProperties mapping =
      BaseBubble::KeyAndPropertyNameMapping() +
      shooter::BubbleProperties{shooter::Property<&Own::Primed, &Own::SetPrimed>("primed")};
  return mapping;
}

void PrimeExplodeBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  m_isTouchedByThrownBubble = false;
  m_artAnimator = BubbleArt() ? BubbleArt()->GetInChildren<engine::Animator>() : nullptr;
  if (!m_artAnimator) engine::Log::Error("PrimeExplodeBubble was expecting an animator on it's art!");
  SetPrimed(false);
}

void PrimeExplodeBubble::SetPrimed(bool primed) {
  m_primed = primed;
  if (m_artAnimator) m_artAnimator->SetBool("primed", primed);
}

void PrimeExplodeBubble::OnBubbleTouchAfterActivation(IBubble*) {
  if (m_isTouchedByThrownBubble && !IsDropped() && !IsPopped() && IsPoppable()) Activate();
}

void PrimeExplodeBubble::Activate() {
  if (m_primed && Board()) Explode();
  SchedulePop(0, false);
  BaseBubble::Activate();
}

void PrimeExplodeBubble::Explode() {
  for (shooter::VectorHex cell : Position().GetInRange(kBlastRadius)) {
    if (!Board()->IsValidGridPosition(cell)) continue;
    for (IBubble* bubble : shooter::BoardSnapshot(*Board(), cell))
      if (bubble != this) PopByBlast(*bubble, m_aoeExplodeDelay);
  }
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
    co_await PlayEffect(m_explosionEffectPrefab);
  } else {
    LogIt::Error(this, "null popEffect");
  }
}

}  // namespace game
