#pragma once

#include <memory>
#include <string>

namespace game {

struct StoreItemData;

// Every product means one set of goods, whoever sold it. This is how a purchase is understood that comes
// without its seller: after a restart, or after a time-out.
class ProductGoods {
 public:
  // From the catalogue at either price, the retry bundles, the flash sale, and the offers whether they run or
  // not; with the characters that this player would get. Null for a product that nobody sells.
  static std::shared_ptr<StoreItemData> Find(const std::string& productId);
  // Ends the offer or limited-time bundle that sells the product, if there is one. Call it while granting.
  static void MarkAsBought(const std::string& productId);
  // In its campaign and in the record, so that it leaves every place.
  static void MarkOfferAsBought(const std::string& offerId);
};

}  // namespace game
