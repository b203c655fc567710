#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/Fields.h"

namespace engine {

// A value with its moment, written [time, value].
template <class T>
struct Keyed {
  float time = 0;
  T value{};
};

// In the order of time; authored lists are never empty.
template <class T>
using Keys = std::vector<Keyed<T>>;

// The key that counts at a moment: the last one that has come, or the first one before any has.
template <class T>
const Keyed<T>& KeyAt(const Keys<T>& keys, float time) {
  auto next = std::ranges::upper_bound(keys, time, {}, &Keyed<T>::time);
  return next == keys.begin() ? *next : next[-1];
}

template <class T>
T Between(const Keys<T>& keys, float time) {
  const Keyed<T>& from = KeyAt(keys, time);
  if (time <= from.time || &from == &keys.back()) return from.value;
  const Keyed<T>& to = *(&from + 1);
  return Lerp(from.value, to.value, (time - from.time) / (to.time - from.time));
}

template <class T>
struct FieldType<Keyed<T>> {
  static void Read(Keyed<T>& value, const Json& from, FieldReader& reader) {
    if (from.Size() != 2 || !from.At(0).IsNumber()) return reader.Problem("is no key: [time, value]");
    value.time = static_cast<float>(from.At(0).AsDouble());
    FieldType<T>::Read(value.value, from.At(1), reader);
  }
  static Json Write(const Keyed<T>& value) {
    return Json::MakeArray({value.time, FieldType<T>::Write(value.value)});
  }
};

template <class T>
struct FieldType<Keys<T>> {
  static void Read(Keys<T>& value, const Json& from, FieldReader& reader) {
    if (!from.IsArray() || from.Size() == 0) return reader.Problem("is no list of keys");
    Keys<T> keys;
    for (const Json& element : from.Elements()) {
      FieldReader::Inside inside(reader, std::to_string(keys.size()));
      FieldType<Keyed<T>>::Read(keys.emplace_back(), element, reader);
    }
    if (!std::ranges::is_sorted(keys, {}, &Keyed<T>::time)) return reader.Problem("has keys out of order");
    value = std::move(keys);
  }
  static Json Write(const Keys<T>& value) {
    Json list = Json::MakeArray();
    for (const Keyed<T>& key : value) list.Add(FieldType<Keyed<T>>::Write(key));
    return list;
  }
};

}  // namespace engine
