#include "ui/widgets/SetSortingLayer.h"

#include "engine/objects/GameObject.h"
#include "engine/render/Renderer.h"

namespace game {

ENGINE_COMPONENT(SetSortingLayer);
ENGINE_COMPONENT(SortingOrder);

void SetSortingLayer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_sortingLayer", m_sortingLayer);
}

void SetSortingLayer::SetLayer(std::string name) {
  m_sortingLayer = std::move(name);
  for (auto* renderer : Object().GetAllInChildren<engine::Renderer>())
    renderer->SetSortingLayer(m_sortingLayer);
}

void SortingOrder::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_sortingOrder", m_sortingOrder);
}

void SortingOrder::SetSortingOrder(int order) {
  const int change = (order - m_sortingOrder) * kMultiplier;
  m_sortingOrder = order;
  for (auto* renderer : Object().GetAllInChildren<engine::Renderer>())
    renderer->SetSortingOrder(renderer->SortingOrder() + change);
}

}  // namespace game
