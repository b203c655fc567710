#include "village/hud/SideColumn.h"

#include <algorithm>

#include "engine/canvas/Layout.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(SideColumn);

namespace {

constexpr float kSmallestInOneFile = 0.68f;
// Two files would hide much of the village at their full size.
constexpr float kLargestInTwoFiles = 0.72f;

}  // namespace

void SideColumn::OnLateUpdate() {
  engine::RectTransform& rect = engine::RectTransform::Of(Object());
  const float room = engine::RectTransform::Of(*Object().Parent()).Height();
  if (room <= 0) return;
  float scale = 1;
  if (auto* grid = Object().Get<engine::GridLayout>()) {
    const float file = grid->CellSize().x;
    const bool needsTwo = grid->PreferredHeight(file) * kSmallestInOneFile > room;
    // Two cells and their gaps, and no third.
    if (const float width = needsTwo ? 2.9f * file : file; width != rect.Width()) rect.SetWidth(width);
    if (needsTwo) scale = kLargestInTwoFiles;
  }
  // What a button that has just come adds isn't in the rectangle before the layouts' turn.
  const float height = engine::PreferredHeight(rect, rect.Width());
  if (height * scale > room) scale = room / height;
  if (scale != GetTransform().LocalScale().x) GetTransform().SetLocalScale(scale);
}

}  // namespace game
