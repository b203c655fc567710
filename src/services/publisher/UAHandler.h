#pragma once

#include <string>

namespace game {

// Keeps where an install came from, and its first purchase, until the publisher's collector can take them.
class UAHandler {
 public:
  // Only the first of each is kept.
  static void SetPrecalledData(const std::string& attribution);
  static void SetPrecalledPurchaseData(const std::string& productID, float productPriceLocal,
                                       const std::string& currencyCode);
  static void ProcessPrecalledData();
};

}  // namespace game
