/*
 * Gives developers a purchase service without a store, an initializer for a sample application,
 * and a small screen that buys one test product. The screen polls the purchase service on every
 * update and redraws its labels from two flags and the pending fulfilment action. A purchase goes
 * from BuyTest through the service's callback to HandlePurchase, and stays unfulfilled until
 * Fulfill is called by hand. The stub reports its initialization after a delay, and logs or throws
 * for what it can't imitate.
 */
#include "store/older/PurchasingSamples.h"

#include <stdexcept>

#include "engine/data/Format.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"
#include "ui/popups/NewPopupService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

// Marked noreturn so that the stub's methods with a return type can end in this call without a
// return statement.
[[noreturn]] void NotImplemented(const std::string& operation) {
  throw std::logic_error(operation + " is not implemented");
}

}  // namespace

ENGINE_COMPONENT(StubPurchaseService);
ENGINE_COMPONENT(ExamplePurchaseServiceInitializer);
ENGINE_COMPONENT(IAPExample);
ENGINE_COMPONENT(IAnnounceToPurchaseService);

// --- the stub ---

void StubPurchaseService::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_testingReturnValue", m_testingReturnValue);
}

void StubPurchaseService::InitService(const std::vector<std::string>&, bool,
                                      std::function<void(bool)> initResultCallback, engine::Component&) {
  // The routine runs on this component, not on the runner that was passed in.
  StartRoutine(ReportLater(std::move(initResultCallback)));
}

// Takes the callback by value, because the routine outlives the call to InitService and needs its
// own copy after the wait. The result is read after the 1.5 seconds, so a change to
// m_testingReturnValue in the meantime still counts.
engine::Routine StubPurchaseService::ReportLater(std::function<void(bool)> callback) {
  co_await engine::Seconds(1.5);
  if (callback) callback(m_testingReturnValue);
}

void StubPurchaseService::AddSKUs(const std::vector<std::string>&) {
  LogIt::Error(this, "AddSKUs not implemented.");
}

const online::Product* StubPurchaseService::GetProductData(const std::string&) const {
  NotImplemented("GetProductData");
}

void StubPurchaseService::PurchaseProduct(const std::string&, Callback, ProductOrder) {
  NotImplemented("PurchaseProduct");
}

void StubPurchaseService::PurchaseProduct(
    const std::string&, const std::function<void(const std::string&, bool, const std::function<void()>&)>&) {
  NotImplemented("PurchaseProduct");
}

engine::Event<const online::Product&>& StubPurchaseService::ProductFulfilled() {
  NotImplemented("ProductFulfilled");
}

// The callback is dropped, so a caller must not wait for it before going on.
void StubPurchaseService::CheckForUnfulfilledConsumables(const Callback&) {
  LogIt::Error(this, "StubPurchaseService does not support checking for unfulfilled consumables.");
}

// --- the initializer ---

void ExamplePurchaseServiceInitializer::CreateInstance() {
  // Elsewhere this returns without creating anything, so Instance() isn't set from here.
  if (engine::Device::Instance().identifier != engine::Settings::Get("SAMPLE_APP_IDENTIFIER")) return;
  constexpr const char* kName = "ExamplePurchaseServiceInitializer";
  if (Instance()) LogIt::Error(kName, "CreateInstance is running twice!");
  auto& initializer = engine::NewObject<ExamplePurchaseServiceInitializer>(kName);
  engine::KeepAcrossScenes(initializer.Object());
  SetInstance(&initializer);
}

std::vector<std::string> ExamplePurchaseServiceInitializer::Skus() const {
  LogIt::Warn("TandryCommon does not have Skus set up in iTunesConnect or the Google Play Dashboard yet.");
  return {};
}

// --- the screen ---

void IAPExample::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_testProductID", m_testProductID);
  f("m_initLabel", m_initLabel);
  f("m_initStatus", m_initStatus);
  f("m_buyLabel", m_buyLabel);
  f("m_purchaseStatus", m_purchaseStatus);
  f("m_purchaseResult", m_purchaseResult);
  f("m_fulfillButton", m_fulfillButton);
}

void IAPExample::Methods(engine::Methods& m) {
  m("BuyTest", &IAPExample::BuyTest);
  m("Fulfill", &IAPExample::Fulfill);
}

// m_initReturned latches: once the service was ready it stays true, while the two init labels
// follow the present state. If the service is ready and later disabled, they go back to waiting
// but the buy label still says "Buy Test". The fulfil button shows just while an action is
// pending.
void IAPExample::OnUpdate() {
  const bool isReady = PurchaseService::Instance().PurchaseEnabled();
  m_initReturned |= isReady;
  SetLabel(m_initLabel, isReady ? "Inited" : "Waiting for init.");
  SetLabel(m_initStatus, isReady ? "Initialization complete" : "Waiting for Init");
  SetLabel(m_buyLabel, !m_initReturned ? "Wait for Init" : m_buyActive ? "Wait for Purchase" : "Buy Test");
  SetShown(m_fulfillButton, FulfillmentAction != nullptr);
}

void IAPExample::BuyTest() {
  // One purchase at a time: taps are ignored until the service has been ready once, and while an
  // answer is outstanding.
  if (!m_initReturned || m_buyActive) return;
  // Set before the service is called, since HandlePurchase clears it; a callback that came at once
  // would otherwise leave the flag stuck on true.
  m_buyActive = true;
  SetLabel(m_purchaseStatus, "Running right now");
  PurchaseService::Instance().PurchaseProduct(
      m_testProductID,
      [self = engine::Ref<IAPExample>(this)](const std::string& sku, const online::Product* product,
                                             bool wasSuccessful, const std::function<void()>& fulfill) {
        // Comes before the check of self, so that the loading indicator goes away even if this
        // screen was destroyed while the purchase ran.
        if (auto* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(false);
        if (!self) return;
        // Stored for a success and a failure alike. An empty function leaves the fulfil button
        // hidden.
        self->FulfillmentAction = fulfill;
        self->HandlePurchase(sku, product, wasSuccessful);
      });
}

// The product may be null, in which case the result label becomes empty. Clearing m_buyActive
// here, whatever the outcome, is what allows the next purchase.
void IAPExample::HandlePurchase(const std::string& sku, const online::Product* product, bool wasSuccessful) {
  const std::string text = product ? product->id + " " + product->priceText : "";
  LogIt::Log(engine::Format("Purchase Product - wasSuccessful: {0}. sku: {1}. product: {2}", wasSuccessful,
                            sku, text));
  SetLabel(m_purchaseStatus, engine::Format("Result wasSuccessful: {0}", wasSuccessful));
  SetLabel(m_purchaseResult, text);
  m_buyActive = false;
}

void IAPExample::Fulfill() {
  if (!FulfillmentAction) return;
  // Empties the member before running the action. A second tap then finds nothing to run, and an
  // action set during the call isn't wiped afterwards.
  std::exchange(FulfillmentAction, nullptr)();
  LogIt::Log("Fulfilled last purchase! Should now be able to purchase again.");
}

}  // namespace game
