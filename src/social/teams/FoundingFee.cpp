/*
 * Keeps a note of the paid fee in the preferences until the founding is settled, so that a later
 * run can still refund it. Pay writes the note; Settle removes it.
 */
#include "social/teams/FoundingFee.h"

#include "engine/base/PerRun.h"
#include "engine/files/Preferences.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/players/PfUserDataClass.h"

namespace game {
namespace {

using engine::Preferences;

constexpr char kOpenFee[] = "OpenFoundingFee";
engine::PerRun<bool> isAwaited;

}  // namespace

void FoundingFee::Pay(int coins) {
  *isAwaited = true;
  Preferences::SetInt(kOpenFee, coins);
  WumpleInventory::RemoveCoins(coins, CoinEffector::BUYCLAN);
  VuvavedSaveService::Instance()->Save(false);
}

void FoundingFee::Settle(bool isFounded) {
  *isAwaited = false;
  const int coins = Preferences::GetInt(kOpenFee);
  Preferences::Delete(kOpenFee);
  if (!isFounded && coins > 0) WumpleInventory::AddCoins(coins, CoinEffector::REFUNDCLAN);
  VuvavedSaveService::Instance()->Save(false);
}

void FoundingFee::SettleAbandoned() {
  // While isAwaited is set, an answer is still due in this run and will settle the fee itself.
  if (!*isAwaited && Preferences::Has(kOpenFee)) Settle(PfUserDataClass::HasClan());
}

}  // namespace game
