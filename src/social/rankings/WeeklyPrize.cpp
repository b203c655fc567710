#include "social/rankings/WeeklyPrize.h"

#include "engine/files/Preferences.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"

namespace game {

std::optional<RewardData> WeeklyPrize::OfRank(int rank) {
  const RewardSystemService* rewards = RewardSystemService::Instance();
  if (!rewards || rank < 1 || rank > kLastRank) return std::nullopt;
  return rewards->GetRewardBasedOnRankForWeeklyChallenge(rank - 1);
}

void WeeklyPrize::Pay(engine::DateTime endOfNextWeek, int rank) {
  const std::optional<RewardData> prize = OfRank(rank);
  const int week = static_cast<int>(endOfNextWeek.Ticks() / (7 * engine::TimeSpan::kDay));
  // Of the last week that was paid, on whichever device.
  int& paid = VuvavedSaveService::Record()->book["weekly prize/week"];
  if (!prize || paid == week) return;
  paid = week;
  RewardSystemService::Instance()->UpdateRewardDataInInventory(*prize, RewardSequenceType::OTHER);
  VuvavedSaveService::Instance()->Save(true);
  // Before the server can hear that the week is settled.
  engine::Preferences::Save();
  engine::StartRoutine(
      RewardSequencePopup::ShowReward({RewardSequenceType::OTHER, ChestType::Brunko1, *prize}));
}

}  // namespace game
