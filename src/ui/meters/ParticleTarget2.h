#pragma once

#include <string>
#include <vector>

#include "engine/animation/ParticleSystem.h"

namespace game {

// Pulls the particles of the effect on its object to a target, and child effects as a whole.
class ParticleTarget2 : public engine::Component {
 public:
  // The first of them is there; once for each Init.
  engine::Event<> ParticleReachedTarget;

  // For another round.
  void Init();
  // Where the particles go when no object was named.
  engine::GameObject* TargetAlt() const { return m_targetAlt.Get(); }
  void SetTargetAlt(engine::GameObject* target);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void Aim(engine::GameObject* target);
  // By so much of the way left as this frame adds, so that the frame rate makes no difference.
  void Pull(engine::ParticleSystem& child);
  void Arrived();

  std::string heroName;
  engine::Ref<engine::GameObject> m_targetAlt;
  std::vector<engine::Ref<engine::ParticleSystem>> childParticleSystems;
  float lifeOffSet = 1;  // How long the way takes, against the life of a particle.

  engine::Ref<engine::ParticleSystem> particles_;
  engine::Ref<engine::GameObject> targetTransform;
  double m_startTime = 0;
  bool m_firedCallback = false;
};

}  // namespace game
