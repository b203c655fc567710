#pragma once

#include <string>

#include "playerdata/lives/BaseHeartReplenishTimerService.h"

namespace game {

enum class LifeEffector;

// The lives of a scene, with the grants of rewards and of the store, which the analytics hear of.
class HeartService : public BaseHeartReplenishTimerService {
 public:
  using BaseHeartReplenishTimerService::AddExtraHeart;
  using BaseHeartReplenishTimerService::GrantUnlimitedHeartsBooster;

  void GrantUnlimitedHeartsBooster(engine::TimeSpan duration, LifeEffector lifeEffector,
                                   const std::string& skuId = {});
  bool AddExtraHeart(int count, LifeEffector lifeEffector, const std::string& skuId = {});
};

}  // namespace game
