#pragma once

#include <string>
#include <vector>

namespace game {

struct ProductOrder;

// The open orders in the player's record. The platform may deliver a payment to another of the player's
// devices than the one that has ordered, which then knows by these what it is for. Links sell goods of their
// own; what the shop sells is there only if it may be taken for such an order.
class RecordedOrders {
 public:
  static std::string NewId();
  static std::vector<ProductOrder> AllOf(const std::string& productId);
  static std::vector<std::string> Products();
  // Perhaps by another device, while this one still keeps the order.
  static bool IsSettled(const std::string& orderId);

  // Tells the other devices at once, for this one may break.
  static void Add(const std::string& productId, const ProductOrder& order);
  // Nobody pays for it any more.
  static void Remove(const std::string& orderId);
  // None of them is paid for any more. Whoever calls this saves the record, together with the goods.
  static void RemoveAllOf(const std::string& productId);
};

}  // namespace game
