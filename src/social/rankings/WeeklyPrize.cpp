/*
 * Finds where the player finished last week and pays the prize for it. FindFinalRank returns the
 * rank together with the end of the current week, and Pay uses that end twice: to hold back
 * further lookups in this run, and to number the week for the save record.
 */
#include "social/rankings/WeeklyPrize.h"

#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfLeaderboards.h"
#include "account/statistics/PlayerLeaderboardEntry.h"
#include "engine/base/PerRun.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"

namespace game {
namespace {

// Set by Pay, even if there is no prize; until that moment FindFinalRank returns nothing and asks
// no board.
engine::PerRun<engine::DateTime> settledUntil;

}  // namespace

std::optional<RewardData> WeeklyPrize::OfRank(int rank) {
  const RewardSystemService* rewards = RewardSystemService::Instance();
  if (!rewards || rank < 1 || rank > RewardSystemService::kPaidWeeklyRanks) return std::nullopt;
  // Ranks count from 1 but the rewards from 0, so rank 1 reads index 0.
  return rewards->GetRewardBasedOnRankForWeeklyRanking(rank - 1);
}

engine::Task<std::optional<WeeklyPrize::FinalRank>> WeeklyPrize::FindFinalRank() {
  if (ServerTime::Now() < *settledUntil) co_return std::nullopt;
  PfLeaderboards& boards = PfModule::Get<PfLeaderboards>();
  // The player may have outgrown the bracket since.
  const std::vector<std::string> keys = PfUserDataClass::GetReachedLeaderboardKeys();
  // One row is enough, as only the version and the end of the week are used.
  const PlayerLeaderboardScores week = co_await boards.GetLeaderboard(false, keys.front(), 0, 1);
  if (!week.isSuccess || !week.timeLeft) co_return std::nullopt;
  FinalRank found{.endOfThisWeek = *week.timeLeft};
  for (const std::string& key : keys) {
    const PlayerLeaderboardScores ended =
        co_await boards.GetPlayerScore(PfUserDataClass::PlayerId(), key, week.version - 1);
    // Taking a failed answer for no points could yield rank 0, and Pay would then settle the week
    // without a prize.
    if (!ended.isSuccess) co_return std::nullopt;
    if (ended.entries.empty() || ended.entries.front().score == 0) continue;
    found.rank = ended.entries.front().rank;
    break;
  }
  co_return found;
}

engine::Routine WeeklyPrize::Pay(FinalRank won) {
  *settledUntil = won.endOfThisWeek;
  const std::optional<RewardData> prize = OfRank(won.rank);
  // Whole spans of seven days, so week ends seven days apart get successive numbers.
  const int week = static_cast<int>(won.endOfThisWeek.Ticks() / (7 * engine::TimeSpan::kDay));
  // Of the last week that was paid, on whichever device.
  int& paid = VuvavedSaveService::Record()->book["weekly prize/week"];
  if (!prize || paid == week) co_return;
  constexpr auto kWhy = RewardSequenceType::WEEKLYRANKING;
  co_await RewardSequencePopup::Give({kWhy, ChestType::Brunko1, *prize, won.rank}, [&] {
    // Marked in the same call-back that grants the prize, so that the two go together.
    paid = week;
    RewardSystemService::Instance()->UpdateRewardDataInInventory(*prize, kWhy);
  });
}

}  // namespace game
