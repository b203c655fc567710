/*
 * Reads pairs of template and count from its fields and, on creation, passes them to the pool in
 * list order.
 */
#include "foundation/pool/PrewarmPoolObjects.h"

#include "foundation/pool/PoolManager.h"

namespace shooter {

ENGINE_COMPONENT(PrewarmPoolObjects);

void PrewarmPoolObjects::PrefabCountPair::Fields(engine::Fields& f) {
  f("prefab", prefab);
  f("count", count);
}

void PrewarmPoolObjects::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("prewarmedPrefabs", prewarmedPrefabs);
}

void PrewarmPoolObjects::OnCreate() {
  // A pair without a template logs one error per count.
  for (const auto& [prefab, count] : prewarmedPrefabs) PoolManager::PreloadObjects(prefab, count);
}

}  // namespace shooter
