#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "engine/render/SpriteRenderer.h"
#include "foundation/assets/DelayedAsset.h"

namespace game {

// Loads a picture only when it is first seen, and frees it when it is switched off or, on request, destroyed.
class DelayedSpriteLoader : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("spriteReference", spriteReference);
    f("m_imageToLoadSpriteIn", m_imageToLoadSpriteIn);
    f("m_spriteRendererToLoadSpriteIn", m_spriteRendererToLoadSpriteIn);
    f("m_unloadOnDestroy", m_unloadOnDestroy);
  }

 protected:
  void OnEnable() override { Show(spriteReference.Load<engine::Sprite>()); }
  void OnDisable() override {
    if (!m_unloadOnDestroy) Release();
  }
  void OnDestroy() override {
    if (m_unloadOnDestroy) Release();
  }

 private:
  void Show(std::shared_ptr<engine::Sprite> sprite) {
    if (m_imageToLoadSpriteIn) return m_imageToLoadSpriteIn->SetSprite(std::move(sprite));
    if (m_spriteRendererToLoadSpriteIn) m_spriteRendererToLoadSpriteIn->sprite = std::move(sprite);
  }
  void Release() {
    // The editor switches the same few pictures on and off all the time.
    if (engine::World::Instance().ActiveSceneName() == "VuvavedLevelEditor") return;
    Show(nullptr);
    spriteReference.Unload();
  }

  DelayedAsset spriteReference;
  engine::Ref<engine::ImageView> m_imageToLoadSpriteIn;
  engine::Ref<engine::SpriteRenderer> m_spriteRendererToLoadSpriteIn;
  bool m_unloadOnDestroy = false;
};
ENGINE_COMPONENT(DelayedSpriteLoader);

}  // namespace game
