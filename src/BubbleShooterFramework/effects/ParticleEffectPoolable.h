#pragma once

#include "foundation/pool/BasePoolable.h"

namespace engine {
class ParticleSystem;
}

namespace shooter {

// An effect of particles from the pool, which can go back there by itself.
class ParticleEffectPoolable : public BasePoolable {
 public:
  engine::ParticleSystem* GetParticleSystem();
  void Play(bool withChildren);

  void OnSpawn() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 private:
  engine::Routine EndWhenFinished();

  bool autoDestroy = false;    // Once it has played.
  bool poolOnDestroy = false;  // Back to the pool instead.
  engine::Ref<engine::ParticleSystem> particleSystem_;
  engine::RoutineHandle watch_;
};

}  // namespace shooter
