/*
 * Sets the goods of a store bundle in a row and hides booster rows that have nothing switched on.
 * OnUpdate calls ResizeRect, which takes one gap from Spacing, walks the active groups with a
 * growing x and ends by setting the object's own width. The booster panel works on demand, so
 * Refresh has to be called after its slots change.
 */
#include "store/contents/BundleLayouts.h"

#include <algorithm>

#include "engine/canvas/RectTransform.h"

namespace game {

using engine::GameObject;

ENGINE_COMPONENT(CoinStoreBundleLayout);
ENGINE_COMPONENT(CoinStoreBoosterPanel);

void CoinStoreBundleLayout::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_minSpacing", m_minSpacing);
  f("m_maxSpacing", m_maxSpacing);
  f("m_childPivot", m_childPivot);
}

float CoinStoreBundleLayout::Spacing() const {
  std::ptrdiff_t goods = 0;
  for (const GameObject* group : Object().Children())
    goods += std::ranges::count_if(group->Children(), &GameObject::IsActiveSelf);
  // Up to three goods get the full m_maxSpacing. Beyond that the gap nears m_minSpacing: six goods
  // give 3 / 6 = 0.5, halfway between.
  return engine::Lerp(m_minSpacing, m_maxSpacing, goods <= 3 ? 1 : 3 / static_cast<float>(goods));
}

void CoinStoreBundleLayout::ResizeRect() {
  const float spacing = Spacing();
  float x = 0;
  for (GameObject* group : Object().Children()) {
    if (!group->IsActiveSelf()) continue;
    if (group != Object().Children().front()) x += spacing;
    const engine::Vec2 scale = group->transform.LocalScale();
    auto& rect = engine::RectTransform::Of(*group);
    // A group shrunk to 0.8 gets a pivot y of 2 - 0.8 = 1.2, outside its own rect, while a
    // full-sized one takes m_childPivot.
    rect.SetPivot(scale.y < 1 ? engine::Vec2{0, 2 - scale.y} : m_childPivot);
    rect.SetAnchoredPosition({x, 0});
    x += rect.Width() * scale.x;
  }
  engine::RectTransform::Of(Object()).SetWidth(x);
}

void CoinStoreBoosterPanel::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_rootTop", m_rootTop);
  f("m_rowTop", m_rowTop);
  f("m_rootBottom", m_rootBottom);
  f("m_rowBottom", m_rowBottom);
}

void CoinStoreBoosterPanel::Refresh() {
  Evaluate(*m_rootTop, m_rowTop);
  Evaluate(*m_rootBottom, m_rowBottom);
}

void CoinStoreBoosterPanel::Evaluate(GameObject& root, const Row& row) {
  root.SetActive(std::ranges::any_of(row, [](const auto& slot) { return slot->IsActiveSelf(); }));
}

}  // namespace game
