#pragma once

#include <optional>

#include "engine/objects/Component.h"
#include "online/TestFaults.h"
#include "online/store/PendingPurchases.h"
#include "online/store/PlatformStore.h"

namespace online {

struct StoreFaults : TestFaults<StoreFaults> {
  std::optional<StoreFailure> initialization;
  // In place of the sheet.
  std::optional<PurchaseFailure> purchase;
  // The sheet shows and Buy pays, but all answers wait until this is false again.
  bool isSilent = false;
};

// A store in which no money moves: it asks on a sheet ("StoreSheet", with "Buy" and "Cancel") and is
// otherwise as strict as a real one.
class EmbeddedStore : public engine::Component, public PlatformStore {
 public:
  void SetInterface(StoreInterface kind) override { interface_ = kind; }
  void Initialize(Listener& listener, std::vector<std::string> productIds) override;
  void FetchProducts(std::vector<std::string> productIds) override;
  const std::vector<Product>& Products() const override { return products_; }
  const Product* FindProduct(const std::string& id) const override;
  void Purchase(const std::string& productId, const std::string& orderId) override;
  bool IsAsking() const override { return isAsking_; }
  void Confirm(const Product& product) override;

 private:
  engine::Routine Open(std::vector<std::string> productIds);
  engine::Routine Fetch(std::vector<std::string> productIds);
  engine::Routine Sell(Product product);

  // Answers those that are new.
  std::vector<Product> Offer(const std::vector<std::string>& productIds);
  void DeliverPending(std::vector<Product> products);
  std::optional<PurchaseFailure> ObstacleTo(const Product& product) const;
  std::optional<PurchaseFailure> Charge(Product& product);
  void Refuse(StoreFailure reason, const std::string& message);

  engine::Ref<Listener> listener_;
  std::vector<Product> catalogue_;
  std::vector<Product> products_;
  PendingPurchases pending_;
  StoreInterface interface_ = StoreInterface::StandardUser;
  bool isAsking_ = false;
};

}  // namespace online
