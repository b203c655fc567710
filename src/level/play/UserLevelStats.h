#pragma once

namespace game {

// What happens in the level under way, for the statistics.
class UserLevelStats {
 public:
  static inline int colorChanges = 0;  // Swaps in the queue.
};

}  // namespace game
