#include "engine/canvas/CanvasGroup.h"

namespace engine {

ENGINE_COMPONENT(CanvasGroup);

void CanvasGroup::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("alpha", alpha_);
  f("interactable", interactable_);
  f("blocksTouches", blocksTouches_);
}

}  // namespace engine
