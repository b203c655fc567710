/*
 * Feeds small texts to three sources of level data and checks their answers: shot counts from a
 * table, mission flags from JSON, and the next endless level by difficulty. Damaged input must
 * lead to a fallback, not to a failure.
 */
#include <gtest/gtest.h>

#include <set>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/sources/ABTesting.h"
#include "engine/base/PerRun.h"
#include "level/play/InfinityModeLevelDatabase.h"

namespace game {
namespace {

using Endless = InfinityModeLevelDatabase;

struct LevelSourcesTest : testing::Test {
  ~LevelSourcesTest() override { engine::ForgetRun(); }
};

TEST_F(LevelSourcesTest, ShotsComeFromTheRowsThatCanBeRead) {
  ABTesting table;
  // Counts come from the CONTROL column. Row x has no level number, 13 no count, and the count of
  // 15 is no number; 14 merely lacks column B and stays valid. The second table changes 14 from 9
  // to 8 and leaves 12 alone.
  table.ReadTable("level,CONTROL,B\n12,30,25\nx,30\n13,,25\n14,9\n15,many");
  table.ReadTable("level,CONTROL\n14,8");
  EXPECT_EQ(table.GetBubbles(12), 30);
  EXPECT_EQ(table.GetBubbles(14), 8);
  for (int keepsItsOwn : {13, 15, 16}) EXPECT_FALSE(table.GetBubbles(keepsItsOwn)) << keepsItsOwn;
}

TEST_F(LevelSourcesTest, TheFirstRecordOfALevelSaysWhetherItIsAMission) {
  LevelMetaDatabase::InitializeFrom(
      R"([{"levelIndex":5,"isMissionLevel":true},{"levelIndex":2},{"levelIndex":5}])");
  EXPECT_TRUE(LevelMetaDatabase::IsMissionLevel(5));
  EXPECT_FALSE(LevelMetaDatabase::IsMissionLevel(2));
  // A text that can't be parsed still replaces the former records, so 5 is no mission any more.
  LevelMetaDatabase::InitializeFrom("[{");
  EXPECT_FALSE(LevelMetaDatabase::IsMissionLevel(5));
  EXPECT_TRUE(LevelMetaDatabase::IsMissionLevel(0));
}

TEST_F(LevelSourcesTest, EndlessLevelsFollowTheCycleWithoutRepeatingAndResume) {
  Endless::LevelsPlayed played;
  std::set<std::string> seen;
  int completed = 20;
  for (const char* difficulty : {"Easy", "Easy", "Medium", "Medium", "Hard"}) {
    ASSERT_TRUE(Endless::GetInfinityLevel(completed++, played, ""));
    EXPECT_TRUE(Endless::loadedInfinityLevelInfo->starts_with(difficulty));
    EXPECT_TRUE(seen.insert(*Endless::loadedInfinityLevelInfo).second);
    // With the run's state gone, it is up to played to keep a level from coming up twice.
    engine::ForgetRun();
  }
  const auto before = played;
  EXPECT_TRUE(Endless::GetInfinityLevel(0, played, "Hard,2"));
  EXPECT_EQ(*Endless::loadedInfinityLevelInfo, "Hard,2");
  EXPECT_EQ(played, before);
  for (const char* damaged : {"Hard", "Hard,x", "Odd,1", "Hard,9999"}) {
    EXPECT_TRUE(Endless::GetInfinityLevel(0, played, damaged)) << damaged;
    EXPECT_TRUE(Endless::loadedInfinityLevelInfo->starts_with("Easy")) << damaged;
  }
}

}  // namespace
}  // namespace game
