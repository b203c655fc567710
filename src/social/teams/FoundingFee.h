#pragma once

#include <string>

namespace game {

// The coins for a new team are paid before the back-end has made it. Each payment stands open in the coin
// ledger until it is settled, so that it isn't lost with a game that ends before the answer.
class FoundingFee {
 public:
  static FoundingFee Pay(int coins);
  // Those whose answer will never come. Call it only while the cached team is known to be up to date. A team
  // that has the id of a fee was founded for it, though the answer was lost and the coins were given back.
  static void SettleAbandoned();

  // The id to propose for the team.
  std::string TeamId() const;
  // Gives the coins back unless the team was founded. Only the first call counts, but for the answer that it
  // was: that also takes back what has been refunded on a guess, here or on another device.
  void Settle(bool isFounded) const;

 private:
  explicit FoundingFee(std::string entry) : entry_(std::move(entry)) {}

  void Refund() const;

  std::string entry_;  // Its key in the ledger: "Founding:<coins>:<team id>".
};

}  // namespace game
