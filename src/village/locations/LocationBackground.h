#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class RectTransform;
class Template;
}  // namespace engine

namespace game {

class AssetBundleManager;
class PlacematViewModel;
struct LocationParallaxConfigData;

// The landscape of a location, in layers that meet at the horizon above the scene's placemat. As that
// scrolls, each follows by its share: the ground wholly, the sky hardly.
//
//   "LocationBackground": { "layers": [{ "layer": "Sky", "follows": 0.1 },
//                                      { "layer": "Ground", "follows": 1 }] }
class LocationBackground : public engine::Component {
 public:
  using Prefab = std::shared_ptr<engine::Template>;

  static constexpr const char* COLLECTION_PARALLAX_ASSET_BUNDLE_BASENAME = "cdn-collection-parallax";
  static constexpr const char* COLLECTION_PARALLAX_RES_PATH_PREFIX = "CollectionParallaxPrefabs/";

  // That of its variant, or else the one in which older versions had all. Null while neither is there.
  static std::shared_ptr<AssetBundleManager> OpenBundle(const LocationParallaxConfigData& config);
  // The file that a place's bundle is downloaded as.
  static std::string DownloadNameOf(const LocationParallaxConfigData& config);
  // Rather from the bundle than from the game's own resources. Null where neither has it.
  static Prefab Load(const LocationParallaxConfigData& config);
  // In place of all that the parent holds. Without a template that leaves nothing, and an error in the log.
  static void Show(const Prefab& prefab, engine::GameObject* parent);
  static void Clear(engine::GameObject& parent);

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;
  void OnLateUpdate() override { Follow(); }

 private:
  struct Layer {
    engine::Ref<engine::RectTransform> layer;
    float follows = 1;
    void Fields(engine::Fields& f);
  };

  void Follow();

  std::vector<Layer> layers;
  float horizonAboveMat = 0;
  engine::Ref<PlacematViewModel> placemat_;
};

}  // namespace game
