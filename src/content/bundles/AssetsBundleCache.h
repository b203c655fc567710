#pragma once

#include <map>
#include <memory>
#include <string>

namespace game {

class AssetBundleManager;

// The open bundles of this run, by the path that was asked for.
class AssetsBundleCache {
 public:
  static AssetsBundleCache& Instance();

  // Null for a path that isn't there.
  std::shared_ptr<AssetBundleManager> GetBundle(const std::string& path) const;
  void AddBundle(const std::string& path, std::shared_ptr<AssetBundleManager> bundle);
  // Unloads it, so that the next request opens the file again.
  void ReleaseBundle(const std::string& path);
  void Clear();

 private:
  std::map<std::string, std::shared_ptr<AssetBundleManager>> bundles_;
};

}  // namespace game
