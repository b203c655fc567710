#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/machine/Settings.h"
#include "foundation/services/Singleton.h"
#include "online/store/PlatformStore.h"

namespace game {

// What the platform's store calls a product of the catalogue.
inline std::string ProductIdOf(const std::string& skuSuffix) {
  return engine::Settings::Get("STORE_PACKAGE") + "." + skuSuffix;
}

// Buys things for money. A purchase stays pending, also over a restart, until it is fulfilled.
class IPurchaseService {
 public:
  // There is no product where the store has not answered. Fulfil once the goods are saved.
  using Callback = std::function<void(const std::string& sku, const online::Product* product,
                                      bool wasSuccessful, const std::function<void()>& fulfill)>;

  virtual ~IPurchaseService() = default;

  // The store is ready, and lists something.
  virtual bool PurchaseEnabled() const = 0;
  // Null for one that the store doesn't list.
  virtual const online::Product* GetProductData(const std::string& sku) const = 0;
  // Calls back exactly once.
  virtual void PurchaseProduct(const std::string& sku, Callback callback) = 0;
  // Paid for, and not yet granted.
  virtual std::vector<online::Product> GetUnfulfilledProducts() const = 0;
};

class PurchaseService : public Singleton<IPurchaseService> {};

}  // namespace game
