/*
 * Plays a pooled particle effect and, if autoDestroy is set, removes it when the particles are
 * done. OnSpawn starts it only when the particle system has playOnCreate; otherwise someone has to
 * call Play. Without a particle system, spawning, playing and despawning do nothing here.
 */
#include "BubbleShooterFramework/effects/ParticleEffectPoolable.h"

#include "engine/animation/ParticleSystem.h"
#include "engine/objects/World.h"
#include "foundation/pool/PoolManager.h"

namespace shooter {

ENGINE_COMPONENT(ParticleEffectPoolable);

void ParticleEffectPoolable::Fields(engine::Fields& f) {
  BasePoolable::Fields(f);
  f("autoDestroy", autoDestroy);
  f("poolOnDestroy", poolOnDestroy);
}

engine::ParticleSystem* ParticleEffectPoolable::GetParticleSystem() {
  if (!particleSystem_)
    particleSystem_ = Object().GetInChildren<engine::ParticleSystem>(engine::Inactive::Include);
  return particleSystem_.Get();
}

void ParticleEffectPoolable::OnSpawn() {
  engine::ParticleSystem* particles = GetParticleSystem();
  if (!particles) return;
  particles->Simulate(0);
  if (particles->playOnCreate) Play(true);
}

void ParticleEffectPoolable::OnDespawn() {
  if (engine::ParticleSystem* particles = GetParticleSystem()) particles->Stop();
}

void ParticleEffectPoolable::Play(bool withChildren) {
  engine::ParticleSystem* particles = GetParticleSystem();
  if (!particles) return;
  particles->Play(withChildren);
  // A second Play replaces the earlier watch, so two routines never try to end the same effect.
  watch_.Stop();
  if (autoDestroy) watch_ = StartRoutine(EndWhenFinished());
}

engine::Routine ParticleEffectPoolable::EndWhenFinished() {
  while (particleSystem_ && particleSystem_->IsPlaying()) co_await engine::NextFrame();
  // Going back to the pool needs a prefab as well; an effect without one is destroyed even if
  // poolOnDestroy is set.
  if (poolOnDestroy && prefab) {
    PoolManager::PoolObject(this);
  } else {
    engine::Destroy(&Object());
  }
}

}  // namespace shooter
