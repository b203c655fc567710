#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class Button;
}  // namespace engine

namespace game {

// Tells how the weekly ranking works, and what it pays. Its template is "Social/Windows/WeeklyInfoPopup".
class WeeklyInfoPopup : public engine::Component {
 public:
  // Each time it is shown.
  void Setup();
  void HidePopup();

  void Fields(engine::Fields& f) override;

 protected:
  void OnDisable() override;

 private:
  engine::Routine DisableAfterAnimation();

  engine::Ref<engine::Button> hideButton;
  engine::Ref<engine::Animator> animator;
};

}  // namespace game
