/*
 * Lists a sorting group's layer and order as fields and looks up a layer by its name, keeping the
 * old one when the name is unknown.
 */
#include "engine/canvas/Sorting.h"

#include "engine/base/Log.h"

namespace engine {

ENGINE_COMPONENT(SortingScope);
ENGINE_COMPONENT(SortingGroup);

void SortingGroup::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("sortingLayer", sortingLayer);
  f("sortingOrder", sortingOrder);
}

void SortingGroup::SetSortingLayer(std::string_view name) {
  if (auto layer = SortingLayer::Find(name)) {
    sortingLayer = *layer;
  } else {
    Log::Error(ToText() + ": there is no sorting layer \"" + std::string(name) + "\"");
  }
}

}  // namespace engine
