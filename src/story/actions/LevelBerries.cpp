#include "story/actions/LevelBerries.h"

#include <algorithm>
#include <utility>

#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudCounters.h"

namespace game {

engine::Routine BringLevelBerries() {
  const auto haveAllLanded = [] {
    const CollectionHudManager* hud = CollectionHudManager::Instance();
    return !hud || !hud->counters->IsAnythingFlying();
  };
  // A friend's reward comes first.
  co_await engine::Until(haveAllLanded);
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  if (record.wumpleberryReward <= 0 || record.adWumpleberryReward > 0) co_return;
  const int berries = TakeBackLevelBerries(std::exchange(record.wumpleberryReward, 0));
  WumpleInventory::AddBerries(berries, BerryEffector::IGNORE, {}, true);
  VuvavedSaveService::Instance()->Save(false);
  co_await engine::Until(haveAllLanded);
}

int TakeBackLevelBerries(int berries) {
  const int taken = std::min(berries, WumpleInventory::WumpleBerryCount());
  WumpleInventory::RemoveBerries(taken, BerryEffector::IGNORE);
  if (CollectionHudManager* hud = CollectionHudManager::Instance()) hud->counters->ShowBerriesAtOnce();
  return taken;
}

}  // namespace game
