#pragma once

#include <memory>
#include <string>

namespace online {
struct Product;
}

namespace game {

struct ProductOrder;
struct StoreItemData;

// Every product of the catalogue means one set of goods. This is how a purchase is understood of which the
// device has no order.
class ProductGoods {
 public:
  // From the catalogue at either price, the retry bundles, the flash sale, the offers whether they run or
  // not, and the older coin packs; with the characters that this player would get. Null for a product that
  // nobody sells.
  static std::shared_ptr<StoreItemData> Find(const std::string& productId);
  // For all that the item gives.
  static ProductOrder OrderFor(const StoreItemData& item, const std::string& offerId = {});
  // Without goods for a product that nobody sells.
  static ProductOrder OrderOf(const std::string& productId);
  // Ends the offer or limited-time bundle that has sold the product, if there is one. Call it while granting.
  static void MarkAsBought(const online::Product& payment);
  // In its campaign and in the record, so that it leaves every place.
  static void MarkOfferAsBought(const std::string& offerId);
};

}  // namespace game
