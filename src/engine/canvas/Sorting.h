#pragma once

#include <string_view>

#include "engine/objects/Component.h"
#include "engine/render/SortingLayer.h"

namespace engine {

// A part of a canvas in which things stand before and behind each other, whatever their order in the
// hierarchy. The SortingGroups below it are drawn by layer, then order, over all else that it holds, and are
// touched the other way round. Masks between a scope and its groups don't cut them.
class SortingScope : public Component {};

// Sorts its object, with all below it as one, in the SortingScope above. It does nothing outside a scope, or
// within another group.
class SortingGroup : public Component {
 public:
  SortingLayer sortingLayer;
  int sortingOrder = 0;

  // A name that doesn't exist is an error in the log and changes nothing.
  void SetSortingLayer(std::string_view name);

  void Fields(engine::Fields& f) override;
};

}  // namespace engine
