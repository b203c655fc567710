#include "playerdata/lives/HeartService.h"

#include "services/analytics/Analytics.h"

namespace game {

ENGINE_COMPONENT(HeartService);

void HeartService::GrantUnlimitedHeartsBooster(engine::TimeSpan duration, LifeEffector lifeEffector,
                                               const std::string& skuId) {
  GrantUnlimitedHeartsBooster(duration);
  Analytics::Lives_Event(lifeEffector, static_cast<int>(duration.TotalHours()), skuId);
}

bool HeartService::AddExtraHeart(int count, LifeEffector lifeEffector, const std::string& skuId) {
  if (!AddExtraHeart(count)) return false;
  Analytics::Lives_Event(lifeEffector, -1, skuId);
  return true;
}

}  // namespace game
