#include "engine/canvas/ImageView.h"
#include "foundation/LogIt.h"

namespace game {

// Loads an image's sprite when it is switched on, not with the scene.
class DelayedSpriteLoader : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("spriteReference", spriteReference);
    f("m_imageToLoadSpriteIn", m_imageToLoadSpriteIn);
    f("m_unloadOnDestroy", m_unloadOnDestroy);
  }

 protected:
  void OnEnable() override {
    auto sprite = engine::Load<engine::Sprite>(spriteReference);
    if (!sprite) return LogIt::Error(this, "There is no sprite " + spriteReference);
    if (m_imageToLoadSpriteIn) m_imageToLoadSpriteIn->SetSprite(sprite);
  }
  void OnDisable() override {
    if (!m_unloadOnDestroy && m_imageToLoadSpriteIn) m_imageToLoadSpriteIn->SetSprite(nullptr);
  }

 private:
  std::string spriteReference;
  engine::Ref<engine::ImageView> m_imageToLoadSpriteIn;
  bool m_unloadOnDestroy = false;  // Keeps it while the object is switched off and on.
};
ENGINE_COMPONENT(DelayedSpriteLoader);

}  // namespace game
