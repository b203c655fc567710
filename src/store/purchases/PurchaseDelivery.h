#pragma once

#include <functional>
#include <string>

#include "online/store/PlatformStore.h"

namespace game {

struct RewardData;
struct StoreItemData;

// The one way from a payment to its confirmation, for every seller. Wherever the game is killed on it, the
// player has the goods after the next start, once:
//
//   PurchaseDelivery::Deliver(*product, [&] { PurchaseDelivery::Grant(*item, sku); MarkAsBought(); },
//   fulfill);
//
// All that `grant` changes and saves reaches the disk in one write, together with the store's transaction id.
// Killed before that write, the purchase is pending and the village grants it; killed after it, the purchase
// service knows the id and only confirms.
class PurchaseDelivery {
 public:
  // With the product as the store delivered it. `grant` is skipped for a purchase that was granted before,
  // and `fulfill` while the save is not on the disk. False, with nothing done, without a save service.
  static bool Deliver(const online::Product& product, const std::function<void()>& grant,
                      const std::function<void()>& fulfill);
  static bool WasGranted(const online::Product& product);

  // --- for `grant` ---

  // All goods of an item, with their reports. Characters and decorations can be placed at once.
  static void Grant(const StoreItemData& item, const std::string& sku);
  // Gives a character or decoration its record in the village's storage. One that counts as bought also
  // answers the request of a villager who lives elsewhere.
  static void AddToPlaceables(const std::string& npcId, bool countsAsBought = false);
  static int CoinsIn(const RewardData& goods);
  // Enters a payment in the player's history, and lets it count against ads. Without goods, with those that
  // everybody gets for the product.
  static void RecordSpending(const online::Product& product);
  static void RecordSpending(const online::Product& product, const RewardData& goods);
};

}  // namespace game
