/*
 * Keeps open bundles by path for AssetBundleManager, which fills it on a miss. Releasing or
 * clearing also unloads, with the objects loaded from the bundle, even if others still hold the
 * pointer.
 */
#include "content/bundles/AssetsBundleCache.h"

#include "content/bundles/AssetBundleManager.h"
#include "engine/base/PerRun.h"

namespace game {

AssetsBundleCache& AssetsBundleCache::Instance() {
  static engine::PerRun<AssetsBundleCache> instance;
  return *instance;
}

std::shared_ptr<AssetBundleManager> AssetsBundleCache::GetBundle(const std::string& path) const {
  auto found = bundles_.find(path);
  return found == bundles_.end() ? nullptr : found->second;
}

void AssetsBundleCache::AddBundle(const std::string& path, std::shared_ptr<AssetBundleManager> bundle) {
  if (!path.empty() && bundle) bundles_[path] = std::move(bundle);
}

void AssetsBundleCache::ReleaseBundle(const std::string& path) {
  // The entry leaves the map before its bundle is unloaded; an unknown path changes nothing.
  if (auto released = bundles_.extract(path)) released.mapped()->Unload(true);
}

void AssetsBundleCache::Clear() {
  // Empties the map first, so no lookup meets a bundle that is being unloaded.
  for (const auto& [path, bundle] : std::exchange(bundles_, {})) bundle->Unload(true);
}

}  // namespace game
