/*
 * Loads an asset named by path and type, at once or through a request that finishes in a later
 * frame, and sees through proxies that point to another asset. Both ways go through
 * LoadAssetOrProxy, and LoadedAsset takes over the result of a finished request. The proxy itself
 * is what is kept; its original is looked up when needed. Unload drops both and makes a new load
 * possible.
 */
#include "foundation/assets/DelayedAsset.h"

#include <stdexcept>

#include "engine/render/Sprite.h"
#include "engine/resources/AssetCache.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_DATA_ASSET(DelayedAssetProxy);

namespace {

using AssetPtr = DelayedAsset::AssetPtr;

AssetPtr LoadNamed(const std::string& typeName, const std::string& path) {
  const auto type = engine::FindAssetType(typeName);
  AssetPtr asset = type ? engine::LoadAsset(*type, path) : nullptr;
  if (!asset)
    LogIt::Error("DelayedAsset", "There is no asset \"" + path + "\" of the type \"" + typeName + "\"");
  return asset;
}

AssetPtr LoadAssetOrProxy(const std::string& typeName, const std::string& path) {
  const std::string proxy = "DelayedAssetProxy";
  // The type written in the file decides: where "UI/Leaf" is asked for as a "Sprite" but its file
  // says "DelayedAssetProxy", the proxy is loaded instead.
  const bool isProxy = engine::ReadJsonResource(path + ".json")["type"].AsText() == proxy;
  return LoadNamed(isProxy ? proxy : typeName, path);
}

// Takes the strings by value, because the routine runs on after the call that started it has
// returned.
engine::Task<AssetPtr> LoadLater(std::string typeName, std::string path) {
  co_await engine::NextFrame();
  AssetPtr asset = LoadAssetOrProxy(typeName, path);
  const AssetPtr original = DelayedAsset::GetOriginalAsset(asset);
  // A missing original counts as ready; otherwise a failed load would never end.
  co_await engine::Until([&] { return !original || original->IsReady(); });
  co_return asset;
}

void Release(AssetPtr asset) {
  // A page that other sprites share stays, or they would have to wait for it in their next frame.
  auto* sprite = dynamic_cast<engine::Sprite*>(asset.get());
  // A count of 1 means that this sprite alone holds the page. A sprite without a texture counts 0
  // and is passed over.
  if (sprite && sprite->texture.use_count() == 1) sprite->texture->Unload();
  engine::UnloadAsset(std::move(asset));
}

}  // namespace

AssetPtr AsyncLoadRequest::Asset() const {
  if (!IsDone()) throw std::logic_error("Tried to access the asset when IsDone was false");
  return resourceRequest ? resourceRequest->Result() : assetIfNoResourceRequest;
}

// Works on its own copy of the task, so the wait doesn't depend on the request staying alive.
engine::Task<> AsyncLoadRequest::WaitFor(std::optional<engine::Task<AssetPtr>> load) {
  if (load) co_await *load;
}

void DelayedAsset::Fields(engine::Fields& f) {
  f("assetRelativePath", assetRelativePath);
  f("assetTypeString", assetTypeString);
}

const AssetPtr& DelayedAsset::LoadedAsset() {
  if (!_loadedAsset && asyncLoadRequest) _loadedAsset = asyncLoadRequest->GetActualLoadedAsset();
  return _loadedAsset;
}

AssetPtr DelayedAsset::Load() {
  if (!LoadedAsset() && !assetRelativePath.empty())
    _loadedAsset = LoadAssetOrProxy(assetTypeString, assetRelativePath);
  return GetOriginalAsset(_loadedAsset);
}

std::shared_ptr<AsyncLoadRequest> DelayedAsset::LoadAsync() {
  if (asyncLoadRequest) return asyncLoadRequest;
  if (_loadedAsset) {
    // An asset that Load has already fetched is wrapped in a request that is done from the start.
    asyncLoadRequest = std::make_shared<AsyncLoadRequest>(_loadedAsset);
  } else if (!assetRelativePath.empty()) {
    asyncLoadRequest = std::make_shared<AsyncLoadRequest>(LoadLater(assetTypeString, assetRelativePath));
  }
  return asyncLoadRequest;
}

void DelayedAsset::Unload() {
  if (asyncLoadRequest && !asyncLoadRequest->IsDone())
    throw std::logic_error(
        "Called DelayedAsset.Unload() when there was an AsyncLoadRequest operation in progress");
  // Must come before the releases, as the proxy is what knows the original's path.
  AssetPtr original = GetOriginalAsset(LoadedAsset());
  // Left in place, the request would hand the old asset back through LoadedAsset.
  asyncLoadRequest = nullptr;
  Release(std::exchange(_loadedAsset, nullptr));
  Release(std::move(original));
}

AssetPtr DelayedAsset::GetOriginalAsset(const AssetPtr& loadedAsset) {
  auto* proxy = dynamic_cast<DelayedAssetProxy*>(loadedAsset.get());
  return proxy ? proxy->Original() : loadedAsset;
}

AssetPtr DelayedAssetProxy::Original() const {
  return LoadNamed(assetTypeString, asset);
}

void DelayedAssetProxy::Fields(engine::Fields& f) {
  f("asset", asset);
  f("assetTypeString", assetTypeString);
}

}  // namespace game
