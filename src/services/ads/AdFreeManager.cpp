/*
 * Adds up the prices of a player's purchases in the save record and compares the sum with the
 * store's price for one lifetime product. AddToLifetimePoints raises the sum. The two questions
 * about that price look the product up again at each call, so they follow what the store lists at
 * that moment. The object itself holds no state.
 */
#include "services/ads/AdFreeManager.h"

#include "content/constants/GameConstants.h"
#include "content/records/StoreItemData.h"
#include "online/store/PlatformStore.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"

namespace game {
namespace {

// Null while the store is closed, and for one that it doesn't list.
const online::Product* LifetimeProduct() {
  const std::string suffix = GameConstants::GetString(GameConstants::Keys::AdFreeLifetimePurchaseSku);
  return suffix.empty() ? nullptr : online::PlatformStore::Instance().FindProduct(ProductIdOf(suffix));
}

}  // namespace

AdFreeManager& AdFreeManager::GetInstance() {
  static AdFreeManager instance;
  return instance;
}

bool AdFreeManager::IsActive() const {
  return GameConstants::GetInt(GameConstants::Keys::AdFreeIsEnabled) == 1;
}

bool AdFreeManager::IsAdShown() const {
  const online::Product* product = LifetimeProduct();
  // The level check must come before the record is read, because it also fails while there is no
  // record. With a price of 10, a sum of 9 still shows ads and a sum of 10 ends them.
  return product && Advertising::IsInterstitialMinimumLevelReached() &&
         static_cast<float>(product->price) > VuvavedSaveService::Record()->adFreePointsAccumulated;
}

void AdFreeManager::AddToLifetimePoints(const std::string& sku) {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  const online::Product* product = online::PlatformStore::Instance().FindProduct(sku);
  if (record && product) record->adFreePointsAccumulated += static_cast<float>(product->price);
}

std::string AdFreeManager::GetFreePriceLimit() const {
  const online::Product* product = LifetimeProduct();
  return product ? product->priceText : std::string();
}

}  // namespace game
