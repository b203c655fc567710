/*
 * Hands over the payments that the purchase service still holds, apart from those that another
 * player of the device ordered. Each goes with the reward that Analytics names for it to
 * PurchaseDelivery, which skips the grant for a transaction already on record and then has the
 * service confirm it. Both queries read the same filtered list, so their answers change as
 * deliveries are confirmed.
 */
#include "store/purchases/LatePurchases.h"

#include <algorithm>

#include "content/records/RewardData.h"
#include "engine/base/Log.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/UnseenGoods.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"
#include "store/catalogue/ProductGoods.h"
#include "store/purchases/Orders.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/PurchaseService.h"

namespace game {
namespace {

using online::Product;

constexpr const char* kTag = "LatePurchases";

// What another player of this device has paid for waits for them.
std::vector<Product> OfThisPlayer() {
  std::vector<Product> products = PurchaseService::Instance().GetUnfulfilledProducts();
  std::erase_if(products, Orders::IsOfAnotherPlayer);
  return products;
}

void Grant(const RewardData& reward, const Product& product) {
  // Takes the reward at hand, so the history counts the same coins that are given here.
  PurchaseDelivery::RecordSpending(product, reward);
  RewardSystemService::Instance()->UpdateRewardDataInInventory(reward, RewardSequenceType::IAP);
  for (const BoosterTouple& entry : reward.boosters)
    if (entry.booster == BoosterType::NPCUnlock) PurchaseDelivery::AddToPlaceables(entry.NPCID);
  ProductGoods::MarkAsBought(product);
}

engine::Routine Give(Product product) {
  if (product.id.empty()) co_return LogIt::Error(kTag, "missing sku");
  const RewardData reward = Analytics::GetRewardDataForIAP(product);
  // A payment without goods is left unconfirmed: it stays in the service's list, AreThere still
  // counts it, and AreOwed doesn't.
  if (reward.boosters.empty())
    co_return LogIt::Error(kTag, "failed to Corvane.Analytics.GetRewardDataForIAP(" + product.id + ")");

  for (const BoosterTouple& entry : reward.boosters)
    if (entry.booster != BoosterType::NPCUnlock && entry.booster != BoosterType::NpcCostume &&
        entry.GetRolledQuantity() < 1)
      engine::Log::Warning("Quantity is 0.");
  // The cloud may have brought the goods meanwhile.
  const bool isNew = !PurchaseDelivery::WasGranted(product);
  // isNew must be settled by now, because Deliver puts the transaction on record and WasGranted
  // would then answer true.
  const UnseenGoods goods([&] {
    PurchaseDelivery::Deliver(
        product, [&] { Grant(reward, product); },
        [&] { PurchaseService::Instance().FulfillUnfulfilled(product); });
  });
  if (isNew) co_await RewardSequencePopup::ShowReward({RewardSequenceType::IAP, ChestType::Gold, reward});
}

}  // namespace

bool LatePurchases::AreThere() {
  return !OfThisPlayer().empty();
}

bool LatePurchases::AreOwed() {
  return std::ranges::any_of(OfThisPlayer(), [](const Product& product) {
    return !PurchaseDelivery::WasGranted(product) &&
           !Analytics::GetRewardDataForIAP(product).boosters.empty();
  });
}

engine::Routine LatePurchases::GiveAll() {
  // The list is a copy, so confirming a payment, which erases it from the service's own list,
  // doesn't disturb the loop.
  for (const Product& product : OfThisPlayer()) co_await Give(product);
}

}  // namespace game
