/*
 * Checks what a level holds before anything is loaded, and how it answers questions about itself.
 * Lookups by level accept null and then answer false or an empty id. The last test fixes the order
 * in which counterattacks are sorted.
 */
#include <gmock/gmock.h>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "support/CapturedLog.h"

namespace game {
namespace {

TEST(FlatLevelDataTest, ANewLevelIsReadyToBeEdited) {
  FlatLevelData level;
  EXPECT_EQ(level.colorRandomizers.size(), 15u);
  EXPECT_EQ(level.colorRandomizers[14]->randomType, shooter::RandomType::r15);
  EXPECT_EQ(level.colorWeights.size(), 6u);
  EXPECT_EQ(level.startingBubbles.size(), 50u);

  std::vector<int> heard;
  level.bubbleCount.ChangedEvent.Add([&](int count) { heard.push_back(count); });
  // Setting the value it already has raises no event, so the second 30 isn't heard.
  for (int count : {30, 30, 25}) level.bubbleCount = count;
  EXPECT_THAT(heard, testing::ElementsAre(30, 25));
}

TEST(FlatLevelDataTest, KnowsBossesAndSupers) {
  CapturedLog log;
  FlatLevelData level;
  EXPECT_FALSE(FlatLevelData::GetIsBossLevel(nullptr));
  EXPECT_FALSE(FlatLevelData::GetIsBossLevel(&level));
  level.gameMode = "BossQuibb";
  EXPECT_TRUE(FlatLevelData::GetIsBossLevel(&level));

  level.vuvavedData.superType = "V Split";
  EXPECT_EQ(FlatLevelData::GetSuperWumpleId(&level), "QuilloWumple");
  EXPECT_EQ(FlatLevelData::GetSuperWumpleId(nullptr), "");
  // An unknown super type is logged as an error, while the null level above gives the same answer
  // silently.
  EXPECT_EQ(FlatLevelData::GetSuperWumpleIdBySuperType("None"), "");
  EXPECT_THAT(log.lines, testing::ElementsAre(
                             "error: VuvavedLevelData: Unable to find superWumpleId for superType None"));
}

TEST(CounterAttackSettingTest, SortsByHealthThenEnabledFirst) {
  CounterAttackSetting low{.enabled = false, .healthPercent = 20};
  CounterAttackSetting off{.enabled = false, .healthPercent = 50};
  CounterAttackSetting on{.enabled = true, .healthPercent = 50};
  CounterAttackSetting more{.enabled = true, .healthPercent = 50, .numberOfAttacks = 2};
  EXPECT_LT(low, on);
  EXPECT_LT(on, more);
  // Health is compared first, then enabled before disabled, then the number of attacks. So two
  // attacks still come before a disabled entry.
  EXPECT_LT(more, off);
}

}  // namespace
}  // namespace game
