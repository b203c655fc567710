#pragma once

#include "BubbleShooterFramework/effects/IPopEffectPoolable.h"
#include "BubbleShooterFramework/effects/ParticleEffectPoolable.h"

namespace game {

class ParticleTarget2;

// A pop some of whose particles fly to a target, the super meter. It reports them there once, at the latest
// when it goes back to the pool.
class WumpleGenericPopEffectPoolable : public shooter::ParticleEffectPoolable,
                                       public shooter::IPopEffectPoolable {
 public:
  void InitTarget(engine::GameObject* target) override;
  bool IsUnderWay() const override;

  void OnSpawn() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 private:
  void OnParticleReachedTarget();

  engine::Ref<ParticleTarget2> m_particleTarget;
  bool hasTarget = false;
};

}  // namespace game
