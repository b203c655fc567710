/*
 * Decides whether goods suit the player by checking locked boosters and costumes, and for bundles
 * also the characters already owned. Without a player record the answer is no.
 */
#include "store/catalogue/GoodsForPlayer.h"

#include <algorithm>

#include "content/records/StoreItemData.h"
#include "content/tables/BoosterDatabase.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

bool CanUseAll(const StoreItemData& goods) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  const auto boosters = engine::Load<BoosterDatabase>("BoosterDatabase");
  if (!record || !boosters) return false;
  // The index counts from 0, so index 9 means 10 completed levels.
  const int levelsCompleted = record->highestLevelCompletedIndex + 1;
  // A kind that the table doesn't know locks nothing.
  for (const auto& [kind, amount] : goods.boosterQuantityData)
    if (boosters->HasBoosterData(kind) && boosters->BoosterIsLocked(kind, levelsCompleted)) return false;
  return std::ranges::none_of(goods.costumesIdList, CostumesManager::IsCostumeLocked);
}

bool IsForThisPlayer(StoreItemData& bundle) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // The record is tested first, as the last check reads from it.
  return record && CanUseAll(bundle) && !bundle.HasOwnedWumple(record->unlockedNPCs);
}

}  // namespace game
