/*
 * Checks how rewards are chosen and credited: by chest type and pool, by rank, by day, and finally
 * into the player's record. The tests replace the service's tables with a few rows of their own
 * when they need exact odds or ranges, and use the authored tables to look for mistakes in the
 * data. Errors that are expected get collected with TakeErrors, which also proves that bad input
 * was reported.
 */
#include <map>
#include <set>

#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/files/Preferences.h"
#include "events/challenges/ChallengeModeData.h"
#include "foundation/protection/Encryption.h"
#include "playerdata/record/CostumesManager.h"
#include "progression/rewards/DailyGiftRewardsDatabase.h"
#include "progression/rewards/RewardSystemService.h"
#include "support/RewardTest.h"

namespace game {
namespace {

using enum BoosterType;
using testing::ElementsAre;
using testing::HasSubstr;

class RewardServiceTest : public RewardTest {
 protected:
  RewardServiceTest() { Begin(); }
  static RewardSystemService& Rewards() { return *RewardSystemService::Instance(); }
  static RewardData Row(int pool, std::vector<BoosterTouple> entries, int weight = 1) {
    return {"CONTROL", pool, weight, std::move(entries)};
  }
  // Gives the first entry of the kind, or 0 if the reward has none, so a missing kind and an
  // amount of 0 look the same.
  static int AmountOf(const RewardData& reward, BoosterType kind) {
    for (const BoosterTouple& entry : reward.boosters)
      if (entry.booster == kind) return entry.GetRolledQuantity();
    return 0;
  }
};

TEST_F(RewardServiceTest, ARandomAmountReachesBothBoundsAndStaysOnceRolled) {
  std::set<int> seen;
  for (int i = 0; i < 100; ++i) {
    const BoosterTouple entry(CoinsSingle, true, 3, 5);
    seen.insert(entry.GetRolledQuantity());
    // The amount is rolled when the entry is made and travels with a copy, so what a popup shows
    // and what is credited can agree.
    ASSERT_EQ(BoosterTouple(entry).GetRolledQuantity(), entry.GetRolledQuantity());
  }
  EXPECT_THAT(seen, ElementsAre(3, 4, 5));
}

TEST_F(RewardServiceTest, RowsAreDrawnByWeightCohortAndLevelAndElseTheFallbackIsGiven) {
  RewardData otherCohort = Row(0, {{CoinsSingle, 4, ""}}, 100);
  otherCohort.cohort = "B";
  // Only the first two rows may be drawn for pool 0, as the third has no weight and the fourth
  // belongs to cohort B. With weights 3 and 1, 2000 draws should give about 1500 of the first. The
  // tolerance of 130 is more than six standard deviations, so chance won't fail the test.
  Rewards().m_rewardDatabase.SetRewards({Row(0, {{CoinsSingle, 1, ""}}, 3), Row(0, {{CoinsSingle, 2, ""}}),
                                         Row(0, {{CoinsSingle, 3, ""}}, 0), otherCohort,
                                         Row(4, {{ColorClear, 1, ""}}), Row(8, {{CoinsSingle, 5, ""}}, 0)});
  std::map<int, int> drawn;
  for (int i = 0; i < 2000; ++i)
    ++drawn[AmountOf(Rewards().GetRewardForChestType(0, ChestType::Wood), CoinsSingle)];
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_NEAR(drawn[1], 1500, 130);

  // ColorClear isn't given at index 21, so the fallback of 100 coins steps in, while at 22 the row
  // is used. The pool behind WumpleInBubble has just a row without weight and falls back as well,
  // yet only one of the two cases logs an error.
  EXPECT_EQ(AmountOf(Rewards().GetRewardForChestType(21, ChestType::Rainbow), CoinsSingle), 100);
  EXPECT_EQ(AmountOf(Rewards().GetRewardForChestType(22, ChestType::Rainbow), ColorClear), 1);
  EXPECT_EQ(AmountOf(Rewards().GetRewardForChestType(22, ChestType::WumpleInBubble), CoinsSingle), 100);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("No winner found")));

  // The cohort is read at each draw, so the change takes effect at once and only the row with 4
  // coins fits.
  GameConstants::strings["CHEST_REWARD_SHEET_GROUP"] = "B";
  EXPECT_EQ(AmountOf(Rewards().GetRewardForChestType(0, ChestType::Wood), CoinsSingle), 4);
}

