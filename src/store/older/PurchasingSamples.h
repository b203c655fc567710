#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "store/purchases/PurchaseService.h"
#include "store/purchases/PurchaseServiceInitializer.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

// Aids for who works on the purchase service. None of them takes part in the game's own purchases.
namespace game {

// Answers without a store. What it can't make up throws std::logic_error.
class StubPurchaseService : public engine::Component, public IPurchaseService {
 public:
  void InitService(const std::vector<std::string>& productIds, bool enableDebugLogging,
                   std::function<void(bool)> initResultCallback, engine::Component& runner) override;
  void AddSKUs(const std::vector<std::string>& productIds) override;
  bool PurchaseEnabled() const override { return true; }
  bool HasProductDataFor(const std::string&) const override { return true; }
  std::string GetProductPrice(const std::string&) const override { return "$0.00"; }
  const online::Product* GetProductData(const std::string& sku) const override;
  void PurchaseProduct(const std::string& sku, Callback callback, ProductOrder order = {}) override;
  // The form from before the call-back was told the product.
  void PurchaseProduct(const std::string& sku,
                       const std::function<void(const std::string& sku, bool wasSuccessful,
                                                const std::function<void()>& fulfill)>& callback);
  engine::Event<const online::Product&>& ProductFulfilled() override;
  std::vector<online::Product> GetUnfulfilledProducts() const override { return {}; }
  void FulfillUnfulfilled(const online::Product&) override {}
  // Never calls back.
  void CheckForUnfulfilledConsumables(const Callback& callback);

  void Fields(engine::Fields& f) override;

  // What its initialisation reports.
  bool m_testingReturnValue = true;

 private:
  engine::Routine ReportLater(std::function<void(bool)> callback);
};

class ExamplePurchaseServiceInitializer : public BasePurchaseServiceInitializer {
 public:
  // Only in the application that the setting SAMPLE_APP_IDENTIFIER names.
  static void CreateInstance();

 protected:
  std::vector<std::string> Skus() const override;
};

// Buys one product, and fulfils it by hand: "Store/Older/IAPExample".
class IAPExample : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnUpdate() override;

 private:
  void BuyTest();
  void Fulfill();
  void HandlePurchase(const std::string& sku, const online::Product* product, bool wasSuccessful);

  std::string m_testProductID = ProductIdOf("coinpack1");
  engine::Ref<engine::Text> m_initLabel, m_initStatus, m_buyLabel, m_purchaseStatus, m_purchaseResult;
  engine::Ref<engine::GameObject> m_fulfillButton;
  bool m_initReturned = false;
  bool m_buyActive = false;
  std::function<void()> FulfillmentAction;
};

// Only marks an object.
class IAnnounceToPurchaseService : public engine::Component {};

}  // namespace game
