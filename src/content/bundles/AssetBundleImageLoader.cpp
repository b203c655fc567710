#include "content/bundles/AssetBundleManager.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/GameObject.h"

namespace game {

// Shows a picture of a bundle in an image, and frees its memory with its object. A bundle for the village
// comes with the game, any other is downloaded; while it isn't there, the one of all places may have the
// picture.
class AssetBundleImageLoader : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("AssetBundleName", AssetBundleName);
    f("AssetFileName", AssetFileName);
    f("RawImageToFill", RawImageToFill);
    f("ImageToFill", ImageToFill);
  }

 protected:
  void OnStart() override {
    const bool isBuiltIn = AssetBundleName.find("village") != AssetBundleName.npos;
    AssetBundleManager::Bundle bundle = isBuiltIn ? AssetBundleManager::LoadBuiltIn(AssetBundleName)
                                                  : AssetBundleManager::LoadDownloaded(AssetBundleName);
    if (!bundle) bundle = AssetBundleManager::LoadDownloaded("cdn-collection-parallax");
    if (!bundle || AssetFileName.empty()) return;
    picture_ = bundle->LoadAsset<engine::Sprite>(AssetFileName);
    for (const auto& image : {RawImageToFill, ImageToFill})
      if (picture_ && image) image->SetSprite(picture_);
  }
  void OnDestroy() override {
    if (picture_) picture_->texture->Unload();
  }

 private:
  std::string AssetBundleName;
  std::string AssetFileName;
  engine::Ref<engine::ImageView> RawImageToFill;
  engine::Ref<engine::ImageView> ImageToFill;
  std::shared_ptr<engine::Sprite> picture_;
};
ENGINE_COMPONENT(AssetBundleImageLoader);

}  // namespace game
