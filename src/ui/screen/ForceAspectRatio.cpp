#include "engine/canvas/Screen.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Camera.h"

namespace game {

// Keeps what the camera on its object sees at one ratio, with bars where the screen has another.
class ForceAspectRatio : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("targetaspect", targetaspect);
  }

 protected:
  void OnUpdate() override {
    auto* camera = Object().Get<engine::Camera>();
    if (!camera || fitted_ == engine::Screen::Size()) return;
    fitted_ = engine::Screen::Size();
    const float scale = fitted_.x / fitted_.y / targetaspect;
    const float width = std::min(1 / scale, 1.0f), height = std::min(scale, 1.0f);
    camera->viewport = {(1 - width) / 2, (1 - height) / 2, width, height};
  }

 private:
  float targetaspect = 0.5625f;  // Width over height.
  engine::Vec2 fitted_;
};
ENGINE_COMPONENT(ForceAspectRatio);

}  // namespace game
