#pragma once

#include <optional>
#include <string>
#include <vector>

namespace game {

struct ProductOrder;

// What earlier versions have ordered on this device, the last of each product. They gave the store no id, so
// a payment without one is for these.
class OlderOrders {
 public:
  static std::optional<ProductOrder> Find(const std::string& productId);
  static std::vector<std::string> Products();
  // See Orders.
  static void NameGuests(const std::string& player);
  static void Forget(const std::string& productId);
};

}  // namespace game
