#pragma once

#include <algorithm>
#include <set>
#include <string>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"

namespace game {

// What a player sees of a text, which stands in the middle of its place.
inline engine::Rect SeenPlace(engine::Text& text) {
  engine::Rect place = text.GetRect().OnScreen();
  const float unused = place.height * std::max(0.0f, 1 - text.Layout().Size().y / text.GetRect().Height());
  place.y += unused / 2;
  place.height -= unused;
  if (const auto* list = text.Object().GetInParents<engine::ScrollView>()) {
    const engine::Rect window = list->Viewport().OnScreen();
    const float top = std::min(place.y + place.height, window.y + window.height);
    place.y = std::max(place.y, window.y);
    place.height = top - place.y;
  }
  return place;
}

// Something opaque that the text stands on, in front of the picture.
inline bool HasOwnGround(const engine::Text& text, const engine::GameObject& picture) {
  const auto holdsPicture = [&](const engine::GameObject* object) {
    for (const engine::GameObject* part = &picture; part; part = part->Parent())
      if (part == object) return true;
    return false;
  };
  for (const engine::GameObject* part = &text.Object(); part && !holdsPicture(part); part = part->Parent())
    if (const auto* image = part->Get<engine::ImageView>(); image && image->GetColor().a > 0.9f) return true;
  return false;
}

// Adds the words that lie on the valley that lists show where they end early: nobody reads them between its
// trees.
inline void FindTextsOnTheValley(const std::string& place, std::set<std::string>& found) {
  const auto valley = engine::Load<engine::Sprite>("Village/Panes/Art/Valley");
  for (const engine::Canvas* canvas : engine::FindAll<engine::Canvas>()) {
    const engine::ImageView* picture = nullptr;
    // In the order in which they are drawn.
    for (engine::Graphic* part : canvas->Object().GetAllInChildren<engine::Graphic>()) {
      if (const auto* image = dynamic_cast<engine::ImageView*>(part); image && image->GetSprite() == valley)
        picture = image;
      auto* text = dynamic_cast<engine::Text*>(part);
      if (!picture || !text || text->GetText().empty() || HasOwnGround(*text, picture->Object())) continue;
      const engine::Rect below = picture->GetRect().OnScreen(), words = SeenPlace(*text);
      if (words.height > 0 && words.y + 1 < below.y + below.height && below.y + 1 < words.y + words.height)
        found.insert(place + ": on the valley: " + text->Object().Name() + ": " + text->GetText());
    }
  }
}

}  // namespace game
