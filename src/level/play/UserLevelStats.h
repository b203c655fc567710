#pragma once

#include "engine/base/PerRun.h"

namespace game {

// What happens in the level under way, for the statistics.
class UserLevelStats {
 public:
  static inline engine::PerRun<int> colorChanges;       // Swaps in the queue.
  static inline engine::PerRun<int> currencySpentSoft;  // Coins.
};

}  // namespace game
