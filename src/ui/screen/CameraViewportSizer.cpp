/*
 * Narrows a camera's viewport and centres it when the screen is wider than the design ratio. The
 * size last fitted is kept, so the work is done again only after the screen's size has changed.
 */
#include "engine/canvas/Screen.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Camera.h"
#include "foundation/logging/LogIt.h"

namespace game {

namespace {
constexpr float kDesignRatio = 43.0f / 75;
}

// Keeps the playfield's proportions on a wide screen: its camera sees a part in the middle.
class CameraViewportSizer : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_camera", m_camera);
  }

 protected:
  void OnStart() override {
    if (!m_camera) LogIt::Error(this, "null camera");
  }
  void OnUpdate() override {
    if (m_camera && fitted_ != engine::Screen::Size()) AdjustCameraViewportWidth();
  }

 private:
  void AdjustCameraViewportWidth() {
    fitted_ = engine::Screen::Size();
    // A screen 86 wide and 75 high gives 0.5, so x becomes 0.25. A screen narrower than the design
    // ratio is clamped to the full width, with x at 0.
    const float width = engine::Clamp01(kDesignRatio * fitted_.y / fitted_.x);
    m_camera->ResetAspect();
    m_camera->viewport.x = (1 - width) / 2;
    m_camera->viewport.width = width;
  }

  engine::Ref<engine::Camera> m_camera;
  engine::Vec2 fitted_;
};
ENGINE_COMPONENT(CameraViewportSizer);

}  // namespace game
