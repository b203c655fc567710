#pragma once

#include <optional>

#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"

namespace game {

// The place on the screen of a hand or arrow that points at a button.
inline std::optional<engine::Vec2> HandOnButton() {
  for (engine::ImageView* image : engine::FindAll<engine::ImageView>()) {
    const std::string& name = image->Object().Name();
    if (name != "Glove" && name != "Point") continue;
    const engine::GameObject& hand = *image->Object().Parent();
    // An arrow keeps its distance.
    const engine::Vec3 mark = hand.transform.ToWorld({0, name == "Point" ? -80.f : 0.f});
    const engine::Vec2 place = hand.GetInParents<engine::Canvas>()->WorldToScreen(mark);
    if (const engine::GameObject* hit = engine::Canvas::Hit(place);
        hit && hit->GetInParents<engine::Button>())
      return place;
  }
  return std::nullopt;
}

}  // namespace game
