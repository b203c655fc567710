/*
 * Turns a product id into the goods it stands for, and ends the offer that sold it. The id loses
 * its prefix, then the suffix is looked up in one source after another: catalogue, retry bundles,
 * flash sale, offers, coin packs. Find ends in a copy fitted to the player, from which an order
 * can be built; marking as bought works on the shared catalogue item or on an offer's id instead.
 * The save record and both managers may be absent, and then their part is skipped.
 */
#include "store/catalogue/ProductGoods.h"

#include "content/constants/GameConstants.h"
#include "content/records/GameConstantsUtils.h"
#include "content/records/SpecialSaleData.h"
#include "content/records/StoreItemData.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/offers/FlashSale.h"
#include "store/purchases/Orders.h"
#include "store/purchases/PurchaseService.h"

namespace game {
namespace {

using Item = std::shared_ptr<StoreItemData>;
using Offer = std::shared_ptr<SpecialSaleData>;

// Empty for an id that is none of this game's.
std::string SuffixOf(const std::string& productId) {
  const std::string prefix = ProductIdOf("");
  return productId.starts_with(prefix) ? productId.substr(prefix.size()) : std::string();
}

// An item may leave saleSkuSuffix empty, and an empty suffix would then match it; that is why it
// is refused first.
bool Sells(const Item& item, const std::string& suffix) {
  return item && !suffix.empty() && (item->skuSuffix == suffix || item->saleSkuSuffix == suffix);
}

// A limited-time bundle returns under many ids; the one that was paid for is the last that had begun then.
Item FindInCatalogue(const std::string& suffix, engine::DateTimeOffset orderedAt) {
  Item found;
  for (const Item& item : GameConstants::StoreItemDataInfos) {
    if (!Sells(item, suffix)) continue;
    const engine::DateTimeOffset start = item->limitedTimeOfferStartTime;
    const bool hasBegun = start <= orderedAt;
    // With starts on days 1, 10 and 20 and an order on day 12, day 10 replaces day 1 and day 20 is
    // passed over. If none had begun, the first match in the list stays.
    if (!found || (hasBegun && (start > found->limitedTimeOfferStartTime ||
                                found->limitedTimeOfferStartTime > orderedAt)))
      found = item;
  }
  return found;
}

// One that the player has been offered comes first.
Offer FindOffer(const std::string& suffix) {
  std::vector<Offer> offers;
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record()) offers = record->GetAllSpecialSales();
  if (const VEZCampaignManager* manager = VEZCampaignManager::Instance())
    for (const auto& campaign : manager->downloadedCampaigns) offers.push_back(campaign->clickAction);
  for (const Offer& offer : offers)
    if (offer && !suffix.empty() && offer->sku == suffix) return offer;
  return nullptr;
}

StoreItemData AsItem(const IapResource& pack) {
  StoreItemData item(StoreItemData::DataType::BUNDLE);
  item.skuSuffix = pack.skuSuffix;
  item.coinValue = pack.coinAmount;
  item.wumpleberryValue = pack.wumpleberries;
  // Characters arrive as NPCUnlock entries among the boosters and have to be sorted out into their
  // own list.
  for (const BoosterTouple& entry : GameConstantsUtils::CreateBoosterToupleInIapResource(pack))
    if (entry.booster == BoosterType::NPCUnlock)
      item.wumpleIdList.push_back(entry.NPCID);
    else
      item.boosterQuantityData[entry.booster] = entry.quantity;
  return item;
}

// The first source that knows the suffix wins. The result is a copy, so Find can change the goods
// without touching the catalogue.
std::optional<StoreItemData> FindGoods(const std::string& suffix) {
  if (const Item item = FindInCatalogue(suffix, ServerTime::Now())) return *item;
  for (const RetryOfferConfig& retry : GameConstants::RetryOfferConfig)
    if (Sells(retry.storeItem, suffix)) return *retry.storeItem;
  const IAMSaleManager* sales = IAMSaleManager::Instance();
  if (sales && sales->ActiveFlashSaleIAM && !suffix.empty() && sales->ActiveFlashSaleIAM->sku == suffix)
    return sales->ActiveFlashSaleIAM->ToStoreItem();
  if (const Offer offer = FindOffer(suffix)) return offer->ToStoreItem();
  // Only links sell it now.
  for (const IapResource& pack : GameConstants::CoinpackInfos)
    if (!suffix.empty() && pack.skuSuffix == suffix) return AsItem(pack);
  return {};
}

}  // namespace

std::shared_ptr<StoreItemData> ProductGoods::Find(const std::string& productId) {
  std::optional<StoreItemData> goods = FindGoods(SuffixOf(productId));
  if (!goods) return nullptr;
  // Called for what it does to the copy, choosing the characters for this player; its answer is
  // dropped.
  if (const VuvavedPlayerData* record = VuvavedSaveService::Record())
    goods->HasOwnedWumple(record->unlockedNPCs);
  return std::make_shared<StoreItemData>(std::move(*goods));
}

ProductOrder ProductGoods::OrderFor(const StoreItemData& item, const std::string& offerId) {
  ProductOrder order{.offerId = offerId};
  std::vector<BoosterTouple>& goods = order.goods.boosters;
  if (item.coinValue > 0) goods.emplace_back(BoosterType::CoinsSingle, item.coinValue, "");
  if (item.wumpleberryValue > 0)
    goods.emplace_back(BoosterType::WumpleberrySingle, item.wumpleberryValue, "");
  for (BoosterTouple& entry : GameConstantsUtils::CreateBoosterToupleInStoreItemData(item))
    goods.push_back(std::move(entry));
  return order;
}

ProductOrder ProductGoods::OrderOf(const std::string& productId) {
  const std::shared_ptr<StoreItemData> item = Find(productId);
  return item ? OrderFor(*item) : ProductOrder();
}

void ProductGoods::MarkAsBought(const online::Product& payment) {
  const std::string suffix = SuffixOf(payment.id);
  const std::optional<ProductOrder> order = Orders::Find(payment);
  // An order can say that its purchase ends nothing, or name its offer outright; only failing both
  // is the product id searched.
  if (order && !order->endsOffer) return;
  if (order && !order->offerId.empty()) return MarkOfferAsBought(order->offerId);
  // The order's own time picks the right run of a bundle when the payment is granted after a later
  // run began. Without an order the current time has to do.
  const engine::DateTime orderedAt = order ? order->time : ServerTime::Now();
  // The shared catalogue item itself is marked, not a copy such as Find returns.
  if (const Item item = FindInCatalogue(suffix, orderedAt)) return item->MarkAsBought();
  if (const Offer offer = FindOffer(suffix)) MarkOfferAsBought(offer->offerId);
}

void ProductGoods::MarkOfferAsBought(const std::string& offerId) {
  if (auto* manager = VEZCampaignManager::Instance()) manager->MarkCampaignAsBought(offerId);
  if (auto* record = VuvavedSaveService::Record()) record->BuySpecialSale(offerId);
}

}  // namespace game
