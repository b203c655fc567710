/*
 * Books each change of coins or berries in the player's record and then raises two events, one for
 * the screens and one for the reports. A gain made while an UnseenGoods grant runs skips the first
 * event, which the UnseenGoods object raises when it goes. The balance returned is the record's
 * full one, while the screens are told the balance without unseen goods.
 */
#include "playerdata/currency/WumpleInventory.h"

#include "engine/base/Log.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/UnseenGoods.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

constexpr const char* kReporter = "WumpleInventory";

// Without a record the failure is logged, reads answer 0, and changes return 0 without raising an
// event.
VuvavedPlayerData* RecordOrError() {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) LogIt::Error(kReporter, "null VuvavedSaveService.Instance");
  return record;
}

// Whoever sells something names the product here, for the reports. It is booked by its payment; see
// PurchaseDelivery.
std::string LedgerIdOf(const std::string& transactionId, bool isBought) {
  return isBought ? "" : transactionId;
}

int ChangeBerries(int change, BerryEffector effector, const std::string& transactionId, bool showFloaters,
                  const std::string& details) {
  VuvavedPlayerData* record = RecordOrError();
  if (!record) return 0;
  record->AddWumpleBerries(change, LedgerIdOf(transactionId, effector == BerryEffector::BUYBERRIES));
  const int balance = record->GetWumpleBerries();
  // The record is changed first, because ShownBerries is worked out from it. TakeBerries refuses
  // zero and losses, so the screens hear of those at once even during a grant.
  if (!UnseenGoods::TakeBerries(change))
    WumpleInventory::WumpleBerryCountChanged(change, WumpleInventory::ShownBerries(), showFloaters, {});
  WumpleInventory::BerriesBooked(effector, change, details);
  return balance;
}

}  // namespace

int WumpleInventory::CoinCount() {
  const VuvavedPlayerData* record = RecordOrError();
  return record ? record->GetCoins() : 0;
}

int WumpleInventory::WumpleBerryCount() {
  const VuvavedPlayerData* record = RecordOrError();
  return record ? record->GetWumpleBerries() : 0;
}

int WumpleInventory::ShownCoins() {
  // With 120 coins in the record and 20 of them unseen, the counters show 100.
  return CoinCount() - UnseenGoods::Coins();
}

int WumpleInventory::ShownBerries() {
  return WumpleBerryCount() - UnseenGoods::Berries();
}

int WumpleInventory::AddCoins(int amountToAdd, CoinEffector effector, const std::string& transactionId,
                              bool showFloater, engine::Vec3 worldPos) {
  VuvavedPlayerData* record = RecordOrError();
  if (!record) return 0;
  // This only logs; the amount is booked all the same. Zero is reported here too, while AddBerries
  // accepts it silently.
  if (amountToAdd <= 0)
    LogIt::Error(kReporter,
                 "AddCoins with effector " + engine::EnumName(effector) + " is being used to remove coins.");
  record->AddCoins(amountToAdd, LedgerIdOf(transactionId, effector == CoinEffector::BUYCOINS));
  const int balance = record->GetCoins();
  if (!UnseenGoods::TakeCoins(amountToAdd, worldPos))
    CoinCountChanged(amountToAdd, ShownCoins(), showFloater, worldPos);
  // Raised whether or not the coins are still unseen, so the reports don't wait for the display.
  // Only a purchase passes on its transaction id.
  CoinsBooked(effector, amountToAdd, effector == CoinEffector::BUYCOINS ? transactionId : "");
  return balance;
}

int WumpleInventory::RemoveCoins(int amountToRemove, CoinEffector effector, const std::string& details,
                                 const std::string& transactionId) {
  VuvavedPlayerData* record = RecordOrError();
  if (!record) return 0;
  record->AddCoins(-amountToRemove, transactionId);
  const int balance = record->GetCoins();
  // A loss isn't offered to UnseenGoods: the counters drop at once, and unseen coins stay left out
  // of the balance they show.
  CoinCountChanged(-amountToRemove, ShownCoins(), false, {});
  CoinsBooked(effector, -amountToRemove, details);
  return balance;
}

int WumpleInventory::AddBerries(int amountToAdd, BerryEffector effector, const std::string& transactionId,
                                bool showFloaters) {
  if (amountToAdd < 0)
    engine::Log::Error("AddBerries with effector " + engine::EnumName(effector) +
                       " is being used to remove Wumpleberries.");
  return ChangeBerries(amountToAdd, effector, transactionId, showFloaters,
                       effector == BerryEffector::BUYBERRIES ? transactionId : "");
}

int WumpleInventory::RemoveBerries(int amountToRemove, BerryEffector effector, const std::string& details,
                                   const std::string& transactionId) {
  return ChangeBerries(-amountToRemove, effector, transactionId, false, details);
}

}  // namespace game
