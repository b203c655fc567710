#pragma once

#include <vector>

#include "engine/base/Event.h"

namespace game {

// A list that tells when an element is replaced by its index. Whatever else changes it stays silent.
template <class T>
class ObservedList : public std::vector<T> {
 public:
  using std::vector<T>::vector;

  const T& operator[](std::size_t index) const { return std::vector<T>::operator[](index); }
  void Set(std::size_t index, T value) {
    this->at(index) = std::move(value);
    Changed(static_cast<int>(index));
  }

  engine::Event<int> Changed;
};

}  // namespace game
