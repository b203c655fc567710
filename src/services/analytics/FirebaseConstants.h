#pragma once

#include "engine/base/PerRun.h"

namespace game {

// What analytics tells of the level under way.
class FirebaseConstants {
 public:
  static inline engine::PerRun<int> BubbleCountBeginning;
};

}  // namespace game
