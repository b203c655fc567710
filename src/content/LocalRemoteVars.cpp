/*
 * Turns the resources of the LocalRemoteVars asset into maps of attribute texts. A missing asset
 * gives an empty result, and an entry that is no object is logged and left out while the others
 * still load.
 */
#include "content/LocalRemoteVars.h"

#include "foundation/LogIt.h"

namespace game {
namespace {

// Text goes in without its JSON quotes, true becomes "True", and numbers, lists and objects keep
// their JSON form.
std::string TextOf(const engine::Json& value) {
  if (value.IsBool()) return value.AsBool() ? "True" : "False";
  return value.IsText() ? value.AsText() : value.Write();
}

}  // namespace

ENGINE_DATA_ASSET(LocalRemoteVars);

VEZResourceManager::Resources LocalResourceManager::LoadFromScriptableObject() {
  VEZResourceManager::Resources resources;
  auto asset = engine::Load<LocalRemoteVars>("LocalRemoteVars");
  if (!asset) {
    LogIt::Error("LocalResourceManager", "LocalRemoteVars is missing");
    return resources;
  }
  for (const auto& [name, attributes] : asset->resources) {
    if (!attributes.IsObject()) {
      LogIt::Error("LocalResourceManager", "The resource " + name + " is no object");
      continue;
    }
    // Makes the entry even if no attribute follows, so a resource whose values are all null is
    // there but empty.
    VEZResource::AttributeMap& texts = resources[name];
    for (const auto& [attribute, value] : attributes.Members())
      if (!value.IsNull()) texts[attribute] = TextOf(value);
  }
  return resources;
}

}  // namespace game
