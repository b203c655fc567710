#pragma once

#include <vector>

#include "engine/data/Random.h"

namespace game {

// Deals its items in random order, each once before any comes again. Adding an item begins a new round.
template <class T>
class ShuffleBag {
 public:
  explicit ShuffleBag(int initCapacity = 0) { data.reserve(initCapacity); }

  void Add(const T& item, int amount = 1) {
    data.insert(data.end(), amount, item);
    currentPosition = Size() - 1;
  }

  // Only for a bag that holds something.
  const T& Next() {
    // What is left of a round lies at the front; the last of it always ends up at index 0.
    if (currentPosition < 1) {
      currentPosition = Size() - 1;
      return data.front();
    }
    std::swap(data[random.Int(0, currentPosition)], data[currentPosition]);
    return data[currentPosition--];
  }

  int Size() const { return static_cast<int>(data.size()); }

 private:
  engine::Random random;
  std::vector<T> data;
  int currentPosition = -1;
};

}  // namespace game
