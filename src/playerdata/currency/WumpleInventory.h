#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "playerdata/currency/Effectors.h"

namespace game {

// The player's coins and berries. A change is booked in the record, then told to the screens, then to the
// reports, and answers the new balance. The caller sees to it that the player can pay, and saves; a sale
// whose price stands on the screen has a PriceTag for that.
class WumpleInventory {
 public:
  // The change, the new balance, whether the amount is to fly to its counter, and from where in the world.
  // UnseenGoods are told of, and in the balance, once the player has seen them.
  using CountChanged = engine::Event<int, int, bool, engine::Vec3>;
  static inline CountChanged CoinCountChanged;
  static inline CountChanged WumpleBerryCountChanged;
  // Why, the change, and of what: for the reports.
  static inline engine::Event<CoinEffector, int, const std::string&> CoinsBooked;
  static inline engine::Event<BerryEffector, int, const std::string&> BerriesBooked;

  static int CoinCount();
  static int WumpleBerryCount();
  // Without UnseenGoods, as counters show them.
  static int ShownCoins();
  static int ShownBerries();

  static int AddCoins(int amountToAdd, CoinEffector effector, const std::string& transactionId = {},
                      bool showFloater = false, engine::Vec3 worldPos = {});
  static int RemoveCoins(int amountToRemove, CoinEffector effector, const std::string& details = {},
                         const std::string& transactionId = {});
  static int AddBerries(int amountToAdd, BerryEffector effector, const std::string& transactionId = {},
                        bool showFloaters = false);
  static int RemoveBerries(int amountToRemove, BerryEffector effector, const std::string& details = {},
                           const std::string& transactionId = {});
};

}  // namespace game
