/*
 * Small helpers for lists: a linear search, adding without duplicates, and random picking and
 * shuffling through the shared generator.
 */
#pragma once

#include <utility>

#include "engine/data/Random.h"

namespace game {

template <class List, class T>
bool Contains(const List& list, const T& value) {
  for (const auto& element : list)
    if (element == value) return true;
  return false;
}

// False where the list has it already.
template <class List, class T>
bool AddOnce(List& list, const T& value) {
  if (Contains(list, value)) return false;
  list.push_back(value);
  return true;
}

// Only for a list that holds something.
template <class List>
const auto& RandomElement(const List& listToPullFrom) {
  // The size is passed as the upper bound, so this relies on Int leaving that bound out.
  return listToPullFrom[engine::Random::Shared().Int(0, static_cast<int>(listToPullFrom.size()))];
}

template <class List>
void Randomize(List& listToRandomize) {
  int count = static_cast<int>(std::size(listToRandomize));
  if (count < 2) return;
  // Each position swaps with one drawn from the whole list, possibly itself.
  for (auto& element : listToRandomize)
    std::swap(element, listToRandomize[engine::Random::Shared().Int(0, count)]);
}

}  // namespace game
