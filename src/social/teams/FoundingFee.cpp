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

// What comes back has an entry of its own. By the ending a merge keeps the smaller amount: none, once the
// back-end has told one of the player's devices that the team stands, though another may have given the coins
// back.
std::string RefundOf(const std::string& entry) {
  return "Refund:" + entry + "_spent";
}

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
  // Who finds a team later only guesses that it is this one: it may have been founded at a second try.
  const bool isCertain = isFounded && awaited->contains(entry_);
  if (!ledger.Has(entry_) || (ledger.Has(closing) && !isCertain)) return;
  if (!ledger.Has(closing)) ledger[closing] = 0;
  const int coins = std::atoi(entry_.c_str() + kPrefix.size());
  if (isCertain)
    ledger[RefundOf(entry_)] = 0;
  else if (!isFounded && coins > 0)
    WumpleInventory::AddCoins(coins, CoinEffector::REFUNDCLAN, RefundOf(entry_));
  VuvavedSaveService::Instance()->Save(false);
}

}  // namespace game
