#include "engine/animation/Tween.h"
#include "engine/canvas/RectTransform.h"

namespace game {

// Bobs up and down, to point at something.
class BounceArrow : public engine::Component {
 protected:
  void OnStart() override {
    // A unit of the world has as many pixels on a canvas.
    const float height = Object().Get<engine::RectTransform>() ? 60 : 0.6f;
    const engine::Affine turn = engine::Affine::Of({}, GetTransform().LocalRotation(), {1, 1});
    LocalMoveBy(Object(), turn.ApplyDirection({0, height}), 0.5f)
        .With(engine::Ease::Linear)
        .BackAndForth();
  }
};
ENGINE_COMPONENT(BounceArrow);

}  // namespace game
