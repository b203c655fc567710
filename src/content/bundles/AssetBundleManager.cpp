#include "content/bundles/AssetBundleManager.h"

#include <algorithm>
#include <filesystem>

#include "content/downloads/DownloadManager.h"
#include "engine/base/PerRun.h"
#include "engine/machine/Files.h"
#include "engine/render/Atlas.h"
#include "foundation/assets/AssetBundleUtility.h"
#include "foundation/services/AssetBundleManagerSettings.h"
#include "ui/screen/QualitySettingsManager.h"

namespace game {

using engine::Files;

AssetBundleManager::Bundle AssetBundleManager::LoadBuiltIn(const std::string& name) {
  return LoadFromFile(AssetBundleManagerSettings::Instance()->builtInAssetBundlesPath() + "/" + name);
}

AssetBundleManager::Bundle AssetBundleManager::LoadDownloaded(const std::string& name) {
  const DownloadManager* downloads = DownloadManager::Instance();
  return downloads
             ? LoadFromFile(downloads->GetDownloadPath(name + "." + AssetBundleUtility::GetActivePlatform()))
             : nullptr;
}

AssetBundleManager::Bundle AssetBundleManager::LoadFromFile(const std::string& path) {
  static engine::PerRun<std::unordered_map<std::string, Bundle>> bundles;
  if (auto known = bundles->find(path); known != bundles->end()) return known->second;
  const std::string file = CorrectPath(path);
  Bundle bundle = Files::Exists(file) ? engine::AssetBundle::Open(file) : nullptr;
  if (bundle) bundles->emplace(path, bundle);
  return bundle;
}

std::string AssetBundleManager::CorrectPath(const std::string& path) {
  const auto settings = AssetBundleManagerSettings::Instance();
  for (const std::string& variant : {preferredVariant, fallbackVariant, std::string()}) {
    const std::string candidate = variant.empty() ? path : path + "." + variant;
    const std::string name = std::filesystem::path(candidate).filename().string();
    if (std::ranges::count(settings->m_bundlesIncludedInBuild, name) > 0)
      return settings->builtInAssetBundlesPath() + "/" + name;
    if (Files::Exists(candidate)) return candidate;
  }
  return path;
}

void AssetBundleManager::ChooseVariants() {
  preferredVariant = QualitySettingsManager::IsLowEndDevice() ? "sd" : "hd";
  fallbackVariant = "sd";
  engine::SpriteLibrary::Get().SetDensity(preferredVariant);
}

}  // namespace game
