/*
 * A star that goes from off to on once; nothing here turns it off again, and isActive() tells
 * which it is.
 */
#pragma once

#include <string>

#include "engine/animation/Animator.h"

namespace game {

class ScoreMeterStar : public engine::Component {
 public:
  bool isActive() const { return isActive_; }
  void Activate();

  void Fields(engine::Fields& f) override;

 private:
  std::string activeParameter;
  engine::Ref<engine::Animator> animator;
  bool isActive_ = false;
};

}  // namespace game
