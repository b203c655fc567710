#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/files/FileWriter.h"

namespace engine {
class Fields;
}

namespace online {

struct PendingPurchase {
  std::string transactionId;
  std::string orderId;

  void Fields(engine::Fields& f);
};

// What was paid for and not confirmed yet, in a file beside the save. Every change waits for the disk.
class PendingPurchases {
 public:
  // A damaged file is set aside. False when it is still in the way, and nothing must be sold.
  bool Open();

  // Empty when none of that product is pending.
  PendingPurchase Of(const std::string& productId) const;
  // False, and nothing is pending, when the disk refuses.
  [[nodiscard]] bool Add(const std::string& productId, const PendingPurchase& purchase);
  // When the disk refuses until the game ends, the purchase comes once more after the next start.
  void Remove(const std::string& productId);

 private:
  bool Read(const std::string& text);
  bool Save();

  std::unique_ptr<engine::FileWriter> file_;
  // By the product.
  std::map<std::string, PendingPurchase> purchases_;
};

}  // namespace online
