/*
 * Adds a report event to the grants of lives, and finds a service for callers that have none at
 * hand.
 */
#include "playerdata/lives/HeartService.h"

#include "engine/objects/World.h"

namespace game {

ENGINE_COMPONENT(HeartService);

HeartService& HeartService::Any() {
  if (auto* hearts = engine::FindFirst<HeartService>()) return *hearts;
  auto& standIn = engine::NewObject<HeartService>("HeartService");
  engine::Destroy(&standIn.Object());
  return standIn;
}

void HeartService::GrantUnlimitedHeartsBooster(engine::TimeSpan duration, LifeEffector lifeEffector,
                                               const std::string& skuId) {
  GrantUnlimitedHeartsBooster(duration);
  // Hours are cut to whole ones: 90 minutes are reported as 1.
  LivesGranted(lifeEffector, static_cast<int>(duration.TotalHours()), skuId);
}

bool HeartService::AddExtraHeart(int count, LifeEffector lifeEffector, const std::string& skuId) {
  if (!AddExtraHeart(count)) return false;
  LivesGranted(lifeEffector, -1, skuId);
  return true;
}

}  // namespace game
