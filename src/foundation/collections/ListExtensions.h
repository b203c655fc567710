#pragma once

#include <utility>

#include "engine/machine/Random.h"

namespace game {

// Only for a list that holds something.
template <class List>
const auto& RandomElement(const List& listToPullFrom) {
  return listToPullFrom[engine::Random::Shared().Int(0, static_cast<int>(listToPullFrom.size()))];
}

template <class List>
void Randomize(List& listToRandomize) {
  int count = static_cast<int>(std::size(listToRandomize));
  if (count < 2) return;
  for (auto& element : listToRandomize)
    std::swap(element, listToRandomize[engine::Random::Shared().Int(0, count)]);
}

}  // namespace game
