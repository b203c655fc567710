#pragma once

#include <string>
#include <vector>

namespace game {

struct ProductOrder;

// The open orders in the player's record. The platform may deliver a payment to another of the player's
// devices than the one that has ordered, which then knows by these what it is for.
class RecordedOrders {
 public:
  static std::string NewId();
  static std::vector<ProductOrder> AllOf(const std::string& productId);
  static std::vector<std::string> Products();

  // Tells the other devices at once, for this one may break. Nobody pays for the one that is replaced.
  static void Add(const std::string& productId, const ProductOrder& order, const std::string& replacedId);
  // The store has refused it.
  static void Remove(const std::string& orderId);
  // None of them is paid for any more. Whoever calls this saves the record, together with the goods.
  static void RemoveAllOf(const std::string& productId);
};

}  // namespace game
