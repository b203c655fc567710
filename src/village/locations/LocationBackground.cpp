/*
 * Finds a location's landscape in bundles or resources, puts it under a parent, and then keeps its
 * layers lined up with the placemat. Load and Show work without an instance. The component sits on
 * the landscape itself and calls Follow on each late update and whenever the placemat scrolls.
 */
#include "village/locations/LocationBackground.h"

#include "content/bundles/AssetBundleManager.h"
#include "engine/canvas/ScrollView.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/assets/AssetBundleUtility.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(LocationBackground);

namespace {

// For the variant village this gives "cdn-collection-parallax-village"; DownloadNameOf adds a dot
// and the platform.
std::string BundleOf(const LocationParallaxConfigData& config) {
  return std::string(LocationBackground::COLLECTION_PARALLAX_ASSET_BUNDLE_BASENAME) + "-" +
         engine::EnumName(config.AssetBundleVariant);
}

}  // namespace

std::string LocationBackground::DownloadNameOf(const LocationParallaxConfigData& config) {
  return BundleOf(config) + "." + AssetBundleUtility::GetActivePlatform();
}

std::shared_ptr<AssetBundleManager> LocationBackground::OpenBundle(const LocationParallaxConfigData& config) {
  const std::string name = BundleOf(config);
  // The village variant comes with the game, so it is opened as built in; the others have to be
  // downloaded first.
  const bool isShipped = config.AssetBundleVariant == ParallaxAssetsBundleVariant::village;
  auto bundle = isShipped ? AssetBundleManager::LoadBuiltIn(name) : AssetBundleManager::LoadDownloaded(name);
  return bundle ? bundle : AssetBundleManager::LoadDownloaded(COLLECTION_PARALLAX_ASSET_BUNDLE_BASENAME);
}

LocationBackground::Prefab LocationBackground::Load(const LocationParallaxConfigData& config) {
  const auto bundle = OpenBundle(config);
  if (Prefab prefab = bundle ? bundle->LoadAsset<engine::Template>(config.PrefabResPath) : nullptr)
    return prefab;
  return engine::Load<engine::Template>(COLLECTION_PARALLAX_RES_PATH_PREFIX + config.PrefabResPath);
}

void LocationBackground::Show(const Prefab& prefab, engine::GameObject* parent) {
  if (!prefab) LogIt::Error("LocationBackground", "null CurrentParallaxPrefab");
  if (!parent) return;
  Clear(*parent);
  if (const Prefab shown = prefab ? prefab : engine::Load<engine::Template>("Village/NoLandscape"))
    engine::Instantiate(shown, parent);
}

void LocationBackground::Clear(engine::GameObject& parent) {
  // Goes through a copy of the list, because destroying a child changes the parent's own while the
  // loop runs.
  for (engine::GameObject* child : std::vector(parent.Children())) engine::DestroyNow(child);
}

void LocationBackground::Layer::Fields(engine::Fields& f) {
  f("layer", layer);
  f("follows", follows);
}

void LocationBackground::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("layers", layers);
  f("horizonAboveMat", horizonAboveMat);
}

void LocationBackground::OnStart() {
  placemat_ = engine::FindFirst<PlacematViewModel>();
  // The mat moves late in the frame, maybe after this has had its turn: the ground would lag under the feet.
  if (engine::ScrollView* scroll = placemat_ ? placemat_->ScrollRect() : nullptr)
    scroll->ValueChanged.Add(this, [this](engine::Vec2) { Follow(); });
}

void LocationBackground::Follow() {
  if (!placemat_) return;
  // The middle of the far edge lies half the grid's depth beyond its offset: 20 rows of height 0.5
  // are 10 deep, so 5 is added.
  const float depth = placemat_->GridUnitSize().y * static_cast<float>(placemat_->GridSize().y);
  const engine::Vec2 farEdge = placemat_->GridOffset() + engine::Vec2{0, depth / 2};
  const engine::Vec2 horizon = GetTransform().ToLocal(placemat_->NpcParentTransform().World().Apply(farEdge));
  // Just the sideways part is scaled. With the horizon at x 200, a layer that follows by 0.1 goes
  // to 20 and one that follows by 1 to 200, while both keep the same height and so still meet.
  for (const Layer& each : layers)
    each.layer->SetAnchoredPosition({horizon.x * each.follows, horizon.y + horizonAboveMat});
}

}  // namespace game
