#pragma once

#include "engine/base/Fields.h"

namespace game {

// Finds what an object keeps by name, and the names by which it keeps that.
class PropertyHelper {
 public:
  // Null for no object, and for a name that it doesn't know.
  template <engine::Record T>
  static engine::Json GetPropertyValue(const T* src, std::string_view propName) {
    const auto field = src ? engine::FindField(const_cast<T&>(*src), propName) : engine::FieldPointer();
    return field ? field.ops->write(field.value) : engine::Json();
  }

  // GetProperty(&Offer::minLevel) is "minLevel". Empty for what isn't kept.
  template <engine::Record T, class Value>
  static std::string GetProperty(Value T::*selector) {
    T object;
    NameOf name(&(object.*selector));
    object.Fields(name);
    return name.found;
  }

 private:
  struct NameOf final : engine::Fields {
    explicit NameOf(const void* wanted) : wanted(wanted) {}
    void Visit(std::string_view name, void* value, const engine::FieldOps&) override {
      if (value == wanted) found = name;
    }
    const void* wanted;
    std::string found;
  };
};

}  // namespace game
