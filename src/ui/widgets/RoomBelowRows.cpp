#include "ui/widgets/RoomBelowRows.h"

#include <algorithm>

#include "engine/canvas/ScrollView.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(RoomBelowRows);

void RoomBelowRows::OnStart() {
  for (const engine::GameObject* part : Object().Parent()->Children())
    if (auto* list = part->Get<engine::ScrollView>()) list_ = list;
}

void RoomBelowRows::OnLateUpdate() {
  constexpr float kSmallest = 0.45f;
  if (!list_) return;
  const float rows = list_->Object().IsActive() ? list_->Content().Height() : 0;
  const float room = (list_->Viewport().Height() - rows) / engine::RectTransform::Of(Object()).Height();
  GetTransform().SetLocalScale(room < kSmallest ? 0 : std::min(room, 1.0f));
}

}  // namespace game
