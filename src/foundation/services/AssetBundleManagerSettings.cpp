/*
 * Builds the folders for packs from the configured paths, each ending in the active platform's
 * name, and lists the fields to be serialized.
 */
#include "foundation/services/AssetBundleManagerSettings.h"

#include <filesystem>

#include "engine/files/Files.h"
#include "foundation/assets/AssetBundleUtility.h"

namespace game {

ENGINE_DATA_ASSET(AssetBundleManagerSettings);

std::string AssetBundleManagerSettings::builtInAssetBundlesPath() const {
  return engine::Files::PathOf(engine::Files::Folder::Built,
                               m_builtInAssetBundlesPath + "/" + AssetBundleUtility::GetActivePlatform());
}

std::string AssetBundleManagerSettings::AssetBundlesBuildPath() const {
  const std::string path = engine::Files::PathOf(
      engine::Files::Folder::Data, m_assetBundlesBuildPath + "/" + AssetBundleUtility::GetActivePlatform());
  // Resolves the ".." of the default path by text alone, so the folder need not exist:
  // /a/data/../AssetBundles/X becomes /a/AssetBundles/X.
  return std::filesystem::absolute(path).lexically_normal().string();
}

void AssetBundleManagerSettings::Fields(engine::Fields& f) {
  f("m_builtInAssetBundlesPath", m_builtInAssetBundlesPath);
  f("m_bundlesIncludedInBuild", m_bundlesIncludedInBuild);
  f("m_assetBundlesBuildPath", m_assetBundlesBuildPath);
  f("m_activeMode", m_activeMode);
}

}  // namespace game
