#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace game {

// Sorts its object's renderer, or all those below it too, by layer and order.
class SortingLayer : public engine::Component {
 public:
  const std::string& sortingLayerName() const { return m_sortingLayerName; }
  void SetSortingLayerName(std::string name);
  int sortingOrder() const { return m_sortingOrder; }
  void SetSortingOrder(int order);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { Apply(); }
  void OnLateUpdate() override;

 private:
  void Apply();

  std::string m_sortingLayerName;  // Empty: the renderers keep theirs.
  int m_sortingOrder = 0;
  bool applyToHierarchy = false;
  bool executeOnUpdate = false;
};

}  // namespace game
