#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "content/records/RewardData.h"
#include "engine/machine/DateTime.h"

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
  // Who takes turns with others on this device; empty for who plays alone.
  std::string player = {};
  // In the record; empty for one of an earlier version.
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

// What the products that may be paid for were ordered for, on this device or else on another of the player's.
// A payment may be delivered weeks later, and is for what was sold then, and for who has paid.
//
// The store asks for money only where nothing is paid for yet, so a payment is for the order about which it
// has asked last, on whichever device. One that it refuses without asking changes nothing.
class Orders {
 public:
  // What a payment is for.
  static std::optional<ProductOrder> Find(const std::string& productId);
  // All products that have one.
  static std::vector<std::string> Products();
  static bool IsOfAnotherPlayer(const std::string& productId);

  // Without goods it is for what the catalogue gives now. False if it may not be sold: the disk can't keep
  // it, and the next run would give something else for the payment, or give it to another player.
  [[nodiscard]] static bool Begin(const std::string& productId, ProductOrder order);
  // The store asks for the money, so the order that began last counts from now on.
  static void HandleQuestion(const std::string& productId);
  // A payment that comes now is for something else than the order that began last.
  static bool IsPaymentForEarlier(const std::string& productId);
  // The store has refused the order that began last.
  static void Refuse(const std::string& productId);
  // Its goods are there.
  static void Finish(const std::string& productId);
};

}  // namespace game
