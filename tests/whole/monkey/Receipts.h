#pragma once

#include <map>
#include <set>
#include <string>

namespace game {

// What the platform has charged, over all runs of the game, to hold against the record's ledgers of coins and
// berries. These keep what was bought under the product's id, whatever has been spent since.
class Receipts {
 public:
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
  struct Goods {
    int coins = 0;
    int berries = 0;
  };

  std::string Differing(int direction) const;

  int framesToWatch_ = 0;
  std::set<std::string> transactions_;
  // By product: as it was last on offer, and all that was paid for.
  std::map<std::string, Goods> offered_, paid_;
};

}  // namespace game
