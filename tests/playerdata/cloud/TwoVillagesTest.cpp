#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "DevicesApartTest.h"
#include "content/placeables/WumpleDatabase.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/DailyStarts.h"
#include "progression/missions/MissionService.h"
#include "story/links/Deeplinks.h"
#include "support/EventMaps.h"

namespace game {
namespace {

class TwoVillagesTest : public DevicesApartTest {
 protected:
  TwoVillagesTest() { hasNetworkApart = true; }

  // With nothing due.
  void BeginAtRest(int levelsWon) {
    BeginOnPhone();
    MakeVeteran(levelsWon);
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
  }
  static void OwnAllVillagers() {
    const WumpleDatabase& database = *WumpleDatabase::Instance();
    for (const WumpleData& villager : database.GetAllVuvaved())
      Record().AddNpcToInventory(villager.id, database, false, kInventoryLocation, {});
  }
  // Villagers and decorations, each copy.
  static Names Owned() {
    Names ids;
    for (const NpcPlacematData& placed : Record().placematPositions.All()) ids.push_back(placed.npcId);
    std::ranges::sort(ids);
    return ids;
  }
  // Each device is given something by `take`, the same as the other, and the player has that once.
  void ExpectOnceWhatBothAreGiven(const std::function<void()>& take, const std::string& firstBack) {
    const std::size_t before = Owned().size();
    std::vector<Names> owned;
    const Gains gains = PlayApart(
        [&] {
          take();
          owned.push_back(Owned());
        },
        firstBack);
    EXPECT_GT(owned.front().size(), before);
    EXPECT_EQ(owned.front(), owned.back());
    EXPECT_EQ(Owned(), owned.front());
    EXPECT_EQ(gains.phone, gains.tablet);
    EXPECT_EQ(gains.both, gains.phone);
  }
  // Of two rolls, each for one of many decorations.
  static void WinBoxGame() {
    ChooseOneEventData event;
    event.stages = {{.rolls = {{}, {}}, .rewardConfiguration = {1, 1, 1, 1}}};
    event.tryCostList = event.continueCostList = {{RetryType::None, 0}};
    for (const char* id : {"BalloonDecor", "GoldenCupDecor", "StoneWellDecor", "GardenBenchDecor",
                           "FlowerBedDecor", "BeehiveDecor", "WindmillDecor", "TrampolineDecor"})
      event.commonRewardTable.rewards.push_back({BoosterType::NPCUnlock, 1, id});
    event.uncommonRewardTable = event.rareRewardTable = event.commonRewardTable;
    ChooseOneEventController& game = *ChooseOneEventManager::EventController();
    game.Init(std::make_shared<ChooseOneEventData>(event));
    DailyStarts(Record()).CountStart();
    game.StartEvent();
    RewardData won;
    for (bool isOver = false; !isOver; game.NextRoll()) {
      won.boosters.emplace_back(BoosterType::NPCUnlock, 1, game.rollReward.npcId);
      isOver = !game.ThereAreMoreRolls();
    }
    ChooseOneEventManager::StartRewardCollection(won);
  }

  static void SetMissions(const std::vector<int>& levels) {
    std::string missions;
    for (const int level : levels)
      missions += (missions.empty() ? "" : ",") + std::string(R"({"isMissionLevel": true, "levelIndex": )") +
                  std::to_string(level) + "}";
    LevelMetaDatabase::InitializeFrom("[" + missions + "]");
  }
};

TEST_F(TwoVillagesTest, ADecorationThatBothAreGivenOfflineStandsOnce) {
  struct Way {
    const char* name;
    std::function<void()> owe, take;
  };
  const std::string link = R"(grantRewards-{"coins": 5, "npcUnlock": ["BalloonDecor", "GoldenCupDecor"]})";
  const Way ways[] = {
      // With every villager freed a mission's chest holds one.
      {"chest",
       [] {
         OwnAllVillagers();
         --Record().levelIndexOfLastCollectedMissionReward;
       },
       [this] {
         SetMissions({29});
         Visit();
       }},
      {"link", [] {},
       [&] {
         Visit();
         Deeplinks::Process(link);
         PlayThrough();
         Play().Wait(2);
       }},
      {"map", [] {},
       [this] {
         Visit();
         JoinEventMap(Play(), {.ID = "fair", .rewardPool = {"BalloonDecor"}, .levelsFileList = {"Map_1"}}, 1);
         Graph().Restart();
         PlayThrough();
       }},
      {"boxes", [] {},
       [this] {
         Visit();
         WinBoxGame();
         PlayThrough();
       }}};
  for (const Way& way : ways) {
    for (const char* firstBack : {"phone", "tablet"}) {
      player = way.name + std::string(firstBack);
      SCOPED_TRACE(player);
      BeginAtRest(30);
      way.owe();
      Sync();
      Sync();
      ExpectOnceWhatBothAreGiven(way.take, firstBack);
    }
  }
}

// Past level 329 every other one gives a chest. The tablet has seen none of those before.
TEST_F(TwoVillagesTest, AMissionThatBothEndOfflineFreesOneVillager) {
  for (const auto [mission, before] : {std::pair{29, 24}, {334, 329}, {339, 334}, {344, 339}}) {
    player = "wenla" + std::to_string(mission);
    SCOPED_TRACE(player);
    BeginAtRest(mission + 1);
    SetMissions({329, 334, 339, 344});
    MissionService::GetNpcRewardForMission(before);
    Record().levelIndexOfLastCollectedMissionReward = before;
    Sync();
    Sync();
    ExpectOnceWhatBothAreGiven(
        [&] {
          SetMissions({mission, 329, 334, 339, 344});
          Visit();
        },
        "phone");
  }
}

}  // namespace
}  // namespace game
