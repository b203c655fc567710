/*
 * Feeds the animator a weighted random idle number on each fixed step in which it rests in
 * "Empty".
 */
#include "content/characters/TrappedWumpleAnimationController.h"

#include <numeric>

#include "engine/animation/Animator.h"
#include "engine/data/Random.h"

namespace game {

ENGINE_COMPONENT(TrappedWumpleAnimationController);

void TrappedWumpleAnimationController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_trappedWumpleAnimator", m_trappedWumpleAnimator);
  f("idleWeights", idleWeights);
}

void TrappedWumpleAnimationController::OnFixedUpdate() {
  engine::Animator* animator = m_trappedWumpleAnimator.Get();
  // During a transition nothing is drawn, so an idle that is already starting keeps its number.
  if (animator && !animator->IsInTransition() && animator->IsInState("Empty"))
    animator->SetInt("WhichIdle", PickIdle());
}

int TrappedWumpleAnimationController::PickIdle() const {
  // With weights 2, 3 and 5, a ticket of 4 drops to 2, then to -1, which picks index 1.
  int ticket = engine::Random().Int(0, std::accumulate(idleWeights.begin(), idleWeights.end(), 0));
  for (int index = 0; index < std::ssize(idleWeights); ++index) {
    ticket -= idleWeights[index];
    if (ticket < 0) return index;
  }
  // Reached with an empty list, among others.
  return 0;
}

}  // namespace game
