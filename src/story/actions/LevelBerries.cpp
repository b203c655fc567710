/*
 * Replays the berries of the last level in the village by taking them out of the balance and
 * adding them again. BringLevelBerries chooses between the plain reward and the doubled one,
 * clears the amounts in the record and leaves the exchange and the save to FlyIn. Clearing comes
 * before that save, so that a reward once brought is not brought again.
 */
#include "story/actions/LevelBerries.h"

#include <algorithm>
#include <utility>

#include "content/tables/IconDatabase.h"
#include "engine/resources/Asset.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/PurchaseSuccessPopup.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudCounters.h"

namespace game {
namespace {

engine::Routine FlyIn(int levelBerries, int promised, BerryEffector effector) {
  const int taken = TakeBackLevelBerries(levelBerries);
  WumpleInventory::AddBerries(taken + promised, effector, {}, true);
  VuvavedSaveService::Instance()->Save(false);
  co_await AwaitCounters();
}

}  // namespace

engine::Routine BringLevelBerries() {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  if (record.adWumpleberryReward <= 0) {
    co_await AwaitCounters();  // A villager's or a friend's reward comes first.
    if (record.wumpleberryReward > 0)
      co_await FlyIn(std::exchange(record.wumpleberryReward, 0), 0, BerryEffector::IGNORE);
    co_return;
  }
  if (auto* popup = GetPopup<PurchaseSuccessPopup>("PurchaseSuccessPopup")) {
    popup->SetQuantity(2 * record.adWumpleberryReward);
    popup->SetProductIcon(
        engine::Load<IconDatabase>("IconDatabase")->GetIcon(BoosterType::WumpleberrySingle));
    popup->SetPrefixWithX(false);
    co_await ShowUntilClosed(popup);
  }
  const int berries = std::exchange(record.adWumpleberryReward, 0);
  record.wumpleberryReward = 0;  // They are among them.
  co_await FlyIn(berries, berries, BerryEffector::LEVELWINDOUBLE);
}

int TakeBackLevelBerries(int berries) {
  // With 50 berries paid and 20 left, 20 are taken, and a doubled reward then adds 20 + 50 = 70.
  const int taken = std::min(berries, WumpleInventory::WumpleBerryCount());
  WumpleInventory::RemoveBerries(taken, BerryEffector::IGNORE);
  // Without a HUD there is no counter to correct, but the berries are taken all the same.
  if (CollectionHudManager* hud = CollectionHudManager::Instance()) hud->counters->ShowBerriesAtOnce();
  return taken;
}

}  // namespace game
