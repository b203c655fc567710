#pragma once

namespace game {

class AssetBundleManagerRuntimeConfig {
 public:
  // Takes light art, of bundles and of what is built in, on a device with little memory.
  static void SetAssetBundleManagerRuntimeConfig();
};

}  // namespace game
