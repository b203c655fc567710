/*
 * Checks which mission comes next, what it rewards and which icon stands for the reward. The tests
 * set progress and possessions in the player's record, some put a small level table in place, and
 * then they ask the static service. Its answers follow the record and the table, so a collected
 * mission or a newly owned villager shows in the next call.
 */
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/render/Sprite.h"
#include "progression/missions/MissionService.h"
#include "support/RewardTest.h"

namespace game {
namespace {

using Missions = MissionService;
using testing::Contains;
using testing::Not;

using MissionServiceTest = RewardTest;

TEST_F(MissionServiceTest, TheNextMissionIsTheFirstThatIsNotCollectedAndCanBePlayed) {
  Begin(10);
  // Index 3 isn't a mission and must be passed over. Index 6000 is one but can't be played, so
  // after 9 and 5999 are collected nothing is left and the icon is null.
  LevelMetaDatabase::InitializeFrom(R"([{"levelIndex": 3}, {"levelIndex": 9, "isMissionLevel": true},
      {"levelIndex": 5999, "isMissionLevel": true}, {"levelIndex": 6000, "isMissionLevel": true}])");
  EXPECT_EQ(Missions::GetNextMissionLevelIndex(), 9);
  EXPECT_FALSE(Missions::HasCollectedLastMissionReward());
  Missions::SetMissionRewardCollected(9);
  EXPECT_TRUE(Missions::HasCollectedLastMissionReward());
  EXPECT_EQ(Missions::GetNextMissionLevelIndex(), 5999);
  Missions::SetMissionRewardCollected(5999);
  EXPECT_FALSE(Missions::HasNextMission());
  EXPECT_FALSE(Missions::Instance()->GetMissionRewardIcon());
}

TEST_F(MissionServiceTest, TheStorysCharactersAreFreedAtTheirLevelsUnlessTheyAreOwned) {
  Begin();
  ASSERT_THAT(Record().GetOwnedNpcs(), Contains("Zinnet"));
  EXPECT_EQ(Missions::GetMissionRewardIconId(), "TrappedZinnet");
  Record().placematPositions.Edit().clear();
  for (auto [index, id, skeleton] : {std::tuple{9, "BrunkoWumple", "Characters/Brunko/Brunko"},
                                     {19, "QuilloWumple", "Characters/Quillo/Quillo"},
                                     {24, "TumboWumple", "Characters/Tumbo/Tumbo"}}) {
    EXPECT_TRUE(Missions::IsMissionLevel(index));
    EXPECT_EQ(Missions::GetNpcRewardForMission(index), id);
    // Collecting the index before the mission moves the service on to it: 8 makes 9 the next and
    // 18 makes 19, so the icon asked for below belongs to this turn's character.
    Missions::SetMissionRewardCollected(index - 1);
    EXPECT_EQ(Missions::Instance()->GetMissionRewardIcon()->Name(), id);
    shooter::BaseGameInitializer::SetLevelConfiguration(shooter::BaseGameInitializer::levelIndexKey, index);
    const auto bubble = engine::Load<engine::Template>("TrappedWumpleBubbleArt");
    EXPECT_EQ(engine::Instantiate(bubble).GetInChildren<engine::SkeletonRenderer>()->Data()->Path(),
              skeleton);
    Own(id, kInventoryLocation);
    EXPECT_THAT(Missions::GetPossibleWumpleRewards(), Contains(Missions::GetNpcRewardForMission(index)));
  }
}

TEST_F(MissionServiceTest, AVillagerIsDrawnOnceForAMissionUntilHeIsWonElsewhere) {
  Begin();
  const std::string drawn = Missions::GetNpcRewardForMission(29);
  for (int run = 0; run < 3; ++run) {
    Kill();
    Begin();
    ASSERT_EQ(Missions::GetNpcRewardForMission(29), drawn);
  }
  LevelMetaDatabase::InitializeFrom(R"([{"isMissionLevel": true, "levelIndex": 29}])");
  // The pool's size is read once and each turn takes the drawn villager out of it, so the loop
  // ends when nobody is left to win. Only then does the mission fall back to a chest.
  for (std::size_t left = Missions::GetPossibleWumpleRewards().size(); left > 0; --left) {
    const std::string id = Missions::GetNpcRewardForMission(29);
    ASSERT_THAT(Missions::GetPossibleWumpleRewards(), Contains(id));
    EXPECT_TRUE(Missions::Instance()->GetMissionRewardIcon());
    Own(id);
  }
  EXPECT_EQ(Missions::GetNpcRewardForMission(29), "");
  EXPECT_EQ(Missions::GetMissionRewardIconId(), "RainbowChest");
}

TEST_F(MissionServiceTest, SeasonalVillagersWaitAndLateMissionsAlternateWithChests) {
  Begin(35);
  EXPECT_THAT(Missions::GetPossibleWumpleRewards(), Not(Contains("WinterZinnet")));
  ++Record().highestLevelCompletedIndex;
  EXPECT_THAT(Missions::GetPossibleWumpleRewards(), Contains("WinterZinnet"));
  Record().NewLocationIdForSale = "winterLocation";
  EXPECT_THAT(Missions::GetPossibleWumpleRewards(), Not(Contains("WinterZinnet")));

  LevelMetaDatabase::InitializeFrom(R"([{"levelIndex": 329, "isMissionLevel": true},
      {"levelIndex": 330, "isMissionLevel": true}, {"levelIndex": 331, "isMissionLevel": true}])");
  // Whichever of them this device has seen.
  for (auto [index, isChest] :
       {std::pair{330, false}, {327, false}, {328, false}, {331, true}, {329, true}}) {
    // The mission asked for is one above the last completed index: 328, 329 and 331 give a
    // villager, 330 and 332 a chest. The indices jump about, so the result can't hang on which
    // mission was asked for before.
    Record().highestLevelCompletedIndex = index;
    EXPECT_EQ(Missions::GetNpcRewardForMission(index + 1).empty(), isChest) << index;
  }
}

}  // namespace
}  // namespace game
