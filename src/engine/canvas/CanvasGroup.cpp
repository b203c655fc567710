/*
 * Walks from an object up through its parents and stops at the first enabled group that isn't
 * interactable.
 */
#include "engine/canvas/CanvasGroup.h"

#include "engine/objects/GameObject.h"

namespace engine {

ENGINE_COMPONENT(CanvasGroup);

void CanvasGroup::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("alpha", alpha_);
  f("interactable", interactable_);
  f("blocksTouches", blocksTouches_);
}

// The object's own group counts too, and disabled groups are passed over.
bool CanvasGroup::LetsInteract(const GameObject& object) {
  for (const GameObject* at = &object; at; at = at->Parent())
    if (auto* group = at->Get<CanvasGroup>(); group && group->IsEnabled() && !group->IsInteractable())
      return false;
  return true;
}

}  // namespace engine
