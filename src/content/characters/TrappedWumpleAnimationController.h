#pragma once

#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Animator;
}

namespace game {

// Picks by weight how a trapped character idles next, whenever its animator stands in the state "Empty".
class TrappedWumpleAnimationController : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnFixedUpdate() override;

 private:
  int PickIdle() const;

  engine::Ref<engine::Animator> m_trappedWumpleAnimator;
  std::vector<int> idleWeights;
};

}  // namespace game
