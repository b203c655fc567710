#pragma once

#include <string>

#include "engine/base/Ref.h"

namespace engine {
class Text;
}

namespace game {

enum class CoinEffector;

// The coins that something costs, as a screen shows them. A player agrees to what they have seen, so that is
// what they pay: by their tap a sale may have ended, other remote values may be in force, or another device
// may have changed what the price depends on.
class PriceTag {
 public:
  void Show(const engine::Ref<engine::Text>& label, int coins);
  int Coins() const { return coins_; }
  // False, with nothing taken, when the player has less. Saving is left to the caller.
  bool Pay(CoinEffector reason, const std::string& details = {}, const std::string& transactionId = {}) const;

 private:
  int coins_ = 0;
};

}  // namespace game
