#pragma once

#include <string>

#include "engine/canvas/Text.h"
#include "engine/objects/GameObject.h"

// For the parts of a screen that a template may leave out.
namespace game {

inline void SetShown(const engine::Ref<engine::GameObject>& object, bool shown) {
  if (object) object->SetActive(shown);
}

template <class T>
void SetShown(const engine::Ref<T>& component, bool shown) {
  if (component) component->Object().SetActive(shown);
}

inline void SetLabel(const engine::Ref<engine::Text>& label, const std::string& text) {
  if (label) label->SetText(text);
}

}  // namespace game
