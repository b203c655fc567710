#pragma once

#include <string>

#include "engine/animation/Animator.h"

namespace game {

// Says that something is loading, by the animator on its object.
class LoadingBubbles : public engine::Component {
 public:
  bool IsOn() const;
  void SetIsOn(bool on);

  void Fields(engine::Fields& f) override;

 private:
  // Null, with an error in the log, when it can't be shown.
  engine::Animator* FindAnimator() const;

  std::string m_displayLoadingAnimBool = "isOn";
};

}  // namespace game
