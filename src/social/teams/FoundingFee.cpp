#include "social/teams/FoundingFee.h"

#include <cstdlib>
#include <set>
#include <vector>

#include "engine/machine/Random.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/players/PfUserDataClass.h"

namespace game {
namespace {

constexpr std::string_view kPrefix = "Founding:";
// A second entry closes the first, for a merge of two ledgers would bring an erased one back.
constexpr char kSettled[] = ":settled";

// The fees paid in this run, which their answers settle.
engine::PerRun<std::set<std::string>> awaited;

}  // namespace

FoundingFee FoundingFee::Pay(int coins) {
  FoundingFee fee(std::string(kPrefix) + std::to_string(coins) + ":" + engine::NewGuidDigits());
  awaited->insert(fee.entry_);
  VuvavedSaveService::Record()->coinTransactions[fee.entry_] = 0;
  WumpleInventory::RemoveCoins(coins, CoinEffector::BUYCLAN);
  VuvavedSaveService::Instance()->Save(false);
  return fee;
}

void FoundingFee::SettleAbandoned() {
  std::vector<FoundingFee> fees;
  for (const auto& [entry, amount] : VuvavedSaveService::Record()->coinTransactions)
    if (entry.starts_with(kPrefix) && !entry.ends_with(kSettled) && !awaited->contains(entry))
      fees.push_back(FoundingFee(entry));
  const bool ownsTeam =
      PfUserDataClass::HasClan() && (*PfUserDataClass::ClanData)->ownerId == PfUserDataClass::PlayerId();
  for (const FoundingFee& fee : fees) fee.Settle(ownsTeam);
}

void FoundingFee::Settle(bool isFounded) const {
  VuvavedPlayerData::Ledger& ledger = VuvavedSaveService::Record()->coinTransactions;
  const std::string closing = entry_ + kSettled;
  if (!ledger.Has(entry_) || ledger.Has(closing)) return;
  ledger[closing] = 0;
  const int coins = std::atoi(entry_.c_str() + kPrefix.size());
  if (!isFounded && coins > 0) WumpleInventory::AddCoins(coins, CoinEffector::REFUNDCLAN, closing);
  VuvavedSaveService::Instance()->Save(false);
}

}  // namespace game
