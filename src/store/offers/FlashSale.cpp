/*
 * Decides whether a flash sale may be shown, and turns it into a bundle that can be sold like
 * other store items.
 */
#include "store/offers/FlashSale.h"

#include "content/records/StoreItemData.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "foundation/services/ServerTime.h"

namespace game {

ENGINE_COMPONENT(IAMSaleManager);

bool FlashSaleIAMData::IsAllowedToBeShown() const {
  const engine::DateTimeOffset now = ServerTime::Now();
  // The counts must stay below their limits, so a maxViewCount of 3 lets counts 0 to 2 through.
  // Both dates are inclusive.
  return engine::Preferences::GetInt(kViewCountKey) < maxViewCount && activeStartDate <= now &&
         activeEndDate >= now && engine::Preferences::GetInt(kPurchaseCountKey) < maxPuchaseCount;
}

StoreItemData FlashSaleIAMData::ToStoreItem() const {
  StoreItemData item(StoreItemData::DataType::BUNDLE);
  item.skuSuffix = sku;
  if (coins > 0) item.boosterQuantityData[BoosterType::CoinsSingle] = coins;
  // Adds instead of assigning: 100 coins and a CoinsSingle reward of 50 make 150.
  for (const auto& [kind, amount] : boosterRewards) item.boosterQuantityData[kind] += amount;
  return item;
}

void IAMSaleManager::CreateInstance() {
  engine::NewObject<IAMSaleManager>("IAMSaleManager");
}

}  // namespace game
