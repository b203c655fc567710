/*
 * Holds granted coins and berries back from the counters until the object goes. While the
 * constructor runs the grant, the inventory offers each gain to TakeCoins or TakeBerries, which
 * add it to this object and to a shared sum that the shown balances leave out.
 */
#include "playerdata/currency/UnseenGoods.h"

#include <utility>

#include "engine/base/PerRun.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

struct UnseenGoods::All {
  int coins = 0, berries = 0;
  Amounts* granted = nullptr;  // Of the grant that runs.
};

UnseenGoods::All& UnseenGoods::TheAll() {
  static engine::PerRun<All> all;
  return *all;
}

UnseenGoods::UnseenGoods(const std::function<void()>& grantAndMark) {
  // Grants can nest: gains go to the innermost one, and the outer one takes over again afterwards.
  Amounts* outer = std::exchange(TheAll().granted, &amounts_);
  grantAndMark();
  TheAll().granted = outer;
  if (auto* saves = VuvavedSaveService::Instance()) saves->Save(true);
}

// Emptied, so that the source's destructor doesn't take the same amounts off the sum again.
UnseenGoods::UnseenGoods(UnseenGoods&& other) noexcept : amounts_(std::exchange(other.amounts_, {})) {}

UnseenGoods::~UnseenGoods() {
  // The game may be at its end.
  if ((amounts_.coins == 0 && amounts_.berries == 0) || !VuvavedSaveService::Instance()) return;
  // Must come before the events, which report the shown balance: with 150 coins, 50 of them
  // unseen, listeners get +50 and 150, not 100.
  TheAll().coins -= amounts_.coins;
  TheAll().berries -= amounts_.berries;
  if (amounts_.coins > 0)
    WumpleInventory::CoinCountChanged(amounts_.coins, WumpleInventory::ShownCoins(), true,
                                      amounts_.coinsFrom);
  if (amounts_.berries > 0)
    WumpleInventory::WumpleBerryCountChanged(amounts_.berries, WumpleInventory::ShownBerries(), true, {});
}

int UnseenGoods::Coins() {
  return TheAll().coins;
}

int UnseenGoods::Berries() {
  return TheAll().berries;
}

bool UnseenGoods::TakeCoins(int amount, engine::Vec3 from) {
  All& all = TheAll();
  if (!all.granted || amount <= 0) return false;
  all.granted->coins += amount;
  all.granted->coinsFrom = from;
  all.coins += amount;
  return true;
}

bool UnseenGoods::TakeBerries(int amount) {
  All& all = TheAll();
  if (!all.granted || amount <= 0) return false;
  all.granted->berries += amount;
  all.berries += amount;
  return true;
}

}  // namespace game
