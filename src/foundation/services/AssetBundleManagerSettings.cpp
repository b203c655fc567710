#include "foundation/services/AssetBundleManagerSettings.h"

#include "engine/machine/Device.h"
#include "engine/machine/Files.h"

namespace game {

ENGINE_DATA_ASSET(AssetBundleManagerSettings);

std::string AssetBundleManagerSettings::builtInAssetBundlesPath() const {
  return engine::Files::PathOf(engine::Files::Folder::Built,
                               m_builtInAssetBundlesPath + "/" + engine::Device::Get().platform);
}

void AssetBundleManagerSettings::Fields(engine::Fields& f) {
  f("m_builtInAssetBundlesPath", m_builtInAssetBundlesPath);
  f("m_bundlesIncludedInBuild", m_bundlesIncludedInBuild);
  f("m_activeMode", m_activeMode);
}

}  // namespace game
