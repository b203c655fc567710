/*
 * Runs purchases one at a time between the sellers and the platform's store. PurchaseProduct
 * starts a routine on the runner, which opens an order, sends its id to the store and waits for
 * answer_; the store's handlers set that when an answer carries the same id. A payment that fits
 * no running order goes to unfulfilled_ and raises LatePaymentEvent. A successful purchase enters
 * that list too and stays until Fulfill confirms it. InitService must come first, as it supplies
 * the runner and the store.
 */
#include "store/purchases/PurchaseService.h"

#include <algorithm>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/base/Guarded.h"
#include "engine/base/PerRun.h"
#include "engine/data/Random.h"
#include "engine/objects/Component.h"
#include "foundation/protection/SecurePlayerPrefs.h"
#include "online/platform/PatientWait.h"
#include "services/analytics/Analytics.h"
#include "services/personaldata/DataCollection.h"
#include "store/popups/PopupWords.h"
#include "store/purchases/IapError.h"
#include "store/purchases/Orders.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/StoreListener.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

using online::Product;

constexpr const char* kAttemptIdKey = "PurchaseAttemptId";
constexpr const char* kUnknownAttempt = "UnknownAttemptId";

void ShowLoadingIndicator(bool isVisible) {
  if (auto* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(isVisible);
}

// The popup that every seller opens after a failure. Where the store hasn't said how the purchase ended, or
// is about to deliver an earlier one, the goods may still come.
void PrepareFailurePopup(IapError error) {
  using enum IapError;
  const bool mayCome = error == TimeOut || error == Unknown || error == ExistingPurchasePending ||
                       error == DuplicateTransaction;
  const char* words = mayCome                  ? "PurchaseUnanswered"
                      : error == UserCancelled ? "PurchaseCancelled"
                                               : "PurchaseFail";
  // Fail calls this before the seller's callback, so the popup has its words by the time the
  // seller opens it.
  auto* popups = NewPopupService::Instance();
  if (auto* popup = popups ? popups->GetPopup<ClosePopup>("PurchaseFailPopup") : nullptr)
    SetWords(*popup, words);
}

// What others do with an answer must not leave the service half way through a purchase.
template <class Work>
void Shielded(Work&& work) {
  engine::Guarded([] { return "PurchaseService"; }, work);
}

// Keeps the first of each id in the given order: "a", "", "b", "a" become "a", "b".
std::vector<std::string> EachOnce(const std::vector<std::string>& productIds) {
  std::vector<std::string> ids;
  for (const std::string& id : productIds)
    if (!id.empty() && std::ranges::count(ids, id) == 0) ids.push_back(id);
  return ids;
}

class PlatformPurchases final : public engine::Trackable, public IPurchaseService {
 public:
  PlatformPurchases();

  void InitService(const std::vector<std::string>& productIds, bool enableDebugLogging,
                   std::function<void(bool)> initResultCallback, engine::Component& runner) override;
  void AddSKUs(const std::vector<std::string>& productIds) override;
  bool PurchaseEnabled() const override { return store_ && !store_->Products().empty(); }
  const Product* GetProductData(const std::string& sku) const override {
    return store_ ? store_->FindProduct(sku) : nullptr;
  }
  void PurchaseProduct(const std::string& sku, Callback callback, ProductOrder order) override;
  bool IsBuying() const override { return !orderInProgress_.empty(); }
  std::vector<Product> GetUnfulfilledProducts() const override { return unfulfilled_; }
  void FulfillUnfulfilled(const Product& product) override;

 private:
  // All that the routine needs after its caller has returned. This id is for analytics and the
  // saved attempt; the store knows the purchase by the order's id.
  struct Attempt {
    std::string id;
    std::string sku;
    Callback callback;
    ProductOrder order;
  };
  struct Answer {
    Product product;
    // None for a success.
    std::optional<online::PurchaseFailure> failure;
  };

  void HandleInitializationSuccess(online::PlatformStore& store);
  void HandleInitializationFailed() { AnswerInitialization(false); }
  void AnswerInitialization(bool success);
  void HandlePurchaseSuccess(const Product& product);
  void HandlePurchaseFailure(const Product& product, online::PurchaseFailure reason);
  void AwaitFulfillment(const Product& product);

  std::optional<IapError> ReasonToRefuse(const std::string& sku) const;
  engine::Routine Purchase(Attempt attempt);
  void Succeed(const Attempt& attempt, const Product& product);
  void Fail(const Attempt& attempt, IapStep step, IapError error, const Product* product = nullptr);
  void Fulfill(Product product, std::string attemptId);

  StoreListener listener_;
  online::PlatformStore* store_ = nullptr;  // Null until it is ready.
  std::function<void(bool)> initializationCallback_;
  engine::Ref<engine::Component> runner_;
  // Empty while nobody buys. Set from the moment the order is opened until Purchase has its answer
  // or gives up.
  std::string orderInProgress_;
  // Set only for the order in progress, and taken out by Purchase, so that the next purchase
  // starts without one.
  std::optional<Answer> answer_;
  std::vector<Product> unfulfilled_;
};

PlatformPurchases::PlatformPurchases() {
  // Attached here, before InitService hands the listener to the store, so that no answer goes
  // unheard.
  listener_.InitializationFailed.Add(this, &PlatformPurchases::HandleInitializationFailed);
  listener_.InitializationSucceeded.Add(this, &PlatformPurchases::HandleInitializationSuccess);
  listener_.PurchaseSuccess.Add(this, &PlatformPurchases::HandlePurchaseSuccess);
  listener_.PurchaseFailed.Add(this, &PlatformPurchases::HandlePurchaseFailure);
}

// --- getting ready ---

void PlatformPurchases::InitService(const std::vector<std::string>& productIds, bool enableDebugLogging,
                                    std::function<void(bool)> initResultCallback, engine::Component& runner) {
  if (IsBuying()) Analytics::Basic_Event("Iap");
  runner_ = &runner;
  // A store that is already up isn't asked again, and the caller hears false. The runner has been
  // replaced all the same, and carries the purchases that follow.
  if (store_) {
    if (initResultCallback) initResultCallback(false);
    return;
  }
  if (!initializationCallback_) initializationCallback_ = std::move(initResultCallback);
  auto& store = online::PlatformStore::Instance();
  store.SetInterface(enableDebugLogging ? online::StoreInterface::Developer
                                        : online::StoreInterface::StandardUser);
  store.Initialize(listener_, EachOnce(productIds));
}

void PlatformPurchases::AddSKUs(const std::vector<std::string>& productIds) {
  // Ids that come before the store is ready are not kept for later.
  if (store_ && !productIds.empty()) store_->FetchProducts(EachOnce(productIds));
}

void PlatformPurchases::HandleInitializationSuccess(online::PlatformStore& store) {
  // Set before the callback runs, so that whoever hears of the success can already read products
  // and prices.
  store_ = &store;
  AnswerInitialization(true);
}

void PlatformPurchases::AnswerInitialization(bool success) {
  if (initializationCallback_) Shielded([&] { initializationCallback_(success); });
}

// --- what the store says of purchases ---

void PlatformPurchases::HandlePurchaseSuccess(const Product& product) {
  if (product.id.empty()) return;
  // Killed before the store was told.
  if (PurchaseDelivery::WasGranted(product)) return Fulfill(product, kUnknownAttempt);
  // While nobody buys, orderInProgress_ is empty. Without the IsBuying test a payment that has no
  // order id would match it and be kept as an answer that no routine takes.
  if (IsBuying() && product.orderId == orderInProgress_) {
    answer_ = Answer{product, {}};
  } else {
    // A payment that comes after Purchase has given up also ends here, as its order is no longer
    // the one in progress.
    AwaitFulfillment(product);
    PurchaseService::LatePaymentEvent();
  }
}

void PlatformPurchases::AwaitFulfillment(const Product& product) {
  // The store may deliver the same payment again; removing an equal one first keeps it in the list
  // once.
  std::erase(unfulfilled_, product);
  unfulfilled_.push_back(product);
}

void PlatformPurchases::HandlePurchaseFailure(const Product& product, online::PurchaseFailure reason) {
  // While nobody buys, an empty id would equal the empty orderInProgress_, and the next purchase
  // would take this failure for its own answer.
  if (product.orderId.empty()) return;
  // Without a reason it may have gone through all the same.
  if (reason != online::PurchaseFailure::Unknown) Orders::End(product);
  if (product.orderId == orderInProgress_) answer_ = Answer{product, reason};
}

// --- one purchase ---

void PlatformPurchases::PurchaseProduct(const std::string& sku, Callback callback, ProductOrder order) {
  // Without a runner no routine can start, so the caller is answered at once.
  if (!runner_) {
    if (callback) callback(sku, nullptr, false, {});
    return;
  }
  runner_->StartRoutine(Purchase({engine::NewGuid(), sku, std::move(callback), std::move(order)}));
}

std::optional<IapError> PlatformPurchases::ReasonToRefuse(const std::string& sku) const {
  if (IsBuying()) return IapError::SimultaneousIaps;
  if (sku.empty()) return IapError::SkuNotProvided;
  // Also refuses while store_ is null, since GetProductData then answers null. Purchase relies on
  // this when it uses store_ without a test of its own.
  if (!HasProductDataFor(sku)) return IapError::MissingProductData;
  return {};
}

engine::Routine PlatformPurchases::Purchase(Attempt attempt) {
  ShowLoadingIndicator(true);
  SecurePlayerPrefs::SetString(kAttemptIdKey, attempt.id);
  Analytics::IAP_STEP(attempt.id, attempt.sku, IapStep::IapRequested);
  if (!attempt.callback) co_return Fail(attempt, IapStep::SendingToStore, IapError::MissingCallback);
  // Adds a report but doesn't end the attempt; the refusal comes from ReasonToRefuse below.
  if (!PurchaseEnabled())
    Analytics::IAP_FAILED(attempt.id, attempt.sku, IapStep::SendingToStore,
                          engine::EnumName(IapError::PurchasingUnavailable));
  if (const auto reason = ReasonToRefuse(attempt.sku))
    co_return Fail(attempt, IapStep::SendingToStore, *reason);
  // Set before the store is called, so that even an answer given during that call finds its order.
  // From here on IsBuying is true and further attempts are refused.
  orderInProgress_ = Orders::Begin(attempt.sku, attempt.order);

  Analytics::IAP_STEP(attempt.id, attempt.sku, IapStep::SendingToStore);
  Analytics::Basic_Event("SkuIapAttempt");
  SecurePlayerPrefs::SetString("SkuIapInProgress", attempt.sku);
  store_->Purchase(attempt.sku, orderInProgress_);
  // Ends with an answer or with the player's patience. An answer that arrives during the loading
  // screen below still counts, as the order is cleared only after it.
  co_await online::AwaitAnswer([this] { return answer_ || IsPlayerTiredOfWaiting(); });
  // A change of scene would take away what tells the player of it.
  while (shooter::LoadingScreen::IsLoading()) co_await engine::NextFrame();

  // Free before the caller hears of it: it may want to buy again.
  const std::optional<Answer> answer = std::exchange(answer_, std::nullopt);
  orderInProgress_.clear();
  // Silence is no refusal: the order stays open in Orders, and a payment that comes later joins
  // unfulfilled_ and can still be matched to it.
  if (!answer) {
    Analytics::Basic_Event("SkuIapTimeout");
    Fail(attempt, IapStep::StoreSuccess, IapError::TimeOut);
  } else if (answer->failure) {
    Analytics::Basic_Event("SkuIapFailure" + engine::EnumName(*answer->failure));
    Fail(attempt, IapStep::StoreSuccess, ToIapError(*answer->failure), &answer->product);
  } else {
    Analytics::Basic_Event("SkuIapSuccess");
    Succeed(attempt, answer->product);
  }
}

void PlatformPurchases::Succeed(const Attempt& attempt, const Product& product) {
  ShowLoadingIndicator(false);
  Shielded([&] { Analytics::Iap_Event(product); });
  Analytics::IAP_STEP(attempt.id, attempt.sku, IapStep::StoreSuccess);
  Analytics::IAP_STEP(attempt.id, attempt.sku, IapStep::TellGameToFulfill);
  // Its seller may be gone, or unable to save the goods; then the village finishes it.
  AwaitFulfillment(product);
  // A seller may call this long after the routine has ended, so it holds its own copies of the
  // product and the id, and does nothing once the service is gone.
  const auto fulfill = [self = engine::Ref(this), product, id = attempt.id] {
    if (self) self->Fulfill(product, id);
  };
  // The product pointer leads into the routine's own answer and is good only while that runs; a
  // seller who needs it later must copy the product.
  Shielded([&] { attempt.callback(attempt.sku, &product, true, fulfill); });
  DataCollection::TrackInAppPurchase(product.id, static_cast<float>(product.price), product.currency);
}

// The product is there only if the store itself reported the failure; a timeout or a refusal
// passes null. The seller gets an empty fulfill, which must not be called.
void PlatformPurchases::Fail(const Attempt& attempt, IapStep step, IapError error, const Product* product) {
  ShowLoadingIndicator(false);
  Analytics::IAP_FAILED(attempt.id, attempt.sku, step, engine::EnumName(error));
  SecurePlayerPrefs::DeleteKey(kAttemptIdKey);
  PrepareFailurePopup(error);
  if (attempt.callback) Shielded([&] { attempt.callback(attempt.sku, product, false, {}); });
}

// --- confirming ---

void PlatformPurchases::FulfillUnfulfilled(const Product& product) {
  // A product that isn't held, perhaps because it was confirmed already, is passed over, so the
  // store isn't told twice.
  const auto held = std::ranges::find(unfulfilled_, product);
  if (held != unfulfilled_.end()) Fulfill(*held, kUnknownAttempt);
}

// Takes its product by value on purpose: FulfillUnfulfilled passes an element of unfulfilled_, and
// a reference to it would not survive the erase below.
void PlatformPurchases::Fulfill(Product product, std::string attemptId) {
  Analytics::IAP_STEP(attemptId, product.id, IapStep::GameHasFulfilled);
  std::erase(unfulfilled_, product);
  online::PlatformStore::Instance().Confirm(product);
  // Shielded, so that a listener's failure doesn't keep the attempt id from being deleted below.
  Shielded([&] { ProductFulfilled()(product); });
  Analytics::IAP_STEP(attemptId, product.id, IapStep::FulfillmentReportedToStore);
  SecurePlayerPrefs::DeleteKey(kAttemptIdKey);
}

engine::Ref<IPurchaseService> standIn;
engine::PerRun<PlatformPurchases> platformPurchases;

}  // namespace

IPurchaseService& PurchaseService::Instance() {
  // What SetInstance was given comes first for as long as it exists; after that, or after a null,
  // the platform's service answers again.
  return standIn ? *standIn : *platformPurchases;
}

void PurchaseService::SetInstance(IPurchaseService* service) {
  standIn = service;
}

}  // namespace game
