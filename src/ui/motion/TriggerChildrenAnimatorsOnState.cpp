/*
 * When an animator enters a state, fires one trigger on the other animators at and below its
 * object.
 */
#include "engine/animation/Animator.h"
#include "foundation/logging/LogIt.h"

namespace game {

// Lets the animators below follow when its state is entered.
class TriggerChildrenAnimatorsOnState : public engine::AnimatorBehaviour {
 public:
  void Fields(engine::Fields& f) override { f("m_triggerName", m_triggerName); }
  void OnStateEnter(engine::Animator& animator) override {
    if (m_triggerName.empty()) return LogIt::Error(this, "null animator or missing m_triggerName");
    // The animator itself is left out: the trigger is meant for the others, and could move it on
    // from the state it has just entered.
    for (auto* child : animator.Object().GetAllInChildren<engine::Animator>())
      if (child != &animator) child->SetTrigger(m_triggerName);
  }

 private:
  std::string m_triggerName;
};
ENGINE_ANIMATOR_BEHAVIOUR(TriggerChildrenAnimatorsOnState);

}  // namespace game
