#pragma once

#include "engine/objects/Component.h"

namespace engine {

// Fades, and closes to touches, all that stands below it.
class CanvasGroup : public Component {
 public:
  float Alpha() const { return alpha_; }
  void SetAlpha(float alpha) { alpha_ = alpha; }

  // Widgets below one that isn't interactable catch touches but don't react.
  bool IsInteractable() const { return interactable_; }
  void SetInteractable(bool interactable) { interactable_ = interactable; }
  // Otherwise touches go through to what lies behind.
  bool BlocksTouches() const { return blocksTouches_; }
  void SetBlocksTouches(bool blocks) { blocksTouches_ = blocks; }

  // Whether all groups that the object stands in are interactable.
  static bool LetsInteract(const GameObject& object);

  void Fields(engine::Fields& f) override;

 private:
  float alpha_ = 1;
  bool interactable_ = true;
  bool blocksTouches_ = true;
};

}  // namespace engine
