#include "village/hud/SideColumn.h"

#include "engine/canvas/RectTransform.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(SideColumn);

void SideColumn::OnLateUpdate() {
  const float room = engine::RectTransform::Of(*Object().Parent()).Height();
  const float height = engine::RectTransform::Of(Object()).Height();
  const float scale = height > room && room > 0 ? room / height : 1;
  if (scale != GetTransform().LocalScale().x) GetTransform().SetLocalScale(scale);
}

}  // namespace game
