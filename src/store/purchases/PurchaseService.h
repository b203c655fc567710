#pragma once

#include <functional>
#include <string>
#include <vector>

#include "content/records/StoreItemData.h"
#include "engine/base/Event.h"
#include "online/store/PlatformStore.h"
#include "store/purchases/Orders.h"

namespace engine {
class Component;
}

namespace game {

// Buys things for money. A purchase stays pending, also over a restart, until it is fulfilled; sellers do
// that through PurchaseDelivery. A sku is a whole product id here.
class IPurchaseService {
 public:
  // There is no product where the store has not answered.
  using Callback = std::function<void(const std::string& sku, const online::Product* product,
                                      bool wasSuccessful, const std::function<void()>& fulfill)>;

  virtual ~IPurchaseService() = default;

  // Asks the store for its products, once in a run. With debug logging a store for tests lets the developer
  // choose how each purchase ends. The runner carries the routines of all purchases.
  virtual void InitService(const std::vector<std::string>& productIds, bool enableDebugLogging,
                           std::function<void(bool success)> initResultCallback,
                           engine::Component& runner) = 0;
  // Further products for a store that is ready.
  virtual void AddSKUs(const std::vector<std::string>& productIds) = 0;

  // The store is ready, and lists something.
  virtual bool PurchaseEnabled() const = 0;
  // Null for one that the store doesn't list.
  virtual const online::Product* GetProductData(const std::string& sku) const = 0;
  virtual bool HasProductDataFor(const std::string& sku) const { return GetProductData(sku) != nullptr; }
  // As the device's language writes it; empty for a product that the store doesn't list.
  virtual std::string GetProductPrice(const std::string& sku) const {
    const online::Product* product = GetProductData(sku);
    return product ? product->priceText : std::string();
  }

  // Calls back exactly once. The order is what a payment is for that comes when nobody waits any more.
  virtual void PurchaseProduct(const std::string& sku, Callback callback, ProductOrder order = {}) = 0;
  // A callback is still to come, and nothing else can be bought meanwhile.
  virtual bool IsBuying() const { return false; }
  // Paid for and not yet fulfilled.
  virtual std::vector<online::Product> GetUnfulfilledProducts() const = 0;
  virtual void FulfillUnfulfilled(const online::Product& product) = 0;

  // Tells that a purchase has been confirmed to the store.
  virtual engine::Event<const online::Product&>& ProductFulfilled() { return productFulfilled_; }

 private:
  engine::Event<const online::Product&> productFulfilled_;
};

class PurchaseService {
 public:
  // Something was paid for that nobody waits for any more. The village gives it on arrival.
  static inline engine::Event<> LatePaymentEvent;

  // Made on first use.
  static IPurchaseService& Instance();
  // Puts another in its place for as long as that one exists.
  static void SetInstance(IPurchaseService* service);
};

}  // namespace game
