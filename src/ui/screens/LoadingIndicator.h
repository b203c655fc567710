#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Animator;
}

namespace game {

// The spinner over the whole screen. It lingers, so that it doesn't flicker between two waits.
class LoadingIndicator : public engine::Component {
 public:
  void Setup(bool show);

  void Fields(engine::Fields& f) override;

 private:
  engine::Routine HideLater();

  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::GameObject> shield;  // Keeps touches away, but only while something is waited for.
  engine::RoutineHandle hiding_;
};

}  // namespace game
