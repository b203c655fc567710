#include "social/teams/FoundingFee.h"

#include <algorithm>
#include <cstdlib>
#include <set>
#include <utility>
#include <vector>

#include "engine/machine/Crypto.h"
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
  const std::string teamId = engine::ToUpperHex(engine::RandomBytes(8));
  FoundingFee fee(std::string(kPrefix) + std::to_string(coins) + ":" + teamId);
  awaited->insert(fee.entry_);
  VuvavedSaveService::Record()->coinTransactions[fee.entry_] = 0;
  WumpleInventory::RemoveCoins(coins, CoinEffector::BUYCLAN);
  VuvavedSaveService::Instance()->Save(false);
  return fee;
}

void FoundingFee::SettleAbandoned() {
  std::vector<FoundingFee> fees;
  for (const auto& [entry, amount] : VuvavedSaveService::Record()->coinTransactions)
    if (entry.starts_with(kPrefix) && !entry.ends_with(kSettled)) fees.push_back(FoundingFee(entry));

  const ClanData team = PfUserDataClass::HasClan() ? **PfUserDataClass::ClanData : ClanData();
  const auto own = std::ranges::find(fees, team.clanId, &FoundingFee::TeamId);
  if (own != fees.end()) own->Settle(true);
  // Another device has founded this team, and its fee is yet to arrive. Or an older back-end chose the id,
  // and one of these has paid for it. They stay open until that is known.
  if (own == fees.end() && !team.clanId.empty() && team.ownerId == PfUserDataClass::PlayerId()) return;
  for (const FoundingFee& fee : fees)
    if (!awaited->contains(fee.entry_)) fee.Refund();
}

std::string FoundingFee::TeamId() const {
  return entry_.substr(entry_.rfind(':') + 1);
}

void FoundingFee::Settle(bool isFounded) const {
  if (!isFounded) return Refund();
  VuvavedPlayerData::Ledger& ledger = VuvavedSaveService::Record()->coinTransactions;
  const std::string refund = RefundOf(entry_);
  if (!ledger.Has(entry_) || (ledger.Has(refund) && ledger[refund] == 0)) return;
  ledger[entry_ + kSettled] = 0;
  const int refunded = std::exchange(ledger[refund], 0);
  if (refunded > 0) WumpleInventory::CoinCountChanged(-refunded, WumpleInventory::CoinCount(), false, {});
  VuvavedSaveService::Instance()->Save(false);
}

void FoundingFee::Refund() const {
  VuvavedPlayerData::Ledger& ledger = VuvavedSaveService::Record()->coinTransactions;
  const std::string closing = entry_ + kSettled;
  if (!ledger.Has(entry_) || ledger.Has(closing)) return;
  ledger[closing] = 0;
  const int coins = std::atoi(entry_.c_str() + kPrefix.size());
  if (coins > 0) WumpleInventory::AddCoins(coins, CoinEffector::REFUNDCLAN, RefundOf(entry_));
  VuvavedSaveService::Instance()->Save(false);
}

}  // namespace game
