#pragma once

#include "engine/base/Event.h"
#include "engine/objects/GameObject.h"

namespace engine {
class ParticleSystem;
}

namespace game {

// Pulls the particles of the effect on its object to a target, hardly at first and fully as their life ends.
class ParticleTarget : public engine::Component {
 public:
  engine::Ref<engine::GameObject> targetTransform;
  // The first of them is there. Once in the component's life, and not before somebody listens.
  engine::Event<> ParticleReachedTarget;

  void FireCallback();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  bool useWorldSpace = false;  // The particles stay behind when the effect moves.
  engine::Ref<engine::ParticleSystem> particles_;
  bool m_firedCallback = false;
};

}  // namespace game