TEST_F(RewardServiceTest, EveryChestHoldsWhatItsTooltipPromises) {
  for (int type = int(ChestType::Wood); type <= int(ChestType::Weekly4); ++type) {
    // The tooltip's ranges and the draws come from separate calls, so they could drift apart.
    // Every level from -1 to 59 is tried, because the level decides which rows may be drawn.
    const PossibleRewards promised = Rewards().GetPossibleRewardsForChestType(ChestType(type));
    for (int level = -1; level < 60; ++level) {
      const RewardData reward = Rewards().GetRewardForChestType(level, ChestType(type));
      int boosters = 0;
      // The sum starts with every entry, and check takes off coins, berries and hearts as it goes.
      // What remains is compared with the range for boosters, so all three checks have to come
      // first.
      for (const BoosterTouple& entry : reward.boosters) boosters += entry.GetRolledQuantity();
      const auto check = [&](int amount, int low, int high) {
        boosters -= amount;
        // A kind may be missing altogether, as a pool's rows needn't all hold the same goods. The
        // bounds apply only to rows that have it.
        EXPECT_TRUE(amount == 0 || (amount >= low && amount <= high))
            << amount << " of " << promised.ToString();
      };
      check(AmountOf(reward, CoinsSingle), promised.minCoins, promised.maxCoins);
      check(AmountOf(reward, WumpleberrySingle), promised.minWumpleberries, promised.maxWumpleberries);
      check(AmountOf(reward, UnlimitedHearts), promised.minUnlimitedHearts, promised.maxUnlimitedHearts);
      EXPECT_TRUE(boosters >= promised.minAnyBooster && boosters <= promised.maxAnyBooster) << type;
    }
  }
}

TEST_F(RewardServiceTest, RangesSpanAllRowsOfAPool) {
  // Boosters are added up within a row before rows are compared: 2 and 1 make 3 in the first, the
  // second has 1, so the range is 1 to 3. Coins run from the lowest minimum, 50, to the highest
  // maximum, 120. In pool 7 the row with the villager has no boosters, which lowers that minimum
  // to 0.
  Rewards().m_rewardDatabase.SetRewards(
      {Row(1, {{CoinsSingle, true, 60, 120}, {StarShower, 2, ""}, {SuperFill, 1, ""}}),
       Row(1, {{CoinsSingle, true, 50, 80}, {ColorClear, 1, ""}}), Row(7, {{StarShower, 3, ""}}),
       Row(7, {{NPCUnlock, 1, "PipWumple"}})});
  EXPECT_EQ(Rewards().GetPossibleRewardsForChestType(ChestType::Silver), (PossibleRewards{50, 120, 1, 3}));
  EXPECT_EQ(Rewards().GetPossibleRewardsForChestPool(7),
            (PossibleRewards{.maxAnyBooster = 3, .hasNpc = true}));
  // A pool without rows still gets a promise, a fixed one that starts with 25 to 50 coins.
  EXPECT_EQ(Rewards().GetPossibleRewardsForChestPool(99),
            (PossibleRewards{25, 50, 0, 0, 0, 0, false, 20, 50}));
  EXPECT_EQ(Rewards().GetPossibleRewardsForChestType(ChestType::Brunko2),
            (PossibleRewards{0, 0, 5, 5, 5, 5}));
}

TEST_F(RewardServiceTest, RanksPickTheirPoolsAndChests) {
  // The pairs sit on the edges of the bands: 14 and 15 fall into different pools, and ranks 0 and
  // 45 lie outside and get the base pool.
  for (auto [rank, pool] :
       {std::pair{0, 4000}, {1, 4001}, {14, 4001}, {15, 4002}, {30, 4003}, {44, 4003}, {45, 4000}})
    EXPECT_EQ(Rewards().GetRewardBasedOnRankForWeeklyRanking(rank).pool, pool) << rank;
  AreaChallengeModeData area;
  // The area's own pool is the base, and its bands add 1, 2 or 3 to it. Ranks below or beyond them
  // get the base itself.
  area.rewardPool = 3000;
  for (auto [rank, pool] :
       {std::pair{-1, 3000}, {20, 3001}, {21, 3002}, {51, 3003}, {100, 3003}, {101, 3000}})
    EXPECT_EQ(Rewards().GetRewardBasedOnRankForAreaChallenge(area, rank).pool, pool) << rank;
  for (auto [rank, hours] : {std::pair{0, 0}, {100, 9}, {101, 5}, {500, 5}, {1000, 2}, {1001, 0}})
    EXPECT_EQ(AmountOf(Rewards().GetRewardBasedOnRankForBrunkosChallenge(rank), UnlimitedHearts), hours)
        << rank;
}

