#include "social/rankings/WeeklyPrize.h"

#include "engine/machine/Preferences.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "social/players/PfUserDataClass.h"

namespace game::WeeklyPrize {
namespace {

constexpr std::string_view kMark = "WeeklyPrize:";

}  // namespace

std::optional<RewardData> OfRank(int rank) {
  const RewardSystemService* rewards = RewardSystemService::Instance();
  if (!rewards || rank < 1 || rank > kLastRank) return std::nullopt;
  return rewards->GetRewardBasedOnRankForWeeklyChallenge(rank - 1);
}

void Pay(int version, int rank) {
  // The record may have come from another server, which counts its own weeks and knows the player by another
  // id.
  const std::string payment =
      std::string(kMark) + PfUserDataClass::PlayerId() + ":" + std::to_string(version);
  const std::optional<RewardData> prize = OfRank(rank);
  if (!prize || VuvavedSaveService::Record()->coinTransactions.Has(payment)) return;

  // The mark goes with the record to the player's other devices, and both are on the disk before the server
  // can hear that the week is settled.
  VuvavedSaveService::Record()->coinTransactions[payment] = 0;
  {
    const OneGrant once(*VuvavedSaveService::Record(), payment);
    RewardSystemService::Instance()->UpdateRewardDataInInventory(*prize, RewardSequenceType::OTHER);
  }
  VuvavedSaveService::Instance()->Save(true);
  engine::Preferences::Save();

  engine::StartRoutine(
      RewardSequencePopup::ShowReward({RewardSequenceType::OTHER, ChestType::Brunko1, *prize}));
}

std::vector<std::string> Paid() {
  std::vector<std::string> prizes;
  if (!VuvavedSaveService::Record()) return prizes;
  for (const auto& [entry, coins] : VuvavedSaveService::Record()->coinTransactions)
    if (entry.starts_with(kMark)) prizes.push_back(entry.substr(kMark.size()));
  return prizes;
}

}  // namespace game::WeeklyPrize
