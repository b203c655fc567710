#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/resources/Asset.h"
#include "engine/routines/Task.h"

namespace game {

// An asset on its way, or one that is there already: `co_await request->Done()`. A proxy comes as it is.
class AsyncLoadRequest {
 public:
  using AssetPtr = std::shared_ptr<engine::Asset>;

  explicit AsyncLoadRequest(AssetPtr loaded) : assetIfNoResourceRequest(std::move(loaded)) {}
  explicit AsyncLoadRequest(engine::Task<AssetPtr> load) : resourceRequest(std::move(load)), priority_(0) {}

  bool IsDone() const { return !resourceRequest || resourceRequest->IsDone(); }
  float Progress() const { return IsDone() ? 1 : 0; }
  // -1 for good where nothing had to be loaded. All loads begin in the next frame, whatever it says.
  int Priority() const { return priority_; }
  void SetPriority(int priority) {
    if (resourceRequest) priority_ = priority;
  }
  engine::Task<> Done() const { return WaitFor(resourceRequest); }

  // Until it is done the first is null, and the second throws std::logic_error.
  AssetPtr GetActualLoadedAsset() const { return IsDone() ? Asset() : nullptr; }
  AssetPtr Asset() const;

 private:
  static engine::Task<> WaitFor(std::optional<engine::Task<AssetPtr>> load);

  std::optional<engine::Task<AssetPtr>> resourceRequest;
  AssetPtr assetIfNoResourceRequest;
  int priority_ = -1;
};

// A field that names an asset without loading it along with the scene:
//
//   "spriteReference": { "assetRelativePath": "UI/Leaf", "assetTypeString": "Sprite" }
class DelayedAsset {
 public:
  using AssetPtr = std::shared_ptr<engine::Asset>;

  std::string assetRelativePath;
  std::string assetTypeString;

  void Fields(engine::Fields& f);

  // Null before a load has ended. A proxy comes as it is.
  const AssetPtr& LoadedAsset();
  // What a proxy stands for comes in its place. Null for an empty path; null and an error in the log for an
  // asset that isn't there.
  AssetPtr Load();
  template <class T>
  std::shared_ptr<T> Load() {
    return std::dynamic_pointer_cast<T>(Load());
  }
  // The same request until Unload; null for an empty path.
  std::shared_ptr<AsyncLoadRequest> LoadAsync();
  // Throws std::logic_error while a request is under way.
  void Unload();

  static AssetPtr GetOriginalAsset(const AssetPtr& loadedAsset);

 private:
  AssetPtr _loadedAsset;
  std::shared_ptr<AsyncLoadRequest> asyncLoadRequest;
};

// Stands, under a path of its own, for an asset that lies elsewhere:
//
//   { "type": "DelayedAssetProxy", "asset": "UI/Leaf", "assetTypeString": "Sprite" }
class DelayedAssetProxy : public engine::DataAsset {
 public:
  std::shared_ptr<engine::Asset> Original() const;

  void Fields(engine::Fields& f) override;

 private:
  std::string asset;
  std::string assetTypeString;
};

}  // namespace game
