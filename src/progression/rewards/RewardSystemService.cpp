/*
 * Decides what chests, ranks and daily gifts pay. A chest type or a rank is first turned into a
 * pool number; a row of that pool is then drawn by weight from the player's cohort and rolled, and
 * built-in contents step in when no row fits. Brunko's chests skip the table and are made up on
 * the spot. The methods for possible rewards follow the same choices without drawing, so both
 * sides must be changed together. CreateInstance has to run first, as it loads the table.
 */
#include "progression/rewards/RewardSystemService.h"

#include <climits>

#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "content/constants/GameConstants.h"
#include "engine/resources/Template.h"
#include "events/challenges/ChallengeModeData.h"
#include "foundation/collections/Raffle.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/DailyGiftRewardsDatabase.h"

namespace game {

ENGINE_COMPONENT(RewardSystemService);

namespace {

using enum ChestType;

// A required level less 1 can't exceed this, so no row is shut out by its level.
constexpr int kAnyLevel = INT_MAX - 1;

// Each draw for a Brunko chest takes one of these. Unlimited hearts are not among them, because
// they are added separately.
constexpr BoosterType m_boosterTypePool[] = {BoosterType::StarShower,    BoosterType::SuperFill,
                                             BoosterType::MoreBubbles,   BoosterType::RainbowBubble,
                                             BoosterType::HorizontalZap, BoosterType::VerticalZap,
                                             BoosterType::ColorClear};

// Brunko's chests are made up, not drawn from the table.
struct BrunkoChest {
  ChestType chest;
  int boosters;
  int hours;
};
// Ordered by tier: GetChestTypeForBrunkoRank uses the tier less 1 as an index.
constexpr BrunkoChest kBrunkoChests[] = {{Brunko1, 6, 9}, {Brunko2, 5, 5}, {Brunko3, 4, 2}};

const BrunkoChest* FindBrunkoChest(ChestType chest) {
  for (const BrunkoChest& brunko : kBrunkoChests)
    if (brunko.chest == chest) return &brunko;
  return nullptr;
}

// From 1, by the last rank of each tier; 0 for who is in none.
int TierOf(int rank, std::initializer_list<int> lastRanks) {
  int tier = 1;
  for (int last : lastRanks) {
    if (rank >= 1 && rank <= last) return tier;
    ++tier;
  }
  return 0;
}

// Used when the table has no row that fits. An entry with true has a range that is rolled later;
// the others are fixed amounts.
std::vector<BoosterTouple> DefaultContents(ChestType chest) {
  using enum BoosterType;
  switch (chest) {
    case Wood:
      return {{CoinsSingle, true, 25, 50}, {WumpleberrySingle, true, 20, 50}};
    case Silver:
      return {{CoinsSingle, true, 51, 100}, {WumpleberrySingle, true, 51, 80}};
    case Gold:
      return {{CoinsSingle, true, 101, 150}, {WumpleberrySingle, true, 81, 100}};
    case Rainbow:
    case WumpleInBubble:
      return {{CoinsSingle, 100, ""}};
    case Jeweled:
      return {{StarShower, 3, ""}, {UnlimitedHearts, 1, ""}, {WumpleberrySingle, true, 101, 150}};
    default:
      return {{CoinsSingle, 1, ""}};
  }
}

}  // namespace

void RewardSystemService::CreateInstance(DownloadManager* downloadManager) {
  auto made = engine::Load<engine::Template>("RewardSystemService");
  if (!made) return LogIt::Error("RewardSystemService", "There is no template RewardSystemService");
  auto& service = *engine::Instantiate(made).Get<RewardSystemService>();
  // The table is loaded only by the service that became the instance.
  if (service.BecomeInstance()) service.m_rewardDatabase.Load(downloadManager);
}

void RewardSystemService::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_dailyRewardDataBase", m_dailyRewardDataBase);
}

// --- chests ---

std::string RewardSystemService::Cohort() {
  return GameConstants::GetString(GameConstantsKeys::ChestRewardSheetGroup);
}

