#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

namespace engine {

// What is drawn together: "Default", and over it the layers of Data/Resources/SortingLayers.json in their
// order.
class SortingLayer {
 public:
  SortingLayer() = default;
  static std::optional<SortingLayer> Find(std::string_view name);

  const std::string& Name() const;
  int Index() const { return index_; }
  friend bool operator==(SortingLayer, SortingLayer) = default;

 private:
  explicit SortingLayer(int index) : index_(index) {}
  int index_ = 0;
};

template <>
struct FieldType<SortingLayer> {
  static void Read(SortingLayer& value, const Json& from, FieldReader& reader);
  static Json Write(SortingLayer value) { return value.Name(); }
};

}  // namespace engine
