/*
 * Resolves a prefab through its entry's dataName, which is what the list indexes, not its id.
 */
#include "foundation/services/ResourceService.h"

namespace game {

ENGINE_DATA_ASSET(ResourcePrefabsList);

ResourceService::Prefab ResourceServiceImpl::LoadPrefabById(const std::string& id) {
  const ResourcePrefabs* item = _resourcePrefabs->LoadItemById(id);
  return item ? item->prefab : nullptr;
}

}  // namespace game
