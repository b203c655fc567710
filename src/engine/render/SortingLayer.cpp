/*
 * Turns the names of sorting layers into positions in one list and back. The list is read from a
 * resource, and the position is what a SortingLayer holds.
 */
#include "engine/render/SortingLayer.h"

#include <algorithm>

#include "engine/resources/Asset.h"

namespace engine {
namespace {

const std::vector<std::string>& Names() {
  static KeptResource<std::vector<std::string>> names([] {
    auto read = FromJson<std::vector<std::string>>(ReadJsonResource("SortingLayers.json"));
    // Put in front so that index 0, which a layer has by default, is "Default"; the file's first
    // layer gets 1.
    read.insert(read.begin(), "Default");
    return read;
  });
  return names.Get();
}

}  // namespace

std::optional<SortingLayer> SortingLayer::Find(std::string_view name) {
  auto found = std::ranges::find(Names(), name);
  if (found == Names().end()) return std::nullopt;
  return SortingLayer(static_cast<int>(found - Names().begin()));
}

const std::string& SortingLayer::Name() const {
  return Names().at(static_cast<std::size_t>(index_));
}

void FieldType<SortingLayer>::Read(SortingLayer& value, const Json& from, FieldReader& reader) {
  if (auto found = SortingLayer::Find(from.AsText())) {
    value = *found;
  } else {
    // The value keeps the layer it had.
    reader.Problem("\"" + from.AsText() + "\" is no sorting layer");
  }
}

}  // namespace engine
