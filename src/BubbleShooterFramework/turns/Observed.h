#pragma once

#include <utility>

#include "engine/base/Event.h"

namespace shooter {

// A value that tells when it changes. Used like the value itself.
template <class T>
class Observed {
 public:
  Observed(T value = {}) : value_(value) {}
  Observed(const Observed&) = default;
  Observed& operator=(const Observed& other) { return *this = other.value_; }
  Observed& operator=(T value) {
    if (value == value_) return *this;
    value_ = value;
    ChangedEvent(value);
    return *this;
  }
  operator T() const { return value_; }

  engine::Event<T> ChangedEvent;

 private:
  T value_;
};

}  // namespace shooter
