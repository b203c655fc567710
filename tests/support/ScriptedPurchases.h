/*
 * Puts itself in as the purchase service and leaves both sides to the test: the test fills the
 * lists of products, the game asks for one, and the test calls the kept callback when it wants the
 * purchase to end.
 */
#pragma once

#include <algorithm>

#include "store/purchases/PurchaseService.h"

namespace game {

// The game's purchase service for as long as it exists. The test gives the answers.
struct ScriptedPurchases : engine::Trackable, IPurchaseService {
  ScriptedPurchases() { PurchaseService::SetInstance(this); }

  void InitService(const std::vector<std::string>&, bool, std::function<void(bool)>,
                   engine::Component&) override {}
  void AddSKUs(const std::vector<std::string>&) override {}
  bool PurchaseEnabled() const override { return !products.empty(); }
  const online::Product* GetProductData(const std::string& sku) const override {
    const auto found = std::ranges::find(products, sku, &online::Product::id);
    // Points into the vector, so a change to products can leave the caller's pointer dangling.
    return found == products.end() ? nullptr : &*found;
  }
  void PurchaseProduct(const std::string& sku, Callback callback, ProductOrder order) override {
    // Holds the latest purchase only: the next one replaces both the product and its callback.
    asked = {.id = sku, .orderId = Orders::Begin(sku, std::move(order))};
    EXPECT_FALSE(asked.orderId.empty());
    answer = std::move(callback);
  }
  std::vector<online::Product> GetUnfulfilledProducts() const override { return unfulfilled; }
  void FulfillUnfulfilled(const online::Product& product) override { std::erase(unfulfilled, product); }

  std::vector<online::Product> products, unfulfilled;
  online::Product asked;
  Callback answer;
};

}  // namespace game
