#pragma once

#include <string>
#include <string_view>

namespace game {

// The name of a platform as it stands in the folders and files of bundles: "musicbundle.Android".
struct AssetBundleUtility {
  static std::string GetActivePlatform();
  // Of "Android", "iOS", "macOS", "Windows" or "Web". Empty, and an error in the log, for any other.
  static std::string GetPlatformForAssetBundles(std::string_view platform);
};

}  // namespace game
