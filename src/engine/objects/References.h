#pragma once

#include <string_view>

#include "engine/base/Fields.h"

namespace engine {

class GameObject;

// The object that a text in an authored component means; a problem and null when there is none, or more than
// one.
GameObject* FindReferred(FieldReader& reader, const Json& name);

template <class T>
struct FieldType<Ref<T>> {
  static void Read(Ref<T>& value, const Json& from, FieldReader& reader) {
    value = nullptr;
    if (from.IsNull()) return;
    GameObject* object = FindReferred(reader, from);
    if (!object) return;
    if constexpr (std::is_same_v<T, GameObject>) {
      value = object;
    } else {
      value = object->template Get<T>();
      if (!value) reader.Problem(from.AsText() + " has no " + ReadableTypeName(typeid(T)));
    }
  }
  // What stands in a scene isn't stored.
  static Json Write(const Ref<T>&) { return {}; }
  static void Adopt(Ref<T>& value, const CloneMap& clones) {
    if (!value) return;
    const Trackable* original;
    if constexpr (std::is_base_of_v<Trackable, T>) {
      original = value.Get();
    } else {
      original = dynamic_cast<const Trackable*>(value.Get());
    }
    if (Trackable* copy = clones.Find(original)) value = dynamic_cast<T*>(copy);
  }
};

}  // namespace engine
