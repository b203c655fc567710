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
  const std::string id =
      "WeeklyPrize:" + std::to_string(endOfNextWeek.Ticks() / (7 * engine::TimeSpan::kDay));
  if (!prize || VuvavedSaveService::Record()->WasGiven(id)) return;
  RewardSystemService::GrantPrize(*prize, RewardSequenceType::OTHER, id);
  VuvavedSaveService::Instance()->Save(true);
  // Before the server can hear that the week is settled.
  engine::Preferences::Save();
  engine::StartRoutine(
      RewardSequencePopup::ShowReward({RewardSequenceType::OTHER, ChestType::Brunko1, *prize}));
}

}  // namespace game
