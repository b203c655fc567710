/*
 * Finds, opens and shares bundle files. A request by name becomes a path, LoadFromFile looks that
 * up in AssetsBundleCache, and only on a miss does CorrectPath choose a variant on the disk to
 * open. Whoever asks for the same path shares one AssetBundleManager, so unloading it takes the
 * bundle from all of them.
 */
#include "content/bundles/AssetBundleManager.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "content/bundles/AssetsBundleCache.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "foundation/assets/AssetBundleUtility.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/services/AssetBundleManagerSettings.h"

namespace game {

using engine::Files;

AssetBundleManager::Bundle AssetBundleManager::LoadBuiltIn(const std::string& name) {
  return LoadFromFile(AssetBundleManagerSettings::Instance()->builtInAssetBundlesPath() + "/" + name);
}

AssetBundleManager::Bundle AssetBundleManager::LoadDownloaded(const std::string& name) {
  const DownloadManager* downloads = DownloadManager::Instance();
  // "musicbundle" on Android is looked up as "musicbundle.Android"; CorrectPath adds the variant
  // later. Without a DownloadManager there is no path, and so no bundle.
  return downloads
             ? LoadFromFile(downloads->GetDownloadPath(name + "." + AssetBundleUtility::GetActivePlatform()))
             : nullptr;
}

AssetBundleManager::Bundle AssetBundleManager::LoadFromFile(const std::string& path) {
  if (path.empty()) return nullptr;
  AssetsBundleCache& cache = AssetsBundleCache::Instance();
  // Unload leaves the entry in the cache, so an unloaded bundle counts as a miss here and is
  // opened anew.
  if (Bundle known = cache.GetBundle(path); known && !known->IsUnloaded()) return known;
  const std::string file = CorrectPath(path);
  if (!Files::Exists(file)) return nullptr;
  auto opened = engine::AssetBundle::Open(file);
  if (!opened) {
    // Damaged on its way or on the disk.
    DownloadManager::FetchAgainNextRun(std::filesystem::path(file).filename().string());
    return nullptr;
  }
  auto bundle = std::make_shared<AssetBundleManager>(std::move(opened), path);
  // The key is the path that was asked for, not the variant that was opened, because the lookup
  // above runs before CorrectPath.
  cache.AddBundle(path, bundle);
  return bundle;
}

std::string AssetBundleManager::CorrectPath(const std::string& path) {
  const auto settings = AssetBundleManagerSettings::Instance();
  // With "hd" preferred and "sd" as fallback, "beach.Android" is tried as "beach.Android.hd",
  // "beach.Android.sd" and then as it is. While the variants are still empty, just the plain path
  // is tried.
  for (const std::string& variant : {preferredVariant, fallbackVariant, std::string()}) {
    const std::string candidate = variant.empty() ? path : path + "." + variant;
    const std::string name = std::filesystem::path(candidate).filename().string();
    if (std::ranges::count(settings->m_bundlesIncludedInBuild, name) > 0)
      return settings->builtInAssetBundlesPath() + "/" + name;
    if (Files::Exists(candidate)) return candidate;
  }
  // Nothing was found; LoadFromFile checks that the file exists before it opens it.
  return path;
}

AssetBundleManager::AssetBundleManager(std::shared_ptr<engine::AssetBundle> assetBundle, std::string path)
    : m_assetBundle(std::move(assetBundle)), m_assetBundlePath(std::move(path)) {}

void AssetBundleManager::Unload(bool unloadAllLoadedObjects) {
  if (IsUnloaded()) return;
  engine::Log::Error("[BUNDLES] Unloading bundle: " + m_assetBundlePath);
  // The member is emptied before Close runs, so IsUnloaded already holds by then and a second
  // Unload does nothing.
  std::exchange(m_assetBundle, nullptr)->Close(unloadAllLoadedObjects);
}

const engine::AssetBundle& AssetBundleManager::OpenBundle() const {
  if (IsUnloaded())
    throw std::logic_error(
        "AssetBundleManager has been unloaded but you're still trying to load an asset from it.");
  return *m_assetBundle;
}

}  // namespace game