int RewardSystemService::GetPoolForChestType(ChestType chestType) {
  constexpr std::pair<ChestType, int> kPools[] = {{Wood, 0},    {Silver, 1},  {Gold, 2},
                                                  {Jeweled, 3}, {Rainbow, 4}, {WumpleInBubble, 8}};
  for (const auto& [chest, pool] : kPools)
    if (chest == chestType) return pool;
  // For a chest without a pool. Brunko's chests are dealt with before the pool is asked for.
  return -1;
}

// The pointers lead into the database's index and hold only until it is rebuilt, so use them at
// once and don't store them.
std::vector<const RewardData*> RewardSystemService::RowsOfPool(int pool) const {
  std::vector<const RewardData*> rows;
  for (const RewardData& row : m_rewardDatabase.GetRewards(Cohort()))
    if (row.pool == pool) rows.push_back(&row);
  return rows;
}

std::optional<RewardData> RewardSystemService::GetWeightedRandomRewardFromPool(int highestLevel,
                                                                               int pool) const {
  Raffle<const RewardData*> raffle;
  // A row that requires level 10 takes part from a highestLevel of 9 on.
  for (const RewardData* row : RowsOfPool(pool))
    if (row->GetRequiredLevel() - 1 <= highestLevel) raffle.SetWeight(row, row->weight);
  // With no row left there is no draw, and the caller gets nothing and falls back on the defaults.
  const RewardData* winner =
      raffle.GetWeights().empty() ? nullptr : raffle.PickWinner(engine::Random::Shared());
  return winner ? std::optional(winner->RolledCopy()) : std::nullopt;
}

RewardData RewardSystemService::GetRewardForChestPool(int highestLevel, int chestPool,
                                                      ChestType defaultChestType) const {
  std::optional<RewardData> drawn = GetWeightedRandomRewardFromPool(highestLevel, chestPool);
  return drawn ? std::move(*drawn) : GetDefaultRewardForChestType(defaultChestType);
}

RewardData RewardSystemService::GetRewardForChestType(int highestLevel, ChestType chestType) const {
  if (const BrunkoChest* brunko = FindBrunkoChest(chestType))
    return GetRewardForBrunkoChest(brunko->boosters, brunko->hours);
  return GetRewardForChestPool(highestLevel, GetPoolForChestType(chestType), chestType);
}

RewardData RewardSystemService::GetDefaultRewardForChestType(ChestType chestType) {
  return RewardData{.boosters = DefaultContents(chestType)}.RolledCopy();
}

RewardData RewardSystemService::GetRewardForBrunkoChest(int randomBoosterCount, int unlimitedHeartsHours) {
  engine::OrderedMap<BoosterType, int> amounts;
  // The same booster may come up more than once and is then counted in one entry: 6 draws may give
  // 2 of one kind and 4 of another, but always 6 in all.
  for (int i = 0; i < randomBoosterCount; ++i)
    ++amounts[m_boosterTypePool[engine::Random::Shared().Int(0, std::size(m_boosterTypePool))]];
  amounts[BoosterType::UnlimitedHearts] = unlimitedHeartsHours;
  RewardData reward;
  for (const auto& [booster, amount] : amounts) reward.boosters.emplace_back(booster, amount, "");
  reward.Roll();
  return reward;
}

PossibleRewards RewardSystemService::RangesOf(int pool, ChestType defaultChestType) const {
  // Has to live as long as the list below, which may hold its address.
  const RewardData fallback{.boosters = DefaultContents(defaultChestType)};
  // Rows count whatever level they require, so the ranges may include what a given player can't
  // draw yet.
  std::vector<const RewardData*> rows = RowsOfPool(pool);
  if (rows.empty()) rows.push_back(&fallback);
  return PossibleRewards::Of(rows);
}

