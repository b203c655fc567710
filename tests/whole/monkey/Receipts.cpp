#include "whole/monkey/Receipts.h"

#include <algorithm>

#include "engine/objects/World.h"
#include "online/platform/PlatformSheet.h"
#include "online/store/PendingPurchases.h"
#include "online/store/PlatformStore.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/catalogue/ProductGoods.h"
#include "store/catalogue/StoreItemData.h"

namespace game {
namespace {

online::PendingPurchases Pending() {
  online::PendingPurchases pending;
  pending.Open();
  return pending;
}

int BookedFor(const std::string& productId, const VuvavedPlayerData::Ledger& ledger) {
  // Some sellers leave the package out.
  const std::string name = productId.substr(productId.rfind('.') + 1);
  int sum = 0;
  for (const auto& [entry, amount] : ledger)
    if (entry == productId || entry == name) sum += amount;
  return sum;
}

}  // namespace

void Receipts::Watch() {
  constexpr int kFramesAfterAnswer = 5;
  const auto* sheet = engine::FindFirst<online::PlatformSheet>();
  if (!sheet || !sheet->Object().Name().starts_with("StoreSheet")) {
    if (framesToWatch_ > 0 && framesToWatch_--) Collect();
    return;
  }
  if (std::exchange(framesToWatch_, kFramesAfterAnswer) == kFramesAfterAnswer) return;
  for (const online::Product& product : online::PlatformStore::Instance().Products()) {
    const auto item = ProductGoods::Find(product.id);
    offered_[product.id] = item ? Goods{item->coinValue, item->wumpleberryValue} : Goods{};
  }
}

void Receipts::Collect() {
  const online::PendingPurchases pending = Pending();
  for (const auto& [productId, goods] : offered_) {
    const std::string transaction = pending.TransactionOf(productId);
    if (transaction.empty() || !transactions_.insert(transaction).second) continue;
    paid_[productId].coins += goods.coins;
    paid_[productId].berries += goods.berries;
  }
}

bool Receipts::IsAnyPending() const {
  const online::PendingPurchases pending = Pending();
  return std::ranges::any_of(paid_, [&](auto& paid) { return !pending.TransactionOf(paid.first).empty(); });
}

std::string Receipts::Differing(int direction) const {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return {};
  const auto text = [](Goods goods) {
    return std::to_string(goods.coins) + " coins and " + std::to_string(goods.berries) + " berries";
  };
  for (const auto& [productId, offered] : offered_) {
    const Goods due = paid_.contains(productId) ? paid_.at(productId) : Goods{};
    const Goods got{BookedFor(productId, record->coinTransactions),
                    BookedFor(productId, record->wumpleBerryTransactions)};
    if ((got.coins - due.coins) * direction > 0 || (got.berries - due.berries) * direction > 0)
      return productId + " was paid for " + text(due) + ", and gave " + text(got);
  }
  return {};
}

}  // namespace game
