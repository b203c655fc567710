/*
 * Hands the effect on its object a target at each update and passes on the first arrival of a
 * particle.
 */
#include "foundation/objects/ParticleTarget.h"

#include "engine/animation/ParticleSystem.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(ParticleTarget);

void ParticleTarget::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("targetTransform", targetTransform);
  f("useWorldSpace", useWorldSpace);
}

void ParticleTarget::OnCreate() {
  particles_ = Object().Get<engine::ParticleSystem>();
  // particles_ stays null from here on, which is why the later methods test it.
  if (!particles_) return LogIt::Error(this, Object().Name() + " has no particles");
  if (useWorldSpace) particles_->settings.worldSpace = true;
  particles_->ParticleArrived.Add(this, &ParticleTarget::FireCallback);
}

void ParticleTarget::OnUpdate() {
  // Set anew each time, so a changed target takes hold at the next update.
  if (particles_) particles_->SetTarget(targetTransform.Get());
}

void ParticleTarget::OnDisable() {
  if (particles_) particles_->SetTarget(nullptr);
}

void ParticleTarget::FireCallback() {
  // The flag is touched only if somebody listens, so an unheard arrival doesn't use up the one
  // call. It is set before the handlers run.
  if (ParticleReachedTarget.HasHandlers() && !std::exchange(m_firedCallback, true)) ParticleReachedTarget();
}

}  // namespace game
