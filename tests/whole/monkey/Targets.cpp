/*
 * Finds the widgets that a tap at their centre would reach, and sorts them so that a choice by
 * index can be repeated.
 */
#include "whole/monkey/Targets.h"

#include <algorithm>
#include <tuple>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "engine/canvas/Selectable.h"
#include "engine/objects/World.h"

namespace game {
namespace {

// Climbs to the root, whose missing parent gives the empty start of the path.
std::string PathOf(const engine::GameObject* object) {
  return object ? PathOf(object->Parent()) + "/" + object->Name() : "";
}

}  // namespace

std::vector<Target> TargetsOnScreen() {
  // The places below are read from the layout, so it has to be current.
  engine::Canvas::UpdateLayouts();
  const engine::Rect screen{0, 0, engine::Screen::Size().x, engine::Screen::Size().y};
  std::vector<Target> targets;
  for (engine::Selectable* widget : engine::FindAll<engine::Selectable>()) {
    engine::GameObject& object = widget->Object();
    auto* rect = object.Get<engine::RectTransform>();
    const engine::Canvas* canvas = rect ? rect->GetCanvas() : nullptr;
    if (!canvas || !widget->Reacts()) continue;
    const engine::Vec2 place = canvas->WorldToScreen(object.transform.ToWorld(rect->LocalRect().Center()));
    if (!screen.Contains(place)) continue;
    const engine::GameObject* hit = engine::Canvas::Hit(place);
    // A hit on a child, such as a button's label, counts too; anything else covers the widget.
    if (hit && (hit == &object || hit->IsBelow(object))) targets.push_back({PathOf(&object), place});
  }
  // Places decide between widgets of the same path.
  std::ranges::sort(targets, {}, [](const Target& t) { return std::tie(t.path, t.place.x, t.place.y); });
  return targets;
}

}  // namespace game
