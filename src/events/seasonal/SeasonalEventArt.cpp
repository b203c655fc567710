#include "content/bundles/AssetBundleManager.h"
#include "engine/canvas/ImageView.h"
#include "events/seasonal/SeasonalEventManager.h"

namespace game {
namespace {

// Shows a picture from the art bundle of the player's event in place of the usual one, if there is any.
class SeasonalEventRawImageLoadFromAssetBundle : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_textureNameInBundle", m_textureNameInBundle);
    f("m_imageComponent", m_imageComponent);
  }

 protected:
  // An override, since the next event may have no art of its own.
  void OnEnable() override {
    if (!m_imageComponent) m_imageComponent = Object().Get<engine::ImageView>();
    if (m_imageComponent) m_imageComponent->SetOverrideSprite(EventPicture());
  }

 private:
  std::shared_ptr<engine::Sprite> EventPicture() const {
    const SeasonalEventData* event = ActiveSeasonalEvent::Definition();
    if (!event || event->assetBundleName.empty()) return nullptr;
    const auto bundle = AssetBundleManager::LoadDownloaded(event->assetBundleName);
    return bundle ? bundle->LoadAsset<engine::Sprite>(m_textureNameInBundle) : nullptr;
  }

  std::string m_textureNameInBundle;
  engine::Ref<engine::ImageView> m_imageComponent;
};
ENGINE_COMPONENT(SeasonalEventRawImageLoadFromAssetBundle);

// For a clip's event: puts an object back to its own size.
class NormalizeScaleClass : public engine::Component {
 public:
  void NormalizeScale() {
    if (target) target->transform.SetLocalScale(1.0f);
  }

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("target", target);
  }
  void Methods(engine::Methods& m) override {
    Component::Methods(m);
    m("NormalizeScale", &NormalizeScaleClass::NormalizeScale);
  }

 private:
  engine::Ref<engine::GameObject> target;
};
ENGINE_COMPONENT(NormalizeScaleClass);

}  // namespace
}  // namespace game
