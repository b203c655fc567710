/*
 * Sets what was paid for against what the player's record shows for it. While the store sheet is
 * open, the goods of each product are noted; in the frames after it closes, new pending
 * transactions turn those goods into debts. Grants are measured as the difference between the
 * balance at the start of a frame and the one at a save. Watch() therefore has to run before each
 * frame, since MeasureGrant() relies on the balances it took. Differing() finally compares both
 * sides.
 */
#include "whole/monkey/Receipts.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "online/platform/PlatformSheet.h"
#include "online/store/PendingPurchases.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"
#include "store/purchases/Orders.h"
#include "store/purchases/PurchaseDelivery.h"

namespace game {
namespace {

online::PendingPurchases Pending() {
  online::PendingPurchases pending;
  pending.Open();
  return pending;
}

// Kinds refused here don't enter an offer, so no purchase is found short of them.
bool IsCounted(BoosterType kind) {
  using enum BoosterType;
  return kind != None && kind != UnlimitedHearts && kind != ExtraHearts && kind != NPCUnlock &&
         kind != NpcCostume;
}

// Later orders override earlier ones; without an open order the id stays empty.
std::string LastOrderOf(const std::string& productId) {
  std::string id;
  for (const ProductOrder& order : Orders::Open())
    if (order.productId == productId) id = order.id;
  return id;
}

int BookedFor(const std::string& productId, const Ledger& ledger) {
  // Some sellers leave the package out; the device stands behind the product.
  const std::string name = productId.substr(productId.rfind('.') + 1);
  // For "a.b.coins" both "a.b.coins/7" and "coins/7" count. The slash keeps "coins2/7" out. An id
  // without a dot is its own name, because npos + 1 wraps to 0.
  int sum = 0;
  for (const auto& [entry, amount] : ledger)
    if (entry.starts_with(productId + "/") || entry.starts_with(name + "/")) sum += amount;
  return sum;
}

}  // namespace

Receipts::Receipts() {
  engine::Preferences::Saving.Add(this, &Receipts::MeasureGrant);
}

void Receipts::Watch() {
  // Comes first, as it may collect a purchase into latest_, which the loop below has to see before
  // the frame can grant it.
  WatchSheet();
  awaited_.clear();
  if (!VuvavedSaveService::Record()) return;
  for (const auto& [productId, purchase] : latest_)
    if (!PurchaseDelivery::WasGranted(purchase)) awaited_[productId] = BalanceWithout(productId);
}

// Leaves out what the ledgers book for the product, because Differing() adds that itself. If 100
// coins become 650 and 500 of them are booked, the balance goes from 100 to 150, and only the
// extra 50 are measured.
Receipts::Goods Receipts::BalanceWithout(const std::string& productId) {
  const VuvavedPlayerData& record = *VuvavedSaveService::Record();
  Goods goods(record.boosterInventory.items.begin(), record.boosterInventory.items.end());
  goods[BoosterType::CoinsSingle] = record.GetCoins() - BookedFor(productId, record.coinTransactions);
  goods[BoosterType::WumpleberrySingle] =
      record.GetWumpleBerries() - BookedFor(productId, record.wumpleBerryTransactions);
  return goods;
}

void Receipts::MeasureGrant() {
  if (!VuvavedSaveService::Record()) return;
  for (const auto& [productId, purchase] : latest_) {
    if (!awaited_.contains(productId) || !PurchaseDelivery::WasGranted(purchase)) continue;
    // Taking the entry out keeps a second save in the same frame from measuring the grant again.
    const Goods before = awaited_.extract(productId).mapped();
    Goods gained = BalanceWithout(productId);
    for (const auto& [kind, amount] : before) gained[kind] -= amount;
    // Assigned, not added, so that a repeated grant of the same transaction replaces the earlier
    // measurement.
    measured_[productId][purchase.transactionId] = gained;
  }
}

void Receipts::WatchSheet() {
  constexpr int kFramesAfterAnswer = 5;
  // No sheet lies deeper, and a search of the whole village in every frame takes a tenth of a run.
  const online::PlatformSheet* sheet = nullptr;
  engine::World::Instance().ForEachRoot([&](engine::GameObject& root) {
    if (!sheet) sheet = root.Get<online::PlatformSheet>();
  });
  if (!sheet || !sheet->Object().Name().starts_with("StoreSheet")) {
    // A transaction may turn up only after the sheet has gone, so five more frames are searched.
    if (framesToWatch_ > 0 && framesToWatch_--) Collect();
    return;
  }
  // The counter stays full while the sheet is open, so the offers are read in its first frame
  // only.
  if (std::exchange(framesToWatch_, kFramesAfterAnswer) == kFramesAfterAnswer) return;
  for (online::Product product : online::PlatformStore::Instance().Products()) {
    Goods& goods = offered_[product.id] = {};
    product.orderId = LastOrderOf(product.id);
    for (const BoosterTouple& entry : Analytics::GetRewardDataForIAP(product).boosters)
      if (IsCounted(entry.booster)) goods[entry.booster] += entry.GetRolledQuantity();
  }
}

void Receipts::Collect() {
  const online::PendingPurchases pending = Pending();
  for (const auto& [productId, goods] : offered_) {
    const std::string transaction = pending.Of(productId).transactionId;
    // A purchase stays pending over several frames; the set lets it be charged once.
    if (transaction.empty() || !transactions_.insert(transaction).second) continue;
    for (const auto& [kind, amount] : goods) paid_[productId][kind] += amount;
    latest_[productId] = {.id = productId, .transactionId = transaction};
  }
}

bool Receipts::IsAnyPending() const {
  const online::PendingPurchases pending = Pending();
  return std::ranges::any_of(paid_,
                             [&](auto& paid) { return !pending.Of(paid.first).transactionId.empty(); });
}

// With direction 1 it finds a surplus, with -1 a shortage: 1000 got for 500 due gives +500, which
// only Doubled() reports. Without a record neither reports anything.
std::string Receipts::Differing(int direction) const {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return {};
  for (const auto& [productId, offered] : offered_) {
    Goods got{{BoosterType::CoinsSingle, BookedFor(productId, record->coinTransactions)},
              {BoosterType::WumpleberrySingle, BookedFor(productId, record->wumpleBerryTransactions)}};
    if (measured_.contains(productId))
      for (const auto& [transaction, goods] : measured_.at(productId))
        for (const auto& [kind, amount] : goods) got[kind] += amount;
    Goods due = paid_.contains(productId) ? paid_.at(productId) : Goods{};
    // Goods that came without being paid for are due zero times, so that they show up as a
    // surplus.
    for (const auto& [kind, amount] : got) due.try_emplace(kind);
    for (const auto& [kind, amount] : due)
      if ((got[kind] - amount) * direction > 0)
        return productId + " was paid for " + std::to_string(amount) + " " + engine::EnumName(kind) +
               ", and gave " + std::to_string(got[kind]);
  }
  return {};
}

}  // namespace game
