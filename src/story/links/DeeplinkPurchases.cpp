// The commands of Deeplinks that sell something for money.

#include "content/records/StoreItemData.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "level/play/VuvavedActualGame.h"
#include "services/messages/IAM.h"
#include "store/popups/MultiPurchaseSuccessPopupView.h"
#include "store/popups/PurchaseCompletePopup.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/Sale.h"
#include "story/links/CommandTools.h"
#include "story/links/Deeplinks.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

using namespace commands;

// Of the latest command.
engine::PerRun<Sale> currentSale;

// Sorts the rewards into the lists that the purchase popup shows: characters and costumes by id,
// the rest by quantity. Quantities that aren't positive are left out.
StoreItemData AsStoreItem(const RewardData& rewards) {
  StoreItemData item(StoreItemData::DataType::BUNDLE);
  for (const BoosterTouple& entry : rewards.boosters) {
    if (entry.booster == BoosterType::NPCUnlock) {
      item.wumpleIdList.push_back(entry.NPCID);
    } else if (entry.booster == BoosterType::NpcCostume) {
      item.costumesIdList.push_back(entry.costumeId);
    } else {
      const int quantity = entry.GetRolledQuantity();
      engine::Log::Info("Bought by link: " + engine::EnumName(entry.booster) + " " +
                        std::to_string(quantity));
      if (quantity > 0) item.boosterQuantityData[entry.booster] = quantity;
    }
  }
  return item;
}

template <class Popup>
Popup* GetPopup(const std::string& key) {
  auto* popups = NewPopupService::Instance();
  return popups ? popups->GetPopup<Popup>(key) : nullptr;
}

}  // namespace

void Deeplinks::BuyRewards(const std::string& json) {
  // The offer is read here for its sku alone. The goods come from the same text by way of
  // TryParseRewards, which logs its own errors.
  const engine::Json offer = ReadObject(json);
  if (offer.IsNull()) return Complain(kNoRewards);
  if (!offer.Has("sku")) return Complain("Sku not supplied. Aborting sale deeplink.");
  const std::optional<RewardData> rewards = TryParseRewards(json);
  if (!rewards) return;
  // TextOf also takes a sku that was written as a number.
  const std::string sku = TextOf(offer["sku"]);
  if (sku.empty()) return Complain("Deeplink purchase SKU is null.");
  // Without this, an offer that names no known goods would go on to charge the player for nothing.
  if (rewards->boosters.empty()) return Complain("Deeplink rewards could not be parsed.");
  Buy(ProductIdOf(sku), *rewards);
}

void Deeplinks::BuyCoins(const std::string& arguments) {
  const std::vector<std::string> pieces = Pieces(arguments);
  // The arguments are the sku, a dash and the amount, so "pack-500" sells 500 coins as the product
  // of "pack". With no dash there is no amount, and nothing is sold.
  const std::optional<int> amount = pieces.size() > 1 ? engine::ParseInt(pieces[1]) : std::nullopt;
  if (!amount) return Warn("Cannot parse IAM reward amount.");
  Buy(ProductIdOf(pieces[0]), {.boosters = {{BoosterType::CoinsSingle, *amount, ""}}});
}

void Deeplinks::Buy(const std::string& productId, RewardData rewards) {
  // Tested before the sale begins, so that nobody pays while the goods can't be handed over.
  if (!CanGrant()) return;
  // The platform's sheet is over the game, or the player waits for the store.
  if (PurchaseService::Instance().IsBuying()) return Warn("Something else is being bought.");
  // Counted before the rewards are moved into the order below, since they may be empty afterwards.
  const int coins = PurchaseDelivery::CoinsIn(rewards);
  *currentSale = {.productId = productId,
                  .order = {.goods = std::move(rewards), .endsOffer = false},
                  .coins = coins,
                  .placement = IAM::lastRequestor().empty() ? "Deeplink" : IAM::lastRequestor()};
  // The sale must be filled in before this, because the handler and Grant read the goods back from
  // currentSale.
  currentSale->Begin(HandlePurchaseResult);
}

void Deeplinks::HandlePurchaseResult(const std::string&, const online::Product* product, bool wasSuccessful,
                                     const std::function<void()>& fulfill) {
  const bool isPaid = product && wasSuccessful;
  if (isPaid && !fulfill) Complain("Null fulfill");
  // Built even when product is null, which is fine as long as it isn't run. It holds a reference
  // to this method's parameter, so it must not be kept beyond this call.
  const auto grant = [&] { Grant(*product); };
  currentSale->Settle(product, wasSuccessful, grant, fulfill);
  if (isPaid) return;
  // Village and Level are never both found, as they ask for different active scenes. So at most
  // one failure popup opens.
  if (auto* village = Village()) village->OpenPurchaseFailedPopup();
  if (auto* level = Level()) level->OpenPurchaseFailedPopup();
}

void Deeplinks::Grant(const online::Product& product) {
  // A reference into currentSale, not a copy: the goods stay valid only until the next command
  // replaces the sale.
  const RewardData& rewards = currentSale->order.goods;
  PurchaseDelivery::RecordSpending(product, rewards);
  // Either way the goods are granted within the popup method, so exactly one of the two may run
  // for a purchase.
  IsInVillage() ? Instance()->OpenPurchaseCompletePopup(rewards)
                : Instance()->OpenMultiPurchasePopup(rewards);
}

void Deeplinks::OpenPurchaseCompletePopup(const RewardData& rewardData) {
  AddToPlaceables(rewardData);
  // Granted and saved before the popup is looked up, so the player has the goods even if there is
  // no popup to show them.
  GrantAndSave(rewardData);
  auto* popup = GetPopup<PurchaseCompletePopup>("PurchaseCompletePopup");
  if (!popup) return;
  popup->SetData(AsStoreItem(rewardData));
  engine::StartRoutine(ShowUntilClosed(popup));
}

void Deeplinks::OpenMultiPurchasePopup(const RewardData& rewardData) {
  AddToPlaceables(rewardData);
  // The same order as in OpenPurchaseCompletePopup: a missing popup must not cost the player the
  // goods.
  GrantAndSave(rewardData);
  auto* popup = GetPopup<MultiPurchaseSuccessPopupView>("MultiPurchaseSuccessPopup");
  if (!popup) return;
  // Kept in a member because the popup gets only a bare pointer, which has to stay valid after
  // this method returns while the popup is shown.
  purchaseViewModel_ = std::make_shared<MultiPurchaseSuccessPopupViewModel>(rewardData);
  popup->SetViewModel(purchaseViewModel_.get());
  engine::StartRoutine(ShowUntilClosed(popup));
}

}  // namespace game
