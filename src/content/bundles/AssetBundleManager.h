#pragma once

#include <memory>
#include <string>

#include "engine/resources/AssetBundle.h"
#include "engine/resources/LoadAsync.h"

namespace game {

// Opens bundles of art and music, those that come with the game and those that were downloaded. A bundle may
// be there in variants, "beach.Android.hd" and "beach.Android.sd", or plain; whoever asks names the plain
// one.
class AssetBundleManager {
 public:
  using Bundle = std::shared_ptr<AssetBundleManager>;

  // A bundle of this device's platform, by its name without it; null while it isn't there.
  static Bundle LoadBuiltIn(const std::string& name);
  static Bundle LoadDownloaded(const std::string& name);
  // By path. Opened once, and open until AssetsBundleCache releases it: what is downloaded meanwhile counts
  // only then, or from the next run on.
  static Bundle LoadFromFile(const std::string& path);
  // The file that suits the device best: the preferred variant, then the fallback, then the plain one, and
  // each of them rather from the game than from beside the path.
  static std::string CorrectPath(const std::string& path);

  static inline std::string preferredVariant;
  static inline std::string fallbackVariant;

  // Scenes say so when they are done with a bundle, but the next one would only open it again.
  static void UnloadBundleIfExists(const std::string& /*assetBundlePath*/) {}
  static void UnloadAllAssetBundles(bool /*unloadAllObjects*/) {}

  AssetBundleManager(std::shared_ptr<engine::AssetBundle> assetBundle, std::string path);

  // Null for what the bundle lacks. Both throw std::logic_error once it is unloaded.
  template <class T>
  std::shared_ptr<T> LoadAsset(std::string_view name) const {
    return OpenBundle().LoadAsset<T>(name);
  }
  template <class T>
  engine::Task<std::shared_ptr<T>> LoadAssetAsync(std::string_view name) const {
    return engine::LoadAsync<T>(OpenBundle().Name() + "/" + std::string(name));
  }

  void Unload(bool unloadAllLoadedObjects);
  bool IsUnloaded() const { return !m_assetBundle; }

 private:
  const engine::AssetBundle& OpenBundle() const;

  std::shared_ptr<engine::AssetBundle> m_assetBundle;
  std::string m_assetBundlePath;
};

}  // namespace game
