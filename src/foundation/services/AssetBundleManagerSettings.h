#pragma once

#include "foundation/services/QzScriptableObject.h"

namespace game {

enum class AssetBundleManagerMode { normal, offline, editor };
ENGINE_ENUM(AssetBundleManagerMode, normal, offline, editor)

// Where the packs of art that come with the game lie, and which ones there are.
class AssetBundleManagerSettings : public QzScriptableObject {
 public:
  static std::shared_ptr<AssetBundleManagerSettings> Instance() { return Get<AssetBundleManagerSettings>(); }

  // The packs of this device's platform.
  std::string builtInAssetBundlesPath() const;
  // Where tools put the packs that they make for it.
  std::string AssetBundlesBuildPath() const;

  // File names, with their variant where they have one.
  std::vector<std::string> m_bundlesIncludedInBuild;
  AssetBundleManagerMode m_activeMode = AssetBundleManagerMode::normal;

  void Fields(engine::Fields& f) override;

 private:
  std::string m_builtInAssetBundlesPath = "AssetBundles";
  std::string m_assetBundlesBuildPath = "../AssetBundles";
};

}  // namespace game
