/*
 * Takes a payment from its goods to its confirmation, and offers the steps that a grant is made
 * of. Deliver asks the save data whether the transaction is known; if not, it runs the grant, ends
 * the order and saves, all in one batch. The confirmation follows only once the preferences are
 * saved. The save record may be absent: WasGranted then answers false, and the helpers leave out
 * what they would write to it.
 */
#include "store/purchases/PurchaseDelivery.h"

#include "content/placeables/WumpleDatabase.h"
#include "content/records/GameConstantsUtils.h"
#include "content/records/StoreItemData.h"
#include "engine/files/Preferences.h"
#include "engine/files/PreferencesBatch.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/ads/AdFreeManager.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "store/purchases/Orders.h"

namespace game {
namespace {

bool IsBooster(BoosterType kind) {
  using enum BoosterType;
  // A list of exceptions: a kind added to BoosterType is reported as a booster unless it is
  // entered here too.
  for (BoosterType other :
       {None, CoinsSingle, UnlimitedHearts, ExtraHearts, NPCUnlock, WumpleberrySingle, NpcCostume})
    if (kind == other) return false;
  return true;
}

void Report(const std::vector<BoosterTouple>& contents, const std::string& sku) {
  // True for costumes alone, and also for empty contents, where both counts are 0.
  if (std::ranges::count(contents, BoosterType::NpcCostume, &BoosterTouple::booster) == std::ssize(contents))
    return;
  Analytics::LogPlayerInventory();
  engine::OrderedMap<BoosterType, int> boosters;
  for (const BoosterTouple& entry : contents)
    if (IsBooster(entry.booster)) boosters[entry.booster] = entry.GetRolledQuantity();
  Analytics::Chest_Event(RewardSequenceType::IAP, ChestType::None, boosters, {}, MissionRewardVisual::NA,
                         MissionRewardCadence::NA, sku);
}

}  // namespace

bool PurchaseDelivery::Deliver(const online::Product& product, const std::function<void()>& grant,
                               const std::function<void()>& fulfill) {
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves) return false;
  if (!WasGranted(product)) {
    // Spans the goods, the transaction id and the end of the order, and closes before the Save
    // below. Were they written apart, a kill in between could leave goods without their id, and
    // the next start would give them again.
    const engine::PreferencesBatch batch;
    saves->playerData.GiveOnce(product.transactionId, grant);
    Orders::End(product);
    saves->Save(true);
  }
  // Until the goods are on the disk the purchase stays open, and comes again.
  if (engine::Preferences::Save() && fulfill) fulfill();
  // Also true when the save failed and nothing was confirmed; it doesn't tell that the store has
  // heard.
  return true;
}

bool PurchaseDelivery::WasGranted(const online::Product& product) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record && record->WasGiven(product.transactionId);
}

void PurchaseDelivery::Grant(const StoreItemData& item, const std::string& sku) {
  if (item.coinValue > 0) WumpleInventory::AddCoins(item.coinValue, CoinEffector::BUYCOINS, sku);
  if (item.wumpleberryValue > 0)
    WumpleInventory::AddBerries(item.wumpleberryValue, BerryEffector::BUYBERRIES, sku);
  const std::vector<BoosterTouple> contents = GameConstantsUtils::CreateBoosterToupleInStoreItemData(item);
  for (const BoosterTouple& entry : contents) {
    RewardSystemService::UpdateInventory(entry, RewardSequenceType::IAP);
    // A character needs its record in the village's storage besides the inventory update above.
    if (entry.booster == BoosterType::NPCUnlock) AddToPlaceables(entry.NPCID);
  }
  Report(contents, sku);
}

void PurchaseDelivery::AddToPlaceables(const std::string& npcId, bool countsAsBought) {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  const WumpleDatabase* database = WumpleDatabase::Instance();
  if (record && database) record->AddNpcToInventory(npcId, *database, countsAsBought, kInventoryLocation, {});
}

int PurchaseDelivery::CoinsIn(const RewardData& goods) {
  int coins = 0;
  // Entries of 100 and 50 coins give 150; other kinds add nothing.
  for (const BoosterTouple& entry : goods.boosters)
    if (entry.booster == BoosterType::CoinsSingle) coins += entry.quantity;
  return coins;
}

void PurchaseDelivery::RecordSpending(const online::Product& product) {
  RecordSpending(product, Analytics::GetRewardDataForIAP(product));
}

// Belongs inside a grant, which Deliver skips for a known transaction; called outside it, a
// repeated payment would enter the history twice. Without a save record only the history entry is
// left out, and the two calls for ads still happen.
void PurchaseDelivery::RecordSpending(const online::Product& product, const RewardData& goods) {
  if (VuvavedPlayerData* record = VuvavedSaveService::Record())
    record->iapPurchaseHistory.push_back({ServerTime::Now(), product.id, static_cast<float>(product.price),
                                          CoinsIn(goods), product.transactionId});
  Advertising::UpdateInterstitialGracePeriod(product.id);
  AdFreeManager::GetInstance().AddToLifetimePoints(product.id);
}

}  // namespace game
