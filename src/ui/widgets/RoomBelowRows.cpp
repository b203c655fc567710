#include "ui/widgets/RoomBelowRows.h"

#include <algorithm>

#include "engine/canvas/ScrollView.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(RoomBelowRows);

namespace {

// In the world.
float FootOf(engine::RectTransform& rect) {
  return rect.WorldCorners()[0].y;
}

}  // namespace

void RoomBelowRows::OnStart() {
  for (auto* list : Object().Parent()->GetAllInChildren<engine::ScrollView>(engine::Inactive::Include))
    if (list->IsVertical()) lists_.emplace_back(list);
}

void RoomBelowRows::OnLateUpdate() {
  constexpr float kSmallest = 0.45f;
  engine::RectTransform& picture = engine::RectTransform::Of(Object());
  const engine::Transform& around = Object().Parent()->transform;
  const float foot = FootOf(picture);
  const float height = around.ToWorld({0, picture.Height()}).y - around.ToWorld({0, 0}).y;
  float room = 1;
  for (const auto& list : lists_)
    if (list && list->Object().IsActive() && list->Content().Height() > 0)
      room = std::min(room, (FootOf(list->Content()) - foot) / height);
  GetTransform().SetLocalScale(room < kSmallest ? 0 : room);
}

}  // namespace game
