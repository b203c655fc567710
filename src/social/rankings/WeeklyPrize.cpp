#include "social/rankings/WeeklyPrize.h"

#include <algorithm>

#include "engine/machine/Preferences.h"
#include "playerdata/record/Books.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "social/players/PfUserDataClass.h"

namespace game::WeeklyPrize {
namespace {

using enum BoosterType;

// With a server's id of the player and its number of the week.
constexpr std::string_view kMark = "WeeklyPrize:";

VuvavedPlayerData& Record() {
  return *VuvavedSaveService::Record();
}

// An older version leaves the mark among the coins alone, and doesn't pay where it finds one.
void Mark(const std::string& mark) {
  Record().coinTransactions[mark] = Record().wumpleBerryTransactions[mark] = 0;
}

// A guest and their account are two players until they meet, and both may have been paid by then. The name is
// the same for both: a merge counts coins and berries under it once, and keeps the larger amount.
//
// What is paid now goes under the first name. The others are those from before the server or the game was
// updated: what was paid under them was paid for the same week.
using Payments = std::vector<std::string>;

Payments PaymentsOf(int version, std::vector<std::string> series) {
  series.push_back(PfUserDataClass::PlayerId());
  for (std::string& name : series) name = "WeeklyPrize@" + name + ":" + std::to_string(version);
  return series;
}

// An older server's weeks have other names, too, once it has moved to another address. Who was paid before
// that may be due again, if it hasn't heard of the payment.
bool IsPaidUnderAnotherName(const std::string& mark, const Payments& payments) {
  const auto isOneOfThese = [&](const std::string& granted) {
    return std::ranges::any_of(
        payments, [&](const std::string& payment) { return granted.starts_with(payment + kSharedMark); });
  };
  return Record().wumpleBerryTransactions.Has(mark) &&
         std::ranges::none_of(Record().grantMarks, isOneOfThese);
}

// All else is given piece by piece, of which a merge keeps each one once.
std::string PieceOf(const std::string& payment, BoosterType kind, int number) {
  return payment + kSharedMark + BoosterEntry(kind, std::to_string(number));
}

// Owned or not.
bool IsOneOfAKind(BoosterType kind) {
  return kind == NPCUnlock || kind == NpcCostume;
}

int PaidOf(const std::string& payment, BoosterType kind) {
  const auto amountIn = [&](const Ledger& book) { return book.Has(payment) ? *book.Find(payment) : 0; };
  if (kind == CoinsSingle) return amountIn(Record().coinTransactions);
  if (kind == WumpleberrySingle) return amountIn(Record().wumpleBerryTransactions);
  int paid = 0;
  while (IsMarked(Record().grantMarks, PieceOf(payment, kind, paid + 1))) ++paid;
  return paid;
}

// What the prize has more than was paid for that week.
RewardData RestOf(const RewardData& prize, const Payments& payments) {
  RewardData rest;
  BoosterCounts amounts;
  for (const BoosterTouple& entry : prize.boosters) {
    if (IsOneOfAKind(entry.booster))
      rest.boosters.push_back(entry);
    else
      amounts[entry.booster] += entry.GetRolledQuantity();
  }
  for (const auto& [kind, amount] : amounts) {
    int missing = amount;
    for (const std::string& payment : payments) missing -= PaidOf(payment, kind);
    if (missing > 0) rest.boosters.emplace_back(kind, missing, "");
  }
  return rest;
}

void Grant(const BoosterTouple& entry, const std::string& payment) {
  const auto grant = [&](const BoosterTouple& goods) {
    RewardSystemService::UpdateInventory(goods, RewardSequenceType::OTHER, {}, payment);
  };
  const bool isBooked = entry.booster == CoinsSingle || entry.booster == WumpleberrySingle;
  if (isBooked || IsOneOfAKind(entry.booster)) return grant(entry);
  const int paid = PaidOf(payment, entry.booster);
  for (int piece = 1; piece <= entry.quantity; ++piece) {
    const OneGrant once(Record(), PieceOf(payment, entry.booster, paid + piece));
    grant({entry.booster, 1, ""});
  }
}

}  // namespace

std::optional<RewardData> OfRank(int rank) {
  const RewardSystemService* rewards = RewardSystemService::Instance();
  if (!rewards || rank < 1 || rank > kLastRank) return std::nullopt;
  return rewards->GetRewardBasedOnRankForWeeklyChallenge(rank - 1);
}

void Pay(int version, const std::vector<std::string>& series, int rank) {
  const std::optional<RewardData> prize = OfRank(rank);
  const std::string mark = std::string(kMark) + PfUserDataClass::PlayerId() + ":" + std::to_string(version);
  const Payments payments = PaymentsOf(version, series);
  if (!prize || IsPaidUnderAnotherName(mark, payments)) return;

  // What is drawn for a prize may differ each time, so one that was paid is not compared with itself.
  const auto idOf = [](const std::string& payment, int tier) {
    return payment + kSharedMark + "tier" + std::to_string(tier);
  };
  const int tier = RewardSystemService::GetWeeklyChallengeConvertedRank(rank - 1);
  for (const std::string& payment : payments)
    for (int better = 0; better <= tier; ++better)
      if (IsMarked(Record().grantMarks, idOf(payment, better))) return;

  // The marks go with the record to the player's other devices, and are on the disk with the goods before the
  // server can hear that the week is settled.
  const RewardData rest = RestOf(*prize, payments);
  Mark(mark);
  {
    const OneGrant once(Record(), idOf(payments.front(), tier));
    for (const BoosterTouple& entry : rest.boosters) Grant(entry, payments.front());
  }
  VuvavedSaveService::Instance()->Save(true);
  engine::Preferences::Save();
  if (rest.boosters.empty()) return;

  engine::StartRoutine(
      RewardSequencePopup::ShowReward({RewardSequenceType::OTHER, ChestType::Brunko1, rest}));
}

}  // namespace game::WeeklyPrize
