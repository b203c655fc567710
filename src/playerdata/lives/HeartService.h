#pragma once

#include <string>

#include "playerdata/lives/BaseHeartReplenishTimerService.h"

namespace game {

enum class LifeEffector;

// The lives of a scene, with the grants of rewards and of the store.
class HeartService : public BaseHeartReplenishTimerService {
 public:
  // Why, the hours or -1, and with what product: for the reports.
  static inline engine::Event<LifeEffector, int, const std::string&> LivesGranted;

  // The scene's own, which tells its counters. Without one, another for this frame: lives stand in the
  // record.
  static HeartService& Any();

  using BaseHeartReplenishTimerService::AddExtraHeart;
  using BaseHeartReplenishTimerService::GrantUnlimitedHeartsBooster;

  void GrantUnlimitedHeartsBooster(engine::TimeSpan duration, LifeEffector lifeEffector,
                                   const std::string& skuId = {});
  bool AddExtraHeart(int count, LifeEffector lifeEffector, const std::string& skuId = {});
};

}  // namespace game
