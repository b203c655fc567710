/*
 * Decides whether a limited-time bundle runs for this player, how long it has left, and in which
 * order a screen fills its places with such bundles.
 */
#include "store/catalogue/LimitedTimeBundles.h"

#include <algorithm>

#include "content/records/StoreItemData.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

bool LimitedTimeBundles::IsOnOffer(StoreItemData& bundle) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return bundle.dataType == StoreItemData::DataType::LTO_BUNDLE && bundle.IsOnOffer(ServerTime::Now()) &&
         !bundle.IsMarkedAsBought() && record && !bundle.HasOwnedWumple(record->unlockedNPCs);
}

engine::TimeSpan LimitedTimeBundles::TimeLeft(const StoreItemData& bundle) {
  return std::max(bundle.limitedTimeOfferEndTime.ToUtc() - ServerTime::Now(), engine::TimeSpan());
}

int LimitedTimeBundles::Arrange(std::vector<Item> bundles, const std::function<bool(const Item&)>& show) {
  // Slot 1 with priority 5 sorts as 105, ahead of slot 2 with priority 0 at 200. The long factor
  // keeps the default slot, the largest int, from overflowing.
  std::ranges::stable_sort(bundles, {},
                           [](const Item& item) { return item->ltoSlot * 100LL + item->ltoSlotPriority; });
  const auto isAskedFor = [&](int slot) {
    return std::ranges::count(bundles, slot, &StoreItemData::ltoSlot) > 0;
  };
  const bool isOneForEachSlot = isAskedFor(1) && isAskedFor(2);
  int shown = 0;
  // The slot sought moves on only when a bundle is taken: of slots 1, 1, 2 the second is skipped,
  // unless `show` refused the first.
  for (const Item& item : bundles)
    if (!isOneForEachSlot || item->ltoSlot == shown + 1) shown += show(item);
  return shown;
}

}  // namespace game
