#pragma once

#include <optional>

#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"

namespace game {

// Whether the second lies on a canvas that is drawn above the first one's.
inline bool IsBehind(const engine::GameObject& one, const engine::GameObject& other) {
  const auto orderOf = [](const engine::GameObject& object) {
    const engine::Canvas* canvas = object.GetInParents<engine::Canvas>();
    while (!canvas->IsRoot() && !canvas->OverridesSorting())
      canvas = canvas->Object().Parent()->GetInParents<engine::Canvas>();
    return canvas->SortOrder();
  };
  return orderOf(one) < orderOf(other);
}

// The place on the screen of a hand or arrow that points at a button. One that a popup has covered points at
// none, though a button of the popup may lie there.
inline std::optional<engine::Vec2> HandOnButton() {
  for (engine::ImageView* image : engine::FindAll<engine::ImageView>()) {
    const std::string& name = image->Object().Name();
    if (name != "Glove" && name != "Point") continue;
    const engine::GameObject& hand = *image->Object().Parent();
    // An arrow keeps its distance.
    const engine::Vec3 mark = hand.transform.ToWorld({0, name == "Point" ? -80.f : 0.f});
    const engine::Vec2 place = hand.GetInParents<engine::Canvas>()->WorldToScreen(mark);
    if (const engine::GameObject* hit = engine::Canvas::Hit(place);
        hit && hit->GetInParents<engine::Button>() && !IsBehind(hand, *hit))
      return place;
  }
  return std::nullopt;
}

}  // namespace game