PossibleRewards RewardSystemService::GetPossibleRewardsForChestType(ChestType chestType) const {
  if (const BrunkoChest* brunko = FindBrunkoChest(chestType))
    return {.minAnyBooster = brunko->boosters,
            .maxAnyBooster = brunko->boosters,
            .minUnlimitedHearts = brunko->hours,
            .maxUnlimitedHearts = brunko->hours};
  PossibleRewards ranges = RangesOf(GetPoolForChestType(chestType), chestType);
  // Set by the type of chest, whatever the rows say.
  ranges.hasNpc = chestType == WumpleInBubble;
  return ranges;
}

PossibleRewards RewardSystemService::GetPossibleRewardsForChestPool(int pool) const {
  return RangesOf(pool, Wood);
}

// --- ranks ---

ChestType RewardSystemService::GetChestTypeForBrunkoRank(int rank) {
  // Ranks 1 to 100 get Brunko1, 101 to 500 Brunko2 and 501 to 1000 Brunko3. All others get Wood.
  const int tier = TierOf(rank, {100, 500, 1000});
  return tier == 0 ? Wood : kBrunkoChests[tier - 1].chest;
}

int RewardSystemService::GetAreaChallengeConvertedRank(int rank) {
  return TierOf(rank, {20, 50, 100});
}

int RewardSystemService::GetWeeklyRankingConvertedRank(int rank) {
  return TierOf(rank, {14, 29, kPaidWeeklyRanks - 1});
}

RewardData RewardSystemService::GetRewardBasedOnRankForBrunkosChallenge(int rank) const {
  return GetRewardForChestType(kAnyLevel, GetChestTypeForBrunkoRank(rank));
}

RewardData RewardSystemService::GetRewardBasedOnRankForAreaChallenge(
    const AreaChallengeModeData& challengeModeData, int rank) const {
  // The tier is added to the challenge's first pool, so rank 30 draws from rewardPool + 2, and a
  // rank in no tier from rewardPool itself. The level is the highest playable one, not the
  // player's own.
  return GetRewardForChestPool(MaxPlayableLevel::MaxLevelNumber() - 1,
                               challengeModeData.rewardPool + GetAreaChallengeConvertedRank(rank), Wood);
}

RewardData RewardSystemService::GetRewardBasedOnRankForWeeklyRanking(int rank) const {
  // Rank 20 is in tier 2 and so draws from pool 4002.
  return GetRewardForChestPool(MaxPlayableLevel::MaxLevelNumber() - 1,
                               RewardDatabase::WEEKLYRANKING_BASEPOOL + GetWeeklyRankingConvertedRank(rank),
                               Wood);
}

// --- daily gifts ---

ChestType RewardSystemService::GetBoxTypeForDay(int streakDay) {
  // The streak starts at 1 and wraps: with 7 days, streak 8 is day 1 again. A streak of 0 gives
  // day 0, as the remainder of -1 is -1, and is caught below.
  const int days = VuvavedPlayerData::DaysOfGifts(), day = (streakDay - 1) % days + 1;
  if (day < 1) {
    LogIt::Error("DailyGiveCalculator", "GetBoxTypeForDay(" + std::to_string(day) + ") got a bad streak");
    return Wood;
  }
  if (day % 7 == 0) return Gold;
  // The silver chest comes on day 4 of a cycle of 7 days, and on day 25 of any other.
  return day == (days == 7 ? 4 : 25) ? Silver : Wood;
}

std::optional<RewardData> RewardSystemService::GetRewardForDailyCalendar(int day) const {
  if (!m_dailyRewardDataBase) return std::nullopt;
  // Day 28 is day 0 again. Where the calendar has nothing to give, because the entry is missing or
  // all it offers is owned, a Rainbow chest takes its place.
  if (auto gift = m_dailyRewardDataBase->GetReward(day % DailyGiftRewardsDatabase::kDays)) return gift;
  return GetRewardForChestType(VuvavedSaveService::Record()->highestLevelCompletedIndex + 2, Rainbow);
}

bool RewardSystemService::IsDailyRewardChest(int day) const {
  return m_dailyRewardDataBase && m_dailyRewardDataBase->IsChestDay(day % DailyGiftRewardsDatabase::kDays);
}

}  // namespace game
