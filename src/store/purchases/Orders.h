#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/records/RewardData.h"
#include "engine/data/DateTime.h"

namespace online {
struct Product;
}

namespace game {

// What somebody buys, as it was when they tapped. Orders enters the rest.
struct ProductOrder {
  RewardData goods;
  // The offer that ends with the purchase, if it is one.
  std::string offerId = {};
  // Else a link has sold it, and leaves what the shop has of the same product on sale.
  bool endsOffer = true;
  std::string id = {};
  std::string productId = {};
  engine::DateTime time = {};
  // By their account for games; empty while they have none.
  std::string player = {};

  void Fields(engine::Fields& f) {
    f("goods", goods);
    f("offerId", offerId);
    f("endsOffer", endsOffer);
    f("id", id);
    f("productId", productId);
    f("time", time);
    f("player", player);
  }
};

// What was ordered from the platform's store on this device and may still be paid for. The store gives an
// order's id back with the payment, perhaps after the next start.
class Orders {
 public:
  // Answers the id for the store. Without goods it is for what the catalogue gives now.
  [[nodiscard]] static std::string Begin(const std::string& productId, ProductOrder order);
  // Its goods are there, or nobody will pay for it.
  static void End(const online::Product& payment);

  static std::vector<ProductOrder> Open();
  static std::optional<ProductOrder> Find(const online::Product& payment);
  // Who takes turns with the player on this device has paid for it.
  static bool IsOfAnotherPlayer(const online::Product& payment);
};

}  // namespace game
