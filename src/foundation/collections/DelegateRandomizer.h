#pragma once

#include <functional>
#include <vector>

#include "foundation/collections/ListExtensions.h"

namespace game {

// Collects actions and runs them in random order.
class DelegateRandomizer {
 public:
  void Add(std::function<void()> action) { randomizedActions.push_back(std::move(action)); }

  // Actions that are added meanwhile run at the end.
  void RunRandomlyAndClear() {
    Randomize(randomizedActions);
    for (std::size_t i = 0; i < randomizedActions.size(); ++i) {
      // The list may grow under an action that runs.
      if (std::function<void()> action = std::move(randomizedActions[i])) action();
    }
    randomizedActions.clear();
  }

 private:
  std::vector<std::function<void()>> randomizedActions;
};

}  // namespace game