TEST_F(RewardServiceTest, DailyBoxesFollowTheWeekOrTheMonth) {
  const auto boxes = [] {
    std::string initials;
    for (int day = 1; day <= 32; ++day)
      initials += engine::EnumName(RewardSystemService::GetBoxTypeForDay(day))[0];
    return initials;
  };
  // Each letter is the first of a box's name. Here a week of seven repeats, with silver on its
  // fourth day and gold on its seventh, so day 32 is silver again. In group B the cycle is 28 days
  // long with silver only on day 25, so day 32 equals day 4 and is wood.
  EXPECT_EQ(boxes(), "WWWSWWGWWWSWWGWWWSWWGWWWSWWGWWWS");
  GameConstants::strings["FTUE_ABTEST_GROUP"] = "B";
  EXPECT_EQ(boxes(), "WWWWWWGWWWWWWGWWWWWWGWWWSWWGWWWW");
  EXPECT_EQ(RewardSystemService::GetBoxTypeForDay(0), ChestType::Wood);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("GetBoxTypeForDay(0) got a bad streak")));
}

TEST_F(RewardServiceTest, TheCalendarGivesWhatThePlayerLacksAndElseAChest) {
  // The test and the service share this object, so the entries filled in next are the ones the
  // service reads.
  auto calendar = Rewards().m_dailyRewardDataBase = std::make_shared<DailyGiftRewardsDatabase>();
  calendar->m_entries = {DailyRewardData{.npcIds = {"PipWumple", "MarlaWumple"}},
                         DailyRewardData{.costumesIds = {"zinnet_sunhat", "brunko_chef"}}, std::nullopt};
  Own("PipWumple", kInventoryLocation);
  Record().ownedCostumes.push_back("zinnet_sunhat");
  // Day 28 wraps round to entry 0. Its first villager is owned, even if only in the inventory, so
  // the second is given.
  EXPECT_EQ(Rewards().GetRewardForDailyCalendar(28)->boosters.at(0).NPCID, "MarlaWumple");
  EXPECT_EQ(Rewards().GetRewardForDailyCalendar(1)->boosters.at(0).costumeId, "brunko_chef");
  Own("MarlaWumple");
  // Four ways to end up with the chest from pool 4: everything in the entry is owned, the entry is
  // empty, the day lies past the list, or it is negative.
  for (int day : {0, 2, 3, -1}) {
    EXPECT_EQ(Rewards().GetRewardForDailyCalendar(day)->pool, 4) << day;
    EXPECT_FALSE(Rewards().IsDailyRewardChest(day));
  }
}

TEST_F(RewardServiceTest, TheAuthoredTablesNameOnlyWhatExists) {
  std::map<int, int> rowsOfPool;
  for (const RewardData& row : Rewards().m_rewardDatabase.GetRewards("CONTROL")) {
    ++rowsOfPool[row.pool];
    std::set<BoosterType> kinds;
    for (const BoosterTouple& entry : row.boosters)
      EXPECT_TRUE(kinds.insert(entry.booster).second) << "the popup shows one amount a kind: " << row.pool;
    // A grant logs an error for a kind it doesn't recognize, so each authored row is sent through
    // it.
    Rewards().UpdateRewardDataInInventory(row, RewardSequenceType::OTHER);
  }
  // These pools must have something to give even at the lowest level, or a new player's chest
  // would hold the fallback.
  for (int pool : {0, 1, 2, 3, 4, 8})
    EXPECT_TRUE(Rewards().GetWeightedRandomRewardFromPool(-1, pool)) << pool;

  ASSERT_EQ(std::ssize(Rewards().m_dailyRewardDataBase->m_entries), DailyGiftRewardsDatabase::kDays);
  for (const auto& day : Rewards().m_dailyRewardDataBase->m_entries) {
    for (const std::string& id : day->npcIds)
      EXPECT_TRUE(WumpleDatabase::Instance()->HasWumpleData(id)) << id;
    for (const std::string& id : day->costumesIds) EXPECT_TRUE(CostumesManager::GetCostumeData(id)) << id;
  }
}

