/*
 * Looks up an item's price by its id and the player's cohort, in a sheet filled from a loaded CSV
 * file. CreateInstance has to hand over the download manager, as OnStart loads with it.
 */
#include "village/prices/NpcItemPriceABTesting.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(NpcItemPriceABTesting);

void NpcItemPriceABTesting::CreateInstance(DownloadManager* downloadManager) {
  engine::NewObject<NpcItemPriceABTesting>("NpcItemPriceABTesting").downloadManager_ = downloadManager;
}

std::string NpcItemPriceABTesting::Group() {
  if (auto group = GameConstants::TryGetString(GameConstantsKeys::NpcItemPriceGroup)) return *group;
  LogIt::Error("NpcItemPriceABTesting", "Failed to get group.");
  return CohortSheet::kDefaultCohort;
}

std::optional<int> NpcItemPriceABTesting::GetNpcPrice(const std::string& itemId) const {
  // The cohort is asked for on each call, so a change of it shows at once.
  return prices_.GetInt(itemId, Group());
}

}  // namespace game
