#pragma once

#include <memory>

#include "engine/base/PerRun.h"

namespace online {

// For the interface of an outside service. Its `static std::unique_ptr<T> MakeOwn()` makes our version.
template <class T>
class Replaceable {
 public:
  virtual ~Replaceable() = default;

  // Our version, or what a platform or a test put in its place. Null only after Use(nullptr).
  static T* Instance() { return Current().get(); }
  static void Use(std::unique_ptr<T> service) { Current() = std::move(service); }

 private:
  static std::unique_ptr<T>& Current() {
    static engine::PerRun<std::unique_ptr<T>> current(&T::MakeOwn);
    return *current;
  }
};

}  // namespace online
