/*
 * Carries art to its place on the mat, one step per frame, and finds the middle of a canvas
 * element. The flight moves evenly while the scale rises and falls.
 */
#include "village/placemat/MatFlight.h"

#include "content/characters/CollectionNpcAnimationLoader.h"
#include "engine/animation/Easing.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/Time.h"

namespace game {

engine::Routine FlyToMat(engine::Ref<CollectNpcAnimController> art, engine::Vec2 end, float seconds) {
  constexpr float kSwell = 1.0f / 3, kLanded = CollectionNpcAnimationLoader::kCanvasScale;
  const engine::Vec2 start = art->GetTransform().LocalPosition();
  // Both halves of the scaling meet at this peak, so the size doesn't jump when a third of the way
  // is done.
  const float first = art->GetTransform().LocalScale().y, peak = first + kLanded;
  // The art is checked again after each frame, as it may be destroyed during the wait. With zero
  // seconds the loop is skipped and the art lands at once.
  for (float elapsed = 0; art && elapsed < seconds; elapsed += engine::Time::Delta()) {
    const float way = elapsed / seconds;
    const float scale =
        way < kSwell
            ? engine::Lerp(first, peak, engine::Eased(engine::Ease::OutQuad, way / kSwell))
            : engine::Lerp(peak, kLanded, engine::Eased(engine::Ease::InQuad, (way - kSwell) / (1 - kSwell)));
    art->GetTransform().SetLocalScale(scale);
    art->GetTransform().SetLocalPosition({engine::Lerp(start, end, way), 0});
    co_await engine::NextFrame();
  }
  if (!art) co_return;
  // The last step in the loop falls short of the end, so the exact size and place are set here.
  art->GetTransform().SetLocalScale(kLanded);
  art->GetTransform().SetLocalPosition({end, 0});
}

engine::Vec3 MiddleOf(engine::GameObject& part) {
  const auto corners = engine::RectTransform::Of(part).WorldCorners();
  return engine::Lerp(corners[0], corners[2], 0.5f);
}

}  // namespace game
