#pragma once

#include <functional>

#include "engine/base/Math.h"

namespace game {

// What the player has already and is about to see. The goods are in the record, and saved, as soon as this is
// made; until it goes the counters do without its coins and berries, which fly there then.
//
//   const UnseenGoods goods([&] { Grant(reward); MarkAsPaid(); });
//   co_await Show(reward);
class UnseenGoods {
 public:
  explicit UnseenGoods(const std::function<void()>& grantAndMark);
  UnseenGoods(UnseenGoods&& other) noexcept;
  ~UnseenGoods();

  // Of all that there are at present.
  static int Coins();
  static int Berries();
  // For the inventory. False for what no grant adds: everybody may hear of it at once.
  static bool TakeCoins(int amount, engine::Vec3 from);
  static bool TakeBerries(int amount);

 private:
  struct Amounts {
    int coins = 0, berries = 0;
    engine::Vec3 coinsFrom;
  };
  struct All;
  static All& TheAll();

  Amounts amounts_;
};

}  // namespace game
