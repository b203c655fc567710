/*
 * Puts a stored sorting layer and order on the renderer of its object, or on those of its whole
 * tree. The setters store one value and apply both at once; the late update can repeat this.
 */
#include "foundation/objects/SortingLayer.h"

#include "engine/objects/GameObject.h"
#include "engine/render/Renderer.h"

namespace game {

ENGINE_COMPONENT(SortingLayer);

void SortingLayer::SetSortingLayerName(std::string name) {
  m_sortingLayerName = std::move(name);
  Apply();
}

void SortingLayer::SetSortingOrder(int order) {
  m_sortingOrder = order;
  Apply();
}

void SortingLayer::OnLateUpdate() {
  // Repeating it also reaches renderers that joined the tree since, and undoes changes made
  // elsewhere.
  if (executeOnUpdate) Apply();
}

void SortingLayer::Apply() {
  auto sort = [this](engine::Renderer* renderer) {
    // An empty name keeps the layer a renderer has. The order has no such unset value and is
    // written each time.
    if (!m_sortingLayerName.empty()) renderer->SetSortingLayer(m_sortingLayerName);
    renderer->SetSortingOrder(m_sortingOrder);
  };
  if (applyToHierarchy) {
    for (engine::Renderer* renderer : Object().GetAllInChildren<engine::Renderer>()) sort(renderer);
  } else if (auto* renderer = Object().Get<engine::Renderer>()) {
    sort(renderer);
  }
}

void SortingLayer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_sortingLayerName", m_sortingLayerName);
  f("m_sortingOrder", m_sortingOrder);
  f("applyToHierarchy", applyToHierarchy);
  f("executeOnUpdate", executeOnUpdate);
}

}  // namespace game
