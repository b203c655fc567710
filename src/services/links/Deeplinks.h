#pragma once

#include <string>

#include "progression/rewards/RewardData.h"

namespace game {

// Runs the commands in the links of in-app messages.
class Deeplinks {
 public:
  // The offer that a link has saved for a product, which is used up by this. No link saves one yet.
  static RewardData GetRewardData(const std::string& /*productId*/) { return {}; }
};

}  // namespace game
