/*
 * Translates the engine's platform names into those used for asset bundles: three stay as they
 * are, "macOS" becomes "OSX" and "Web" becomes "WebGL". Callers must expect an empty string for
 * other names.
 */
#include "foundation/assets/AssetBundleUtility.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"

namespace game {

std::string AssetBundleUtility::GetActivePlatform() {
  return GetPlatformForAssetBundles(engine::Device::Instance().platform);
}

std::string AssetBundleUtility::GetPlatformForAssetBundles(std::string_view platform) {
  if (platform == "Android" || platform == "iOS" || platform == "Windows") return std::string(platform);
  if (platform == "macOS") return "OSX";
  if (platform == "Web") return "WebGL";
  engine::Log::Error("Unsupported platform for asset bundles: " + std::string(platform));
  return {};
}

}  // namespace game
