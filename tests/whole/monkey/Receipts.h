#pragma once

#include <map>
#include <set>
#include <string>

#include "content/records/BoosterType.h"
#include "engine/base/Ref.h"
#include "online/store/PlatformStore.h"

namespace game {

// What the platform has charged, over all runs of the game, to hold against the record. Its ledgers of coins
// and berries keep what was bought under the product's id, whatever has been spent since. What an offer
// holds, what the village hands over late, and boosters are measured as they come.
class Receipts : public engine::Trackable {
 public:
  Receipts();

  // Before every frame: a payment is pending for one at least.
  void Watch();
  // Also once the game is gone, for a payment of its last frame.
  void Collect();

  int Count() const { return static_cast<int>(transactions_.size()); }
  bool IsAnyPending() const;
  // Each tells of a product that the record in play has too much or too little of; empty when there is none.
  std::string Doubled() const { return Differing(1); }
  std::string Lost() const { return Differing(-1); }

 private:
  // Coins, berries, and whatever the inventory of boosters counts.
  using Goods = std::map<BoosterType, int>;

  void WatchSheet();
  static Goods BalanceWithout(const std::string& productId);
  void MeasureGrant();
  std::string Differing(int direction) const;

  int framesToWatch_ = 0;
  std::set<std::string> transactions_;
  // By product: as it was last on offer, and all that was paid for.
  std::map<std::string, Goods> offered_, paid_;
  std::map<std::string, online::Product> latest_;
  // For each purchase that was not granted as the frame began, the balance then.
  std::map<std::string, Goods> awaited_;
  // By product and transaction: a grant that a kill has undone is made again.
  std::map<std::string, std::map<std::string, Goods>> measured_;
};

}  // namespace game
