#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "content/records/RewardData.h"
#include "engine/machine/DateTime.h"

namespace online {
struct Product;
}

namespace game {

// What somebody buys, as it was when they tapped. Orders enters the rest.
struct ProductOrder {
  RewardData goods;
  // In order, what may come in place of a character that the player has got since.
  std::map<std::string, std::vector<std::string>> substitutes = {};
  // The offer that ends with the purchase, if it is one.
  std::string offerId = {};
  // Else a link has sold it, and leaves what the shop has of the same product on sale.
  bool endsOffer = true;
  engine::DateTime time = {};
  // By their account for games; empty while they have none.
  std::string player = {};
  std::string id = {};

  RewardData GoodsFor(const std::vector<std::string>& ownedNpcs) const;

  void Fields(engine::Fields& f) {
    f("goods", goods);
    f("substitutes", substitutes);
    f("offerId", offerId);
    f("endsOffer", endsOffer);
    f("time", time);
    f("player", player);
    f("id", id);
  }
};

// What was ordered from the platform's store, which gives an order's id back with the payment: perhaps weeks
// later, and to another of the player's devices. So an order is kept on the device and in the player's
// record.
class Orders {
 public:
  // A guest's game goes along with the first who has an account for games, and with it what the guest has
  // ordered. To be called as soon as that account is known, and before another can take its place.
  static void NameGuests();

  // Answers the id for the store. It is empty, and nothing may be sold, if the disk can't keep the order.
  // Without goods it is for what the catalogue gives now.
  [[nodiscard]] static std::string Begin(const std::string& productId, ProductOrder order);
  // Its goods are there, or nobody will pay for it.
  static void End(const online::Product& payment);

  // What a payment is for. None while this device doesn't know the order.
  static std::optional<ProductOrder> Find(const online::Product& payment);
  static bool IsOfAnotherPlayer(const online::Product& payment);
  // All that may still be paid for.
  static std::vector<std::string> Products();
};

}  // namespace game
