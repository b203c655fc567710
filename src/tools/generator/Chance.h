#pragma once

#include <iterator>
#include <utility>

#include "engine/data/Random.h"

namespace game::generator {

// The standard library's shuffle differs from one make to another, and levels must not.
void Shuffle(auto& things, engine::Random& random) {
  for (int i = static_cast<int>(std::size(things)); i > 1; --i)
    std::swap(std::begin(things)[i - 1], std::begin(things)[random.Int(0, i)]);
}

auto OneOf(const auto& things, engine::Random& random) {
  return std::begin(things)[random.Int(0, static_cast<int>(std::size(things)))];
}

}  // namespace game::generator
