#pragma once

#include <functional>
#include <string>

#include "store/purchases/PurchaseService.h"

namespace game {

// One product for money, whoever offers it: a panel, a popup or a link. Begin asks the platform's store, and
// what that answers goes to Settle.
struct Sale {
  std::string productId;
  ProductOrder order;
  // For the reports.
  int coins = 0;
  std::string placement;

  void Begin(IPurchaseService::Callback answered) const;
  // What is paid for is granted, saved and confirmed. False unless it is.
  bool Settle(const online::Product* product, bool wasSuccessful, const std::function<void()>& grant,
              const std::function<void()>& fulfill) const;
};

// Whether the platform's store sells the product now; if not, the seller's log says why.
bool IsForSale(const engine::Component& seller, const std::string& productId);

}  // namespace game
