#include "playerdata/currency/WumpleInventory.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/base/Log.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/UnseenGoods.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/UserLevelStats.h"
#include "services/messages/IAM.h"

namespace game {
namespace {

constexpr const char* kReporter = "WumpleInventory";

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
  if (!UnseenGoods::TakeBerries(change))
    WumpleInventory::WumpleBerryCountChanged(change, WumpleInventory::ShownBerries(), showFloaters, {});
  if (effector != BerryEffector::IGNORE) Analytics::Wumpleberries_Event(effector, change, details);
  Analytics::UpdateWumpleberryCurrency();
  return balance;
}

void TellOfLowCoins(int before, int after, CoinEffector effector) {
  if (before >= 1000 && after < 1000)
    Analytics::Coins_Event(CoinEffector::BELOW_1000, after, engine::EnumName(effector));
  const int threshold = GameConstants::GetInt(GameConstantsKeys::LowCoinThreshold);
  if (before > threshold && after <= threshold) IAM::Request("iam.lowCoinsReached");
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
  return CoinCount() - UnseenGoods::Coins();
}

int WumpleInventory::ShownBerries() {
  return WumpleBerryCount() - UnseenGoods::Berries();
}

int WumpleInventory::AddCoins(int amountToAdd, CoinEffector effector, const std::string& transactionId,
                              bool showFloater, engine::Vec3 worldPos) {
  VuvavedPlayerData* record = RecordOrError();
  if (!record) return 0;
  if (amountToAdd <= 0)
    LogIt::Error(kReporter,
                 "AddCoins with effector " + engine::EnumName(effector) + " is being used to remove coins.");
  record->AddCoins(amountToAdd, LedgerIdOf(transactionId, effector == CoinEffector::BUYCOINS));
  const int balance = record->GetCoins();
  if (!UnseenGoods::TakeCoins(amountToAdd, worldPos))
    CoinCountChanged(amountToAdd, ShownCoins(), showFloater, worldPos);
  if (effector != CoinEffector::IGNORE)
    Analytics::Coins_Event(effector, amountToAdd, effector == CoinEffector::BUYCOINS ? transactionId : "");
  Analytics::UpdateCoinCurrency();
  return balance;
}

int WumpleInventory::RemoveCoins(int amountToRemove, CoinEffector effector, const std::string& details,
                                 const std::string& transactionId) {
  VuvavedPlayerData* record = RecordOrError();
  if (!record) return 0;
  const int before = record->GetCoins();
  record->AddCoins(-amountToRemove, transactionId);
  const int balance = record->GetCoins();
  CoinCountChanged(-amountToRemove, ShownCoins(), false, {});
  if (effector != CoinEffector::IGNORE) Analytics::Coins_Event(effector, -amountToRemove, details);
  TellOfLowCoins(before, balance, effector);
  *UserLevelStats::currencySpentSoft += amountToRemove;
  Analytics::UpdateCoinCurrency();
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
