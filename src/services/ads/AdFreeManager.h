#pragma once

#include <string>

namespace game {

// Ends interstitials and the banner for a player who has spent, all told, the price of the lifetime product.
class AdFreeManager {
 public:
  static AdFreeManager& GetInstance();

  // Whether the rule applies at all.
  bool IsActive() const;
  // Under the rule. False also while the store can't tell the price.
  bool IsAdShown() const;
  // After a purchase, with the product's id. The caller saves.
  void AddToLifetimePoints(const std::string& sku);
  // As the store writes it; empty while it can't.
  std::string GetFreePriceLimit() const;
};

}  // namespace game
