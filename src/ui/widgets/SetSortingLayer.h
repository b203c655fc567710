#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace game {

// Puts all renderers of its object and below it into one sorting layer.
class SetSortingLayer : public engine::Component {
 public:
  const std::string& sortingLayer() const { return m_sortingLayer; }
  void SetLayer(std::string name);

  void Fields(engine::Fields& f) override;

 private:
  std::string m_sortingLayer;
};

// Moves all renderers of its object and below it over others or under them. How they lie among each other
// stays.
class SortingOrder : public engine::Component {
 public:
  // Room for the renderers of one group between two orders.
  static constexpr int kMultiplier = 50;

  int sortingOrder() const { return m_sortingOrder; }
  void SetSortingOrder(int order);

  void Fields(engine::Fields& f) override;

 private:
  int m_sortingOrder = 0;
};

}  // namespace game
