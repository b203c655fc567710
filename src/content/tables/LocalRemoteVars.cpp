/*
 * Flattens a tree of assets into one map of resources with their attributes as text, starting at
 * "LocalRemoteVars" and going down through each asset's parts.
 */
#include "content/tables/LocalRemoteVars.h"

#include "foundation/logging/LogIt.h"

namespace game {
namespace {

std::string TextOf(const engine::Json& value) {
  if (value.IsBool()) return value.AsBool() ? "True" : "False";
  // A text is taken as it is, since Write would put it in quotes; numbers and nested values become
  // their JSON.
  return value.IsText() ? value.AsText() : value.Write();
}

void AddResources(const std::string& path, VEZResourceManager::Resources& resources) {
  auto asset = engine::Load<LocalRemoteVars>(path);
  if (!asset) return LogIt::Error("LocalResourceManager", path + " is missing");
  for (const auto& [name, attributes] : asset->resources) {
    if (!attributes.IsObject()) {
      LogIt::Error("LocalResourceManager", "The resource " + name + " is no object");
      continue;
    }
    // A resource named in several assets is merged attribute by attribute. Parts are read after
    // the asset that lists them, so their values win, but a null leaves the earlier value
    // standing.
    VEZResource::AttributeMap& texts = resources[name];
    for (const auto& [attribute, value] : attributes.Members())
      if (!value.IsNull()) texts[attribute] = TextOf(value);
  }
  for (const std::string& part : asset->parts) AddResources(part, resources);
}

}  // namespace

ENGINE_DATA_ASSET(LocalRemoteVars);

VEZResourceManager::Resources LocalResourceManager::LoadFromScriptableObject() {
  VEZResourceManager::Resources resources;
  AddResources("LocalRemoteVars", resources);
  return resources;
}

}  // namespace game
