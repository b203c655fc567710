#pragma once

#include "content/placeables/PlaceableData.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/World.h"
#include "village/hud/CollectionPanesController.h"

namespace game {

// The tab that lists the stored items of a kind; null where the scene has none.
inline engine::GameObject* StorageTab(const CollectionPanesController* panes, NpcType type) {
  if (!panes) return nullptr;
  engine::Transform* tab =
      type == NpcType::WUMPLE ? panes->GetTransformOfVuvavedTab() : panes->GetTransformOfDecorationsTab();
  for (auto* rect : engine::FindAll<engine::RectTransform>())
    if (&rect->GetTransform() == tab) return &rect->Object();
  return nullptr;
}

// In the world, wherever its pivot is.
inline engine::Vec3 MiddleOf(engine::GameObject& part) {
  const auto corners = engine::RectTransform::Of(part).WorldCorners();
  return engine::Lerp(corners[0], corners[2], 0.5f);
}

}  // namespace game
