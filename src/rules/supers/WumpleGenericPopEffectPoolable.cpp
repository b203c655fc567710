/*
 * Reports that the particles of a pop have come to their target, once for each target given.
 * InitTarget sets hasTarget, and the first arrival, or else the despawn, clears it and raises the
 * event.
 */
#include "rules/supers/WumpleGenericPopEffectPoolable.h"

#include <utility>

#include "engine/objects/GameObject.h"
#include "ui/meters/ParticleTarget2.h"

namespace game {

ENGINE_COMPONENT(WumpleGenericPopEffectPoolable);

void WumpleGenericPopEffectPoolable::Fields(engine::Fields& f) {
  ParticleEffectPoolable::Fields(f);
  f("m_particleTarget", m_particleTarget);
}

void WumpleGenericPopEffectPoolable::OnSpawn() {
  ParticleEffectPoolable::OnSpawn();
  if (!m_particleTarget) return;
  // InitTarget switches this object off when there is no target, so it is switched on again for
  // the next use.
  m_particleTarget->Object().SetActive(true);
  m_particleTarget->ParticleReachedTarget.Add(this, &WumpleGenericPopEffectPoolable::OnParticleReachedTarget);
}

void WumpleGenericPopEffectPoolable::OnDespawn() {
  ParticleEffectPoolable::OnDespawn();
  if (m_particleTarget) {
    m_particleTarget->Object().SetActive(true);
    m_particleTarget->SetEnabled(false);
    // Each spawn adds the listener, so it has to go here, or it would pile up as the effect is
    // reused.
    m_particleTarget->ParticleReachedTarget.Remove(this,
                                                   &WumpleGenericPopEffectPoolable::OnParticleReachedTarget);
  }
  // If no particle arrived, whoever waits for the event still gets it now.
  OnParticleReachedTarget();
}

void WumpleGenericPopEffectPoolable::InitTarget(engine::GameObject* target) {
  // Set even without m_particleTarget: such an effect reports when it despawns.
  hasTarget = target != nullptr;
  if (!m_particleTarget) return;
  m_particleTarget->Object().SetActive(hasTarget);
  m_particleTarget->SetEnabled(true);
  m_particleTarget->SetTargetAlt(target);
}

bool WumpleGenericPopEffectPoolable::IsUnderWay() const {
  if (!m_particleTarget || !m_particleTarget->Object().IsActive()) return false;
  const auto* particles = m_particleTarget->Object().Get<engine::ParticleSystem>();
  return particles && particles->IsPlaying();
}

void WumpleGenericPopEffectPoolable::OnParticleReachedTarget() {
  // The flag is cleared before the event is raised, so further particles, or a despawn that a
  // listener causes, don't report again.
  if (std::exchange(hasTarget, false)) EffectReachedTarget();
}

}  // namespace game
