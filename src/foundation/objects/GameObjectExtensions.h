#pragma once

#include "engine/objects/GameObject.h"
#include "foundation/logging/LogIt.h"

namespace game {

// Of the object itself too. What is switched off below it keeps its layer, unless asked for.
inline void SetLayerForChildren(engine::GameObject* go, int layer, bool includeInactive = false) {
  if (!go) return LogIt::Warn("GameObjectExtensions", "null go");
  go->SetLayerOfTree(layer, includeInactive ? engine::Inactive::Include : engine::Inactive::Skip);
}

}  // namespace game
