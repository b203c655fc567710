/*
 * Plays the part of a platform's store inside the game: it offers products from a catalogue, asks
 * the player on a sheet and reports to a listener. Opening, fetching and selling run as routines
 * and wait in TimeToAnswer before they report a result. A purchase is written to the pending
 * purchases before the listener hears of it, and stays there until Confirm. What is still pending
 * is delivered again when its product is next offered after an opening. Faults that are set for
 * the store come before its ordinary checks.
 */
#include "online/store/EmbeddedStore.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/data/Random.h"
#include "engine/device/Device.h"
#include "engine/objects/World.h"
#include "online/platform/PlatformSheet.h"
#include "online/store/StoreCatalogue.h"

namespace online {
namespace {

// Waits one frame at least, so a listener is not called from within the call that started the
// opening. While the current faults say silent, the answer is held back.
engine::Routine TimeToAnswer() {
  co_await engine::NextFrame();
  co_await engine::Until([] { return !StoreFaults::Current() || !StoreFaults::Current()->isSilent; });
}

// The pointer leads into the given vector and is valid until that changes.
const Product* Find(const std::vector<Product>& products, const std::string& id) {
  const auto found = std::ranges::find(products, id, &Product::id);
  return found == products.end() ? nullptr : &*found;
}

PlatformSheet* ShowSheet(const Product& product, StoreInterface kind) {
  PlatformSheet* sheet = PlatformSheet::Show(
      kind == StoreInterface::Developer ? "Platform/DeveloperStoreSheet" : "Platform/StoreSheet");
  if (!sheet) return nullptr;
  sheet->SetText("Panel/Body/Product/Name", product.title);
  sheet->SetText("Panel/Body/Product/Price", product.priceText);
  return sheet;
}

// The sheet for developers has a button for each.
PurchaseFailure FailureOf(const std::string& answer) {
  PurchaseFailure failure = PurchaseFailure::UserCancelled;
  engine::ParseEnum(answer, failure);
  return failure;
}

}  // namespace

ENGINE_COMPONENT(EmbeddedStore);

PlatformStore& PlatformStore::Instance() {
  // Made at the first call, and again should the reference ever be found empty.
  static engine::Ref<EmbeddedStore> store;
  if (!store) {
    store = &engine::NewObject<EmbeddedStore>("PlatformStore");
    engine::KeepAcrossScenes(store->Object());
  }
  return *store;
}

// --- products ---

void EmbeddedStore::Initialize(Listener& listener, std::vector<std::string> productIds) {
  listener_ = &listener;
  StartRoutine(Open(std::move(productIds)));
}

engine::Routine EmbeddedStore::Open(std::vector<std::string> productIds) {
  using enum StoreFailure;
  co_await TimeToAnswer();
  // An empty list also means that the store is not open: Fetch and ObstacleTo go by it. Every
  // refusal below leaves it empty.
  products_.clear();
  if (const auto* faults = StoreFaults::Current(); faults && faults->initialization)
    co_return Refuse(*faults->initialization, "The store refuses");
  if (!engine::Device::Instance().isOnline()) co_return Refuse(PurchasingUnavailable, "There is no network");
  if (!pending_.Open()) co_return Refuse(PurchasingUnavailable, "The pending purchases cannot be read");
  catalogue_ = ReadStoreCatalogue();
  if (catalogue_.empty()) co_return Refuse(AppNotKnown, "The store has no catalogue for this game");
  std::vector<Product> offered = Offer(productIds);
  if (offered.empty()) co_return Refuse(NoProductsAvailable, "The store knows none of these products");
  // The listener learns that the store is ready before it gets purchases left from earlier.
  if (listener_) listener_->OnReady(*this);
  DeliverPending(std::move(offered));
}

void EmbeddedStore::Refuse(StoreFailure reason, const std::string& message) {
  if (listener_) listener_->OnUnavailable(reason, message);
}

void EmbeddedStore::FetchProducts(std::vector<std::string> productIds) {
  StartRoutine(Fetch(std::move(productIds)));
}

engine::Routine EmbeddedStore::Fetch(std::vector<std::string> productIds) {
  co_await TimeToAnswer();
  // Without an open store or a network the request ends with no word to the listener. Products
  // offered before are not in the result of Offer, so their pending purchases are not delivered
  // twice.
  if (!products_.empty() && engine::Device::Instance().isOnline()) DeliverPending(Offer(productIds));
}

std::vector<Product> EmbeddedStore::Offer(const std::vector<std::string>& productIds) {
  std::vector<Product> added;
  for (const std::string& id : productIds) {
    const Product* product = Find(catalogue_, id);
    // Skips ids that the catalogue lacks and those already offered, also within one list: "a",
    // "a", "x" with just "a" in the catalogue adds a single product.
    if (!product || FindProduct(id)) continue;
    products_.push_back(*product);
    added.push_back(*product);
  }
  return added;
}

const Product* EmbeddedStore::FindProduct(const std::string& id) const {
  return Find(products_, id);
}

// --- purchases ---

void EmbeddedStore::Purchase(const std::string& productId, const std::string& orderId) {
  const Product* offered = FindProduct(productId);
  // An unknown product still goes to Sell with its bare id, so that the failure reaches the
  // listener like any other.
  Product product = offered ? *offered : Product{.id = productId};
  product.orderId = orderId;
  StartRoutine(Sell(std::move(product)));
}

engine::Routine EmbeddedStore::Sell(Product product) {
  // An empty value means that nothing stands in the way so far; at the end it means that the
  // purchase succeeded.
  std::optional<PurchaseFailure> failure = ObstacleTo(product);
  PlatformSheet* sheet = failure ? nullptr : ShowSheet(product, interface_);
  if (sheet) {
    isAsking_ = true;
    const std::string answer = co_await sheet->Answer();
    // Must be reset before Charge, which asks ObstacleTo again and would otherwise take this very
    // purchase for another one under way.
    isAsking_ = false;
    failure = answer == "Buy" ? Charge(product) : FailureOf(answer);
  } else if (!failure) {
    // There was no obstacle, but the sheet could not be shown.
    failure = PurchaseFailure::Unknown;
  }
  co_await TimeToAnswer();
  // The charge is recorded by now, so without a listener the purchase stays pending for a later
  // delivery.
  if (!listener_) co_return;
  failure ? listener_->OnPurchaseFailed(product, *failure) : listener_->OnPurchased(product);
}

std::optional<PurchaseFailure> EmbeddedStore::ObstacleTo(const Product& product) const {
  using enum PurchaseFailure;
  // The order of the checks decides which reason is reported when several apply.
  if (const auto* faults = StoreFaults::Current(); faults && faults->purchase) return faults->purchase;
  if (products_.empty() || !engine::Device::Instance().isOnline()) return PurchasingUnavailable;
  if (!FindProduct(product.id)) return ProductUnavailable;
  // One sheet at a time, for whatever product. A product also stays blocked while an earlier
  // purchase of it is unconfirmed.
  if (isAsking_ || !pending_.Of(product.id).transactionId.empty()) return ExistingPurchasePending;
  return std::nullopt;
}

std::optional<PurchaseFailure> EmbeddedStore::Charge(Product& product) {
  // The sheet may have been open for long.
  if (const auto obstacle = ObstacleTo(product)) return obstacle;
  const std::string transactionId = engine::NewGuid();
  // The product gets its transaction id after the purchase is stored, so a failed one never
  // carries an id.
  if (!pending_.Add(product.id, {transactionId, product.orderId})) return PurchaseFailure::Unknown;
  product.transactionId = transactionId;
  return std::nullopt;
}

// Works on copies, which get the ids of their pending purchases. A product with nothing pending
// has an empty transaction id and is passed over.
void EmbeddedStore::DeliverPending(std::vector<Product> products) {
  for (Product& product : products) {
    const PendingPurchase pending = pending_.Of(product.id);
    product.transactionId = pending.transactionId;
    product.orderId = pending.orderId;
    if (listener_ && !product.transactionId.empty()) listener_->OnPurchased(product);
  }
}

// Ends the pending state, after which the product can be bought again. Without it the same
// purchase would be delivered at the next opening that offers the product.
void EmbeddedStore::Confirm(const Product& product) {
  if (product.transactionId.empty())
    return engine::Log::Error("Only a product that was delivered can be confirmed: " + product.id);
  // A late confirmation must not end the next purchase of the same product.
  if (product.transactionId == pending_.Of(product.id).transactionId) pending_.Remove(product.id);
}

}  // namespace online
