#pragma once

#include "content/tables/VEZResourceManager.h"
#include "engine/resources/Asset.h"

namespace game {

// The remote resources as the game brings them, for a player whom no remote configuration reaches. Each name
// stands for an object of attributes.
class LocalRemoteVars : public engine::DataAsset {
 public:
  engine::OrderedMap<std::string, engine::Json> resources;
  // The paths of further assets of this kind.
  std::vector<std::string> parts;

  void Fields(engine::Fields& f) override {
    f("resources", resources);
    f("parts", parts);
  }
};

class LocalResourceManager {
 public:
  // What the asset holds; a resource that is no object is left out, with an error in the log.
  static VEZResourceManager::Resources LoadFromScriptableObject();
};

}  // namespace game