TEST_F(RewardServiceTest, AGrantCreditsEveryKindInAnySceneSkipsWhatItDoesNotKnowAndSavesNothing) {
  const int coins = Record().GetCoins(), berries = Record().GetWumpleBerries();
  int saves = 0;
  const auto token = engine::Preferences::Saving.Add([&] { ++saves; });
  // None and Aimline are reported and skipped without stopping the rest, and SuperFillInLevel
  // passes without an error outside a level. The villager is listed twice but must be unlocked
  // once.
  Rewards().UpdateRewardDataInInventory(Row(0, {{CoinsSingle, 50, ""},
                                                {None, 1, ""},
                                                {Aimline, 1, ""},
                                                {SuperFillInLevel, 1, ""},
                                                {WumpleberrySingle, 7, ""},
                                                {NpcCostume, "brunko_chef"},
                                                {StarShower, 2, ""},
                                                {UnlimitedHearts, 3, ""},
                                                {ExtraHearts, 2, ""},
                                                {NPCUnlock, 1, "PipWumple"},
                                                {NPCUnlock, 1, "PipWumple"}}),
                                        RewardSequenceType::DAILYGIFT);
  // The handler refers to a local variable, so it is removed before the test ends. The count stays
  // 0 because a grant only changes the record and leaves saving to its caller.
  engine::Preferences::Saving.Remove(token);
  EXPECT_EQ(saves, 0);
  EXPECT_THAT(TakeErrors(), ElementsAre("Unexpected BoosterType.None", "Did not recognize reward Aimline"));
  EXPECT_EQ(Record().GetCoins(), coins + 50);
  EXPECT_EQ(Record().GetWumpleBerries(), berries + 7);
  EXPECT_EQ(Record().boosterInventory.GetQuantity(StarShower), 2);
  EXPECT_EQ(Record().extraHearts, 2);
  EXPECT_NEAR((Record().unlimitedHeartsEndTime - Now()).TotalHours(), 3, 0.01);
  EXPECT_TRUE(CostumesManager::IsCostumeOwned("brunko_chef"));
  EXPECT_EQ(std::ranges::count(Record().unlockedNPCs, "PipWumple"), 1);
}

TEST_F(RewardServiceTest, ADamagedTableLeavesTheOneInForce) {
  RewardDatabase& table = Rewards().m_rewardDatabase;
  const std::string file = Device().Path("cache/rewards");
  table.SetRewards({Row(4, {{CoinsSingle, 7, ""}})});
  ASSERT_TRUE(table.SaveToJson(file));
  // Emptying the table first makes sure that the 7 coins at the end come from the file.
  table.SetRewards({});
  ASSERT_TRUE(table.LoadFromJsonFile(file + ".json"));

  // Broken JSON, no list, a negative weight, an unknown booster and a minimum above its maximum
  // are each refused. With the plain text and the missing file below, that makes seven errors, and
  // the row loaded before still answers.
  for (const char* text :
       {"[{", "null", R"([{"weight": -1}])", R"([{"boosters": [{"booster": "Cake"}]}])",
        R"([{"boosters": [{"isQuantityRandom": true, "minQuantity": 2, "maxQuantity": 1}]}])"})
    EXPECT_FALSE(table.LoadFromJsonString(Encryption::Encrypt(text))) << text;
  EXPECT_FALSE(table.LoadFromJsonString("not enciphered"));
  EXPECT_FALSE(table.LoadFromJsonFile(file + ".missing"));
  EXPECT_EQ(TakeErrors().size(), 7u);
  EXPECT_EQ(AmountOf(Rewards().GetRewardForChestType(0, ChestType::Rainbow), CoinsSingle), 7);
}

TEST_F(RewardServiceTest, TheLastLevelStaysBetweenThosePublishedAndThoseIncluded) {
  // The published number counts only between 5000 and 6000: 4000 is raised to the lower bound,
  // 7000 is cut to the upper one and 5500 stays. It is looked up under the device's own version.
  for (auto [constant, last] : {std::pair{4000, 5000}, {5500, 5500}, {7000, 6000}}) {
    GameConstants::VersionedMaxLevelNumber[engine::Device::Instance().version] = constant;
    EXPECT_EQ(MaxPlayableLevel::MaxLevelNumber(), last);
  }
}

}  // namespace
}  // namespace game
