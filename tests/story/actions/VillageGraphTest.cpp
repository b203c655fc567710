/*
 * Drives the graph that welcomes the player in the village: rewards for missions, daily gifts,
 * event prizes, new places, lessons and offers, and the order in which they come. A test prepares
 * the record, lets Visit or EnterWithoutSales bring the player in, and compares the names of the
 * popups that PlayThrough has answered. Many tests then visit again after a restart and expect
 * nothing, which shows that a thing was both granted and saved. Others kill the game at chosen
 * moments and check that a reward is neither lost nor doubled.
 */
#include <algorithm>
#include <set>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Canvas.h"
#include "engine/files/Preferences.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "foundation/texts/Localization.h"
#include "online/platform/PlatformSheet.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/record/EventEnds.h"
#include "progression/missions/MissionService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "services/ads/Advertising.h"
#include "services/analytics/UserLevelStats.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "store/offers/FlashSale.h"
#include "store/purchases/PurchaseService.h"
#include "story/cinematics/CinematicPopup.h"
#include "story/links/Deeplinks.h"
#include "story/links/SceneLinks.h"
#include "support/EventMaps.h"
#include "support/LosePopups.h"
#include "support/VillageFlowTest.h"
#include "ui/menus/RateThisAppManager.h"
#include "village/panes/LocationPopups.h"
#include "village/placemat/PlacematView.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

using engine::TimeSpan;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The helpers either run a few actions in a small graph of their own or bring about the situations
// that the welcome reacts to. Those that change the record expect a game that has been started.
class VillageGraphTest : public VillageFlowTest {
 protected:
  // In place of the village's own graph, until it is over.
  std::string Run(const std::string& actions) {
    engine::FieldReader reader(engine::FieldReader::Source::Authored);
    auto data = std::make_shared<engine::GraphData>();
    // The actions run in turn in "Begin". The events "yes" and "no" lead to the states of those
    // names, and without either the graph goes on to "End".
    data->Read(
        engine::Json::Parse(
            R"({"inTurn": true, "states": {"Begin": {"actions": [)" + actions +
            R"(], "on": {"yes": "Yes", "no": "No"}, "then": "End"}, "Yes": {}, "No": {}, "End": {}}})"),
        reader);
    EXPECT_THAT(reader.Problems(), IsEmpty());
    // Added beside the village's graph, on the same object, so the actions find the surroundings
    // that they have in the village.
    auto& graph = Graph().Object().Add<engine::StateGraph>();
    graph.SetGraph(data);
    Play().Frames(2);
    // Read after two frames. An action that is still waiting for a popup gives "Begin", so the
    // answer suits actions that decide at once.
    return graph.CurrentState();
  }
  // The settings are pasted in after the events, so they have to start with a comma.
  std::string Ask(const std::string& action, const std::string& settings = "") {
    return Run(R"({"do": ")" + action + R"(", "yesEvent": "yes", "noEvent": "no")" + settings + "}");
  }
  // The last level was one, and its reward is due.
  static void LeaveMissionUnpaid() {
    // Replaces the level list by a single mission level, at the highest index completed so far. A
    // test that raises that index has to do so first, or the mission would belong to the level
    // before.
    LevelMetaDatabase::InitializeFrom(R"([{"isMissionLevel": true, "levelIndex": )" +
                                      std::to_string(Record().highestLevelCompletedIndex) + "}]");
    --Record().levelIndexOfLastCollectedMissionReward;
  }
  // Gives the player what the first place demands and switches off the goal's element in the HUD,
  // so the next welcome finds the place complete.
  static void FinishPlace() {
    for (const std::string& id :
         LocationManager::Instance()->GetLocationDecorationSet(kDefaultLocation)->mandatoryDecorations)
      Record().AddNpcToInventory(id, *WumpleDatabase::Instance(), false, kDefaultLocation, {20, 20});
    engine::FindFirst<LocationGoalHud>()->SetElement(false);
  }
  static void SupplyFlashSale() {
    const engine::DateTime now = engine::DateTime::UtcNow();
    // The sale has run for an hour and ends in another, so it is active now. It may be seen once
    // and bought once.
    IAMSaleManager::Instance()->ActiveFlashSaleIAM =
        std::make_shared<FlashSaleIAMData>(FlashSaleIAMData{.activeStartDate = now - TimeSpan::FromHours(1),
                                                            .activeEndDate = now + TimeSpan::FromHours(1),
                                                            .sku = "starterpack",
                                                            .coins = 2000,
                                                            .discountKey = "Discount",
                                                            .maxViewCount = 1,
                                                            .maxPuchaseCount = 1});
  }
  // Decorations share the same list of placements, so entries without villager data are left out.
  static int Villagers() {
    return static_cast<int>(std::ranges::count_if(Record().placematPositions.All(), [](const auto& placed) {
      return WumpleDatabase::Instance()->HasWumpleData(placed.npcId);
    }));
  }
  void TapUntilPrizeFlies() {
    // A canvas below the villagers' parent is taken as the sign that the prize is on its way.
    const auto isFlying = [] {
      return !engine::FindFirst<PlacematViewModel>()->NpcParent().GetAllInChildren<engine::Canvas>().empty();
    };
    // Gives up after 200 x 0.1 = 20 seconds, and the assertion below then says so.
    for (int tap = 0; tap < 200 && !isFlying(); ++tap) {
      Play().TapAt({270, 480});
      Play().Wait(0.1);
    }
    ASSERT_TRUE(isFlying());
  }
  void TapMissionsButton() {
    Play().WaitUntil("the reward's button", [&] { return Play().IsShown("MissionHud/Complete"); });
    Play().Wait(0.6);
    Picture("Mission button");
    Play().Tap("MissionHud/Complete");
  }
  // Two seasonal goals, of which the player has reached the first.
  static void ReachGoal() {
    GameConstants::strings["SEASONAL_DATA_GROUP"] = "A";
    SeasonalEventData roses = {.ID = "roses",
                               .startDateTime = "03/01/2027 00:00:00",
                               .endDateTime = "03/02/2027 12:00:00",
                               .amount = 100};
    // Parsed before the copy is made, so tulips has its dates as well.
    roses.ParseDates();
    SeasonalEventData tulips = roses;
    tulips.ID = "tulips";
    SeasonalEventManager::Instance()->m_seasonalEventDatabase.UpdateData({{{"A", {roses, tulips}}}});
    // The amount of 100 equals what roses asks for, so its reward is due, and tulips is left as
    // the next goal.
    SeasonalEventManager::SetNewSeasonalEventData({"roses", "A", 100, true}, false);
  }
};

// The welcome gift is known by its transactions, which are cleared here. The second round, after a
// restart, must still find 1000 of each and not 2000.
TEST_F(VillageGraphTest, ANewPlayerGetsCoinsBerriesAndCostumesOnce) {
  StartAsVeteran(1, [] { Record().coinTransactions = Record().wumpleBerryTransactions = {}; });
  for (bool isFirst : {true, false}) {
    EXPECT_THAT(isFirst ? Visit() : VisitAfterRestart(), IsEmpty());
    EXPECT_EQ(Record().GetCoins(), 1000);
    EXPECT_EQ(Record().GetWumpleBerries(), 1000);
    EXPECT_EQ(Record().ownedCostumes.size(), 8u);
    EXPECT_EQ(CostumesManager::GetSelectedCostume("QuilloWumple"), "quillo_default");
  }
  UseDevice("of an older version");
  StartInVillage(3, [] {
    Record().coinTransactions = {};
    // An entry with the older id counts as the gift received, so the purse stays at 7 coins.
    Record().AddCoins(7, VuvavedPlayerData::OldNewCoinsGuid);
  });
  EXPECT_EQ(Record().GetCoins(), 7);
}

TEST_F(VillageGraphTest, AMissionsVillagerFliesIntoTheVillage) {
  StartAsVeteran(10, LeaveMissionUnpaid);
  Names rescued;
  // PartyEvent tells who is celebrated on arrival. Exactly one name is expected.
  PlacematView::PartyEvent.Add([&](const std::string& id) { rescued.push_back(id); });
  EnterWithoutSales();
  TapMissionsButton();
  Play().Wait(0.5);
  EXPECT_FALSE(Play().IsShown("MissionHud/Complete"));
  EXPECT_THAT(PlayThrough(), ElementsAre("WumpleInBubbleRewardSequencePopup"));
  EXPECT_THAT(rescued, ElementsAre("BrunkoWumple"));
  EXPECT_TRUE(engine::FindFirst<PlacematViewModel>()->GetUniqueNpc("BrunkoWumple"));
  EXPECT_THAT(Record().unlockedNPCs, Contains("BrunkoWumple"));
  Picture("Rescued");
}

// For five seconds the reward waits for the player. Meanwhile the buttons can't be reached, but a
// tap on an ordinary spot opens it.
TEST_F(VillageGraphTest, NothingOpensBeforeAMissionsRewardAndATapAnywhereLeadsToIt) {
  StartAsVeteran(10, LeaveMissionUnpaid);
  EnterWithoutSales();
  Play().WaitUntil("the reward's button", [&] { return Play().IsShown("MissionHud/Complete"); });
  Play().Wait(5);
  for (const char* button :
       {"CharactersTab", "MissionTab", "SettingsButton", "EventWallButton", "PlayButton"})
    EXPECT_THROW(Play().Tap(button), engine::DriverError) << button;
  EXPECT_FALSE(Play().IsShown("MissionHud/Goal")) << "it is won";
  Play().TapAt({270, 500});
  Play().Wait(1);
  EXPECT_TRUE(Play().IsShown("WumpleInBubbleRewardSequencePopup(Clone)"));
  EXPECT_THAT(PlayThrough(), ElementsAre("WumpleInBubbleRewardSequencePopup"));
  EXPECT_EQ(LocationOf("BrunkoWumple"), kDefaultLocation);
}

// Taps a button after 0.3 seconds, while the berries of the last level are still to be counted.
// Neither playing on nor travelling may make the game lose the reward.
TEST_F(VillageGraphTest, NoTapIsTooEarlyForAMissionsReward) {
  for (const char* button : {"PlayButton", "NextLocation"}) {
    SCOPED_TRACE(button);
    UseDevice(button);
    StartAsVeteran(10, [] {
      LeaveMissionUnpaid();
      Record().wumpleberryReward = 10;
      Record().UnlockedCollectionLocations.push_back("gymLocation");
    });
    EnterWithoutSales();
    Play().Wait(0.3);
    Play().Tap(button);
    Play().Wait(0.5);
    ASSERT_EQ(engine::World::Instance().ActiveSceneName(), "Collection") << "The next level would forget it";
    // PlayThrough may return before the reward has come up, so it is repeated until the service
    // says that nothing is due.
    Play().WaitUntil("the reward", [&] {
      PlayThrough();
      return !MissionService::IsRewardDue();
    });
    PlayThrough();
    // Only now may the player go on, and the way into the next level has to be free again.
    EnterLevel();
  }
}

// The player leaves for another place while the berries are still flying. The daily gift and the
// seasonal reward are owed all the same and come after the journey.
TEST_F(VillageGraphTest, WhoTravelsBeforeTheWelcomeGetsWhatHeIsOwedAfterIt) {
  StartAsVeteran(40, [&] {
    Record().timeOfInstall = Now() - TimeSpan::FromDays(9);
    Record().dailyGiftLastTimeAwarded = {};
    Record().wumpleberryReward = 10;  // They fly first.
    Record().UnlockedCollectionLocations.push_back("gymLocation");
  });
  ReachGoal();
  EnterWithoutSales();
  Play().Wait(0.3);
  Play().Tap("NextLocation");
  EXPECT_THAT(PlayThrough(),
              testing::IsSupersetOf({"DailyGiftCalendar7Popup", "SeasonalEventCompletedPopup"}));
  EXPECT_EQ(Record().CurrentCollectionLocationId, "gymLocation");
  Play().Tap("NextLocation");
  EXPECT_THAT(PlayThrough(), IsEmpty()) << "once, and the journey brings nothing else";
}

// Zinnet already belongs to the record, so she could stand in the village while her bubble is
// still being opened. She must stay hidden until the sequence is over, and the number of villagers
// stays the same.
TEST_F(VillageGraphTest, TheFirstLevelFreesZinnetAndNobodySeesHerTwice) {
  StartAsVeteran(1, LeaveMissionUnpaid);
  const int before = Villagers();
  EnterWithoutSales();
  const std::string popup = "WumpleInBubbleRewardSequencePopup(Clone)";
  const auto standsInTheVillage = [] {
    return engine::FindFirst<PlacematViewModel>()->GetUniqueNpc("Zinnet") != nullptr;
  };
  TapMissionsButton();
  Play().WaitUntil("the bubble", [&] {
    EXPECT_FALSE(standsInTheVillage()) << "before she is free";
    return Play().IsShown(popup);
  });
  std::string freed;
  for (int tap = 0; tap < 200 && Play().IsShown(popup); ++tap) {
    // The name is in view for a part of the sequence, so it is noted whenever it is seen.
    if (Play().IsShown("Freed/Name")) freed = Play().TextOf("Freed/Name");
    EXPECT_FALSE(standsInTheVillage());
    Play().TapAt({270, 480});
    Play().Wait(0.1);
  }
  EXPECT_EQ(freed, "Zinnet");
  PlayThrough();
  EXPECT_TRUE(standsInTheVillage());
  EXPECT_EQ(Villagers(), before);
}

// A link takes the player away after the prize has started to fly and before it lands. The
// villager must be in the record by then and must not be offered again.
TEST_F(VillageGraphTest, AMissionIsPaidOnceWhenALinkLeadsAwayDuringTheFlight) {
  StartAsVeteran(10, LeaveMissionUnpaid);
  // The link leads to an event map, so one has to be running.
  JoinEventMap(Play(), {.ID = "running", .levelsFileList = {4, "EventMap_1"}});
  const int before = Villagers();
  EnterWithoutSales();
  TapMissionsButton();
  Play().WaitUntil("the bubble", [&] { return Play().IsShown("WumpleInBubbleRewardSequencePopup(Clone)"); });
  TapUntilPrizeFlies();
  // This reference turns empty when the object is gone, which shows that the village has really
  // closed.
  const engine::Ref village = &Graph();
  DeepLinks::Instance()->onDeepLinkActivated("valley://open?minimap");
  Play().WaitUntil("the village has closed", [&] { return !village; });
  EXPECT_THAT(VisitAfterRestart(), testing::Not(Contains("WumpleInBubbleRewardSequencePopup")));
  EXPECT_EQ(Villagers(), before + 1);
  EXPECT_THAT(Record().unlockedNPCs, Contains("BrunkoWumple"));
  EXPECT_EQ(LocationOf("BrunkoWumple"), kDefaultLocation);
}

// Round n kills the game at the nth save of the visit, on a fresh device. The loop ends with the
// first n for which the visit had fewer saves.
TEST_F(VillageGraphTest, KilledAtAnySaveAMissionFreesOneVillager) {
  int n = 0;
  for (bool wasKilled = true; wasKilled;) {
    SCOPED_TRACE(++n);
    UseDevice("phone" + std::to_string(n));
    StartAsVeteran(10, [] {
      LeaveMissionUnpaid();
      Record().completedFtues.push_back("setFTUE");
    });
    const int before = Villagers();
    // Asked beforehand, because the rescue changes who would be due next.
    const std::string due = MissionService::GetNpcRewardForMission(9);
    // Saved before the counted stretch begins, so that n = 1 means the first save of the visit
    // itself.
    engine::Preferences::Save();
    wasKilled = KillAtSave(n, [&] { Visit(); });
    VisitAfterRestart();
    EXPECT_EQ(Villagers(), before + 1);
    EXPECT_EQ(LocationOf(due), kDefaultLocation);
  }
  // The last round is the one without a kill, so n > 3 means that at least three saves were hit.
  EXPECT_GT(n, 3);
}

TEST_F(VillageGraphTest, WithNobodyLeftToFreeAMissionGivesAChestWithADecoration) {
  StartAsVeteran(30, [] {
    LeaveMissionUnpaid();
    // With each villager already owned there is nobody to rescue, and the mission must turn to
    // something else.
    for (const WumpleData& wumple : WumpleDatabase::Instance()->GetAllVuvaved())
      Record().AddNpcToInventory(wumple.id, *WumpleDatabase::Instance(), false, kInventoryLocation, {});
  });
  EXPECT_THAT(Visit(), ElementsAre("RewardSequencePopup"));
  EXPECT_EQ(Record().GetNPCInLocation(kInventoryLocation, NpcType::DECORATION, true).size(), 1u);
  EXPECT_THAT(Record().unlockedNPCs, testing::Not(Contains("")));
  EXPECT_THAT(VisitAfterRestart(), IsEmpty());
}

// The same announcement has to come in four situations, among them a record whose place was
// already unlocked by a sync and one that is nine levels further on.
TEST_F(VillageGraphTest, ANewLocationIsAnnouncedEnteredAndToldOf) {
  for (const std::string way : {"at once", "after a sync", "after a restart", "some levels later"}) {
    SCOPED_TRACE(way);
    UseDevice(way);
    StartAsVeteran(48, [&] {
      // The index is raised first and then copied, so the mission counts as paid and no rescue
      // comes before the announcement.
      Record().levelIndexOfLastCollectedMissionReward = ++Record().highestLevelCompletedIndex;
      if (way == "after a sync") Record().UnlockedCollectionLocations.push_back("winterLocation");
      if (way == "some levels later") Record().highestLevelCompletedIndex += 9;
    });
    if (way == "after a restart") {
      Restart();
      ReachPlay();
    }
    GameConstants::ints["LOCATION_SALE_TIME"] = 24;
    EXPECT_THAT(Visit(), ElementsAre("NewLocationPopup", "CinematicBottomPopup"));
    EXPECT_EQ(Play().TextOf("LocationName"), "Frosty Hollow");
    EXPECT_EQ(LocationOf("IsolWumple"), "winterLocation");
    EXPECT_EQ(LocationOf("Zinnet"), "winterLocation");
    // Looks at the saved record, not at the one in memory, since the announcement must not come
    // back after a restart.
    EXPECT_EQ(SavedRecord()["nLIdFS"].AsText(), "winterLocation");
    EXPECT_THAT(VisitAfterRestart(), IsEmpty());
  }
}

// The announcement was answered and its story was not. After the kill just the story returns, and
// after it has been heard, nothing does.
TEST_F(VillageGraphTest, AStoryThatWasBrokenOffIsToldAgain) {
  StartAsVeteran(
      48, [] { Record().levelIndexOfLastCollectedMissionReward = ++Record().highestLevelCompletedIndex; });
  EnterWithoutSales();
  Play().WaitUntil("the new location", [&] { return Play().IsShown("NewLocationPopup(Clone)"); });
  Play().Wait(1);
  Play().Back();
  Play().WaitUntil("its story", [&] { return Play().IsShown("CinematicBottomPopup(Clone)"); });
  Kill();
  StartToPlay();
  EXPECT_THAT(Visit(), ElementsAre("CinematicBottomPopup"));
  EXPECT_THAT(VisitAfterRestart(), IsEmpty());
}

TEST_F(VillageGraphTest, GiftsFollowTheLocalDays) {
  struct Day {
    int hoursLater;
    // The streak expected in the saved record after the visit, or nothing when no gift is due.
    std::optional<int> gift;
  };
  // The clock that is put back was a day ahead, and doesn't make the player wait for a second day.
  const Day days[] = {{0, {}}, {25, 0}, {1, {}}, {23, 1}, {-24, {}}, {24, 2},
                      {24, 3}, {24, 4}, {24, 5}, {24, 6}, {24, 7},   {48, 0}};
  // Two time zones on either side of UTC, so a day counted by UTC would turn over at the wrong
  // hour in one of them.
  for (auto [group, zone, calendar] : {std::tuple{"CONTROL", "Pacific/Auckland", "DailyGiftCalendar7Popup"},
                                       {"B", "America/Los_Angeles", "DailyGiftCalendarPopup"}}) {
    UseDevice(group).SetZone(zone);
    StartInVillage(7, [] { Record().dailyGiftLastTimeAwarded = {}; });
    for (const Day& day : days) {
      SCOPED_TRACE(std::string(group) + ", day " + std::to_string(&day - days));
      // The game is closed before the clock moves, so it starts with the new date. The hours are
      // counted from the last visit: 25, then 1, then 23 reach hour 49, which is the second gift.
      Quit();
      SetDate((Now() + TimeSpan::FromHours(day.hoursLater)).Format(engine::kIsoPattern));
      StartToPlay();
      GameConstants::strings["FTUE_ABTEST_GROUP"] = group;
      const int before = Wealth();
      EXPECT_EQ(Visit(), day.gift ? Names({calendar, "RewardSequencePopup"}) : Names());
      // Wealth is compared on days without a gift and at a streak of 0. Later gifts are checked by
      // their popups and the streak alone.
      if (day.gift.value_or(0) == 0) EXPECT_EQ(Wealth() > before, day.gift.has_value());
      if (day.gift) EXPECT_EQ(SavedRecord()["dGS"].AsInt(), *day.gift);
    }
  }
}

// Like the test for missions, but here the state after the kill may be either of two: the gift is
// still due and the player no richer, or it has been paid and is no longer due.
TEST_F(VillageGraphTest, KilledAtAnySaveAGiftIsPaidOrStillDue) {
  int n = 0;
  for (bool wasKilled = true; wasKilled;) {
    SCOPED_TRACE(++n);
    UseDevice("phone" + std::to_string(n));
    StartInVillage();
    Record().timeOfInstall = Now() - TimeSpan::FromDays(3);
    Record().dailyGiftLastTimeAwarded = {};
    // Makes the preparations part of the save, so that they outlast a kill in the first round.
    VuvavedSaveService::Instance()->Save(false);
    const int before = Wealth();
    wasKilled = KillAtSave(n, [&] {
      Run(R"({"do": "DailyGiftAction"})");
      PlayThrough();
    });
    // The last round wasn't interrupted, so the game is killed afterwards. What is read next is
    // therefore what was saved and not what was in memory.
    if (!wasKilled) Kill();
    Start("");
    // Fails when both are true, which would pay twice, and when both are false, which would lose
    // the gift.
    EXPECT_NE(Record().GetDailyGiftDay().has_value(), Wealth() > before);
    if (!wasKilled) EXPECT_GT(Wealth(), before);
  }
  EXPECT_GT(n, 1);
}

// At first the level alone stands in the way, and the button is hidden. One level more brings the
// button, but a streak of -5 is set back to 0 without a gift.
TEST_F(VillageGraphTest, NoGiftBeforeItsLevelOrOnANegativeStreak) {
  StartInVillage(6);
  GameConstants::strings["FTUE_ABTEST_GROUP"] = "B";
  const std::string gift = R"({"do": "DailyGiftAction", "noDailyGiftEvent": "no"})";
  Record().timeOfInstall = Now() - TimeSpan::FromDays(3);
  Record().dailyGiftLastTimeAwarded = (Now() - TimeSpan::FromDays(1)).ToLocal();
  EXPECT_EQ(Run(gift), "No");
  EXPECT_FALSE(Play().IsShown("DailyGiftButton"));
  ++Record().highestLevelCompletedIndex;
  Record().dailyGiftStreak = -5;
  EXPECT_EQ(Run(gift), "No");
  EXPECT_TRUE(Play().IsShown("DailyGiftButton"));
  EXPECT_EQ(Record().dailyGiftStreak, 0);
  EXPECT_FALSE(Record().GetDailyGiftDay());
}

// Of one level, and named for its prize.
MinimapEventData MapFor(const std::string& prize) {
  return {.ID = prize, .rewardPool = {prize}, .levelsFileList = {"EventMap_1"}};
}

// Wins a costume and then a villager, and kills the game right after. Prize and finished event
// must both be found in the save: one without the other would lose the prize or give it again.
TEST_F(VillageGraphTest, AnEventMapsPrizeIsSavedTogetherWithItsEnd) {
  StartInVillage();
  for (const char* prize : {"zinnet_sunhat", "NettleWumple"}) {
    JoinEventMap(Play(), MapFor(prize), 1);
    // Starts the welcome anew, which is where the finished map is noticed.
    Graph().Restart();
    EXPECT_THAT(PlayThrough(), Contains("RewardSequencePopup"));
  }
  Kill();
  Start("");
  EXPECT_THAT(Record().minimapEventsPlayed, ElementsAre("zinnet_sunhat", "NettleWumple"));
  EXPECT_THAT(Record().ownedCostumes, Contains("zinnet_sunhat"));
  EXPECT_EQ(LocationOf("NettleWumple"), kDefaultLocation);
}

TEST_F(VillageGraphTest, ACostumeThatIsWonIsInTheWardrobeAndNotPutOn) {
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"an event's map", [&] { JoinEventMap(Play(), MapFor("zinnet_sunhat"), 1); }},
      {"a day's gift",
       [&] {
         GameConstants::strings["FTUE_ABTEST_GROUP"] = "B";
         Record().timeOfInstall = Now() - TimeSpan::FromDays(30);
         Record().dailyGiftLastTimeAwarded = (Now() - TimeSpan::FromDays(1)).ToLocal();
         // With this streak the next gift in group B is the costume that the test looks for.
         Record().dailyGiftStreak = 15;
       }},
  };
  for (const auto& [way, win] : ways) {
    SCOPED_TRACE(way);
    UseDevice(way);
    StartInVillage(60);
    // Another costume is put on first, so that a prize which dresses her by itself would be
    // noticed.
    CostumesManager::SelectNpcCostume("Zinnet", "zinnet_necklaceberries");
    win();
    Graph().Restart();
    PlayThrough();
    EXPECT_THAT(Record().ownedCostumes, Contains("zinnet_sunhat"));
    EXPECT_EQ(CostumesManager::GetSelectedCostume("Zinnet"), "zinnet_necklaceberries");
    Play().Tap("WardrobeTab");
    Play().Wait(1.5);
    Picture("costume-won");
    EXPECT_TRUE(Play().IsShown("zinnet_sunhat/Owned"));
  }
}

// A video's coins, a map's prize, a seasonal goal and a finished place become due together. They
// share one chest popup, so one of them could overwrite another.
TEST_F(VillageGraphTest, PrizesThatComeTogetherAreEachGrantedAndShownOnce) {
  using enum RewardSequenceType;
  StartInVillage(40, [&] { Record().timeOfInstall = Now() - TimeSpan::FromDays(9); });
  JoinEventMap(Play(), MapFor("zinnet_sunhat"), 1);
  ReachGoal();

  std::vector<RewardSequenceType> shown;
  auto& chest = *NewPopupService::Instance()->GetPopup<RewardSequencePopup>(RewardSequencePopup::kKey);
  // Notes the kind of reward each time the chest is done. The order is left open, but each of the
  // four kinds has to come exactly once.
  chest.DoneEvent.Add([&] { shown.push_back(chest.rewardSequenceType); });
  const int coins = Record().GetCoins();
  Play().WaitUntil("a video", [&] { return Play().IsShown("FreeCoinsButton"); });
  Play().Tap("FreeCoinsButton");
  Play().Wait(1);
  FinishPlace();
  Graph().Restart();
  // While the video plays no popup may move, although the welcome has been started again behind
  // it.
  for (; Advertising::IsVideoPlaying(); Play().Frames()) ASSERT_TRUE(ArePopupsAtRest());
  PlayThrough();
  ComeHomeUntilQuiet();
  EXPECT_THAT(shown, testing::UnorderedElementsAre(VIDEO_AD, MINIMAP, SEASONAL, FTUELOCATION));
  EXPECT_GE(Record().GetCoins(), coins + 35);
  EXPECT_THAT(Record().ownedCostumes, Contains("zinnet_sunhat"));
  EXPECT_EQ(Record().activeSeasonalEventId, "tulips");
  EXPECT_TRUE(Record().GetPlayerLocation(kDefaultLocation)->isRequested);
}

TEST_F(VillageGraphTest, WhoComesBackFromAVictoryIsAskedForARatingFromTheSecondStartOn) {
  // Stands in for a victory: the counters are raised and the village is loaded as after a level.
  const auto comeHome = [this] {
    ++Record().highestLevelCompletedIndex;
    ++*UserLevelStats::sessionWin;
    shooter::LoadingScreen::LoadLevel("Collection");
    Play().Wait(3);
  };
  const auto namesAfterVictory = [&] {
    comeHome();
    return PlayThrough();
  };
  StartInVillage(33);
  EXPECT_THAT(namesAfterVictory(), testing::Not(Contains("RateThisAppPopup")));
  EXPECT_THAT(VisitAfterRestart(), testing::Not(Contains("RateThisAppPopup")));
  // A daily gift is due at this homecoming, and the question for a rating gives way to it.
  Record().timeOfInstall = Now() - TimeSpan::FromDays(9);
  Record().dailyGiftLastTimeAwarded = {};
  EXPECT_THAT(namesAfterVictory(), ElementsAre("DailyGiftCalendar7Popup", "RewardSequencePopup"));
  *UserLevelStats::sessionSameLevelLose = 1;
  EXPECT_THAT(namesAfterVictory(), testing::Not(Contains("RateThisAppPopup"))) << "the next level was lost";
  *UserLevelStats::sessionSameLevelLose = 0;
  *UserLevelStats::levelOutcome = LevelOutcome::QUIT;
  *UserLevelStats::bubblesUsed = 1;
  // Leaving a level counts as giving up once a bubble has been used. With none used, the question
  // comes after all.
  EXPECT_THAT(namesAfterVictory(), testing::Not(Contains("RateThisAppPopup"))) << "it was given up";
  *UserLevelStats::bubblesUsed = 0;
  EXPECT_THAT(namesAfterVictory(), Contains("RateThisAppPopup")) << "it was only looked at";
  EXPECT_THAT(namesAfterVictory(), testing::Not(Contains("RateThisAppPopup"))) << "Back means later";

  EXPECT_THAT(VisitAfterRestart(), testing::Not(Contains("RateThisAppPopup")));
  VisitAfterRestart();
  EXPECT_THAT(namesAfterVictory(), testing::Not(Contains("RateThisAppPopup"))) << "not twice in a week";
  Pass(TimeSpan::FromDays(7));
  Restart();
  ReachPlay();
  // Takes the gift of the new day first, which would otherwise keep the question away, as it did
  // above.
  TakeGift();
  Visit();
  comeHome();
  Play().WaitUntil(
      "the question", [this] { return Play().IsShown("RateThisAppPopup(Clone)"); }, 30);
  Play().Wait(1);
  Picture("rate-this-app");
  Play().Tap("Rate");
  EXPECT_EQ(Device().openedUrls.size(), 1u);
  Play().Wait(1);
  EXPECT_FALSE(Play().IsShown("RateThisAppPopup(Clone)"));
  // Having rated, the player is not to be asked again.
  EXPECT_FALSE(RateThisAppManager::CanPrompt());
}

// Six things are due in one visit. What the player is owed comes in a fixed order, and the sale is
// held back until the next time he comes home. The second round does the same without a network.
TEST_F(VillageGraphTest, WhatIsOwedComesAtOnceAndWhatIsWantedTakesTurnsAlsoWithoutANetwork) {
  for (bool isOnline : {true, false}) {
    SCOPED_TRACE(isOnline ? "online" : "offline");
    UseDevice(isOnline ? "phone" : "tablet");
    StartInVillage(48);
    // Paid, and never confirmed.
    PurchaseService::Instance().PurchaseProduct(ProductIdOf("coinpack1"), [](auto&&...) {});
    Play().WaitUntil("the platform asks", [] { return engine::FindFirst<online::PlatformSheet>(); });
    engine::FindFirst<online::PlatformSheet>()->Close("Buy");
    Play().Wait(1);
    // Killed after paying and before the game has confirmed it, which leaves the purchase pending
    // for the next start.
    Kill();
    // Two days later, so that a daily gift is due too.
    SetDate((Now() + TimeSpan::FromDays(2)).Format(engine::kIsoPattern));
    StartToPlay();
    JoinEventMap(Play(), MapFor("zinnet_sunhat"), 1);
    // Only now: this far in, the title lets nobody pass before it has the list of essential files.
    Device().isOnline = isOnline;

    // Raised before LeaveMissionUnpaid, which makes a mission of the highest level.
    ++Record().highestLevelCompletedIndex;
    LeaveMissionUnpaid();
    SupplyFlashSale();

    // A rescue, the purchase, the day's gift, the map's prize, and the new place.
    EXPECT_THAT(Visit(),
                ElementsAre("WumpleInBubbleRewardSequencePopup", "RewardSequencePopup",
                            "DailyGiftCalendar7Popup", "RewardSequencePopup",
                            "VuvavedMinimapEventCompletedPopup", "NewLocationPopup", "CinematicBottomPopup"));
    EXPECT_THAT(ComeHome(), ElementsAre("FlashSalePopup"));
    EXPECT_THAT(PurchaseService::Instance().GetUnfulfilledProducts(), IsEmpty());
    EXPECT_THAT(Record().ownedCostumes, Contains("zinnet_sunhat"));
    EXPECT_EQ(Record().CurrentCollectionLocationId, "winterLocation");
    EXPECT_TRUE(shooter::InputLocker::AllInputAllowed());
    Play().Tap("NextLocation");
    // One more journey brings nothing, so neither the sale nor any reward comes again.
    EXPECT_THAT(PlayThrough(), IsEmpty());
  }
}

TEST_F(VillageGraphTest, WithoutItsPopupsTheWelcomePaysAllTheSame) {
  eventsRun = challengesRun = true;
  StartInVillage(40);
  JoinEventMap(Play(), MapFor("zinnet_sunhat"), 1);
  ++Record().highestLevelCompletedIndex;
  LeaveMissionUnpaid();
  SupplyFlashSale();
  Record().timeOfInstall = Now() - TimeSpan::FromDays(9);
  Record().dailyGiftLastTimeAwarded = {};
  Record().adWumpleberryReward = 15;
  const int villagers = Villagers(), berries = Record().GetWumpleBerries();
  // Taken away after everything has become due. The rewards must reach the record by themselves
  // and not by way of a popup that is closed.
  LosePopups();
  AllowErrors("NewPopupService");
  Graph().Restart();
  PlayThrough();
  EXPECT_EQ(Record().levelIndexOfLastCollectedMissionReward, Record().highestLevelCompletedIndex);
  EXPECT_GT(Villagers(), villagers) << "a chest may hold another";
  EXPECT_THAT(Record().ownedCostumes, Contains("zinnet_sunhat"));
  EXPECT_FALSE(Record().GetDailyGiftDay());
  EXPECT_GE(Record().GetWumpleBerries(), berries + 15);
  // A lock that was set for a popup must be released even if that popup doesn't exist.
  EXPECT_TRUE(shooter::InputLocker::AllInputAllowed());
}

// The sale is supplied together with ten berries to count. When the offer is in view, the note of
// them must already be cleared.
TEST_F(VillageGraphTest, AnOfferWaitsUntilWhatTheLastLevelHasWonIsCounted) {
  StartAsVeteran(12);
  Visit();
  SupplyFlashSale();
  Record().wumpleberryReward = 10;
  shooter::LoadingScreen::LoadLevel("Collection");
  Play().WaitUntil(
      "the offer", [this] { return Play().IsShown("FlashSalePopup(Clone)"); }, 30);
  EXPECT_EQ(Record().wumpleberryReward, 0);
}

// A graph that waits for its own popup to be answered would stop here, since the popup is closed
// by the service and not by the player.
TEST_F(VillageGraphTest, TheWelcomeGoesOnWhenAnOfferIsClosedFromOutside) {
  const auto askForShop = [] { Deeplinks::Process("showShop"); };
  const std::pair<std::string, std::function<void()>> offers[] = {{"FlashSalePopup(Clone)", SupplyFlashSale},
                                                                  {"CoinStoreV2Popup(Clone)", askForShop}};
  for (const auto& [popup, supply] : offers) {
    SCOPED_TRACE(popup);
    UseDevice(popup);
    StartAsVeteran(12);
    EnterWithoutSales();
    // Supplied after entering and before the welcome gets to its offers.
    supply();
    Play().WaitUntil("it is offered", [&] { return Play().IsShown(popup); });
    Play().Wait(1);
    NewPopupService::Instance()->CloseAllPopups();
    Play().WaitUntil("the village is at rest", [] { return Graph().CurrentState() == "Rest"; });
  }
  // Being closed from outside must not keep the shop from being opened another time.
  askForShop();
  Play().WaitUntil("the shop opens again", [this] { return Play().IsShown("CoinStoreV2Popup(Clone)"); });
}

// One file is kept from arriving, so the game has to ask for a network, and it has to ask again
// when the question is closed without an answer.
TEST_F(VillageGraphTest, TheQuestionForANetworkComesBackWhenItIsClosedFromOutside) {
  Spoil(online::Fault::Refuse, {.service = "content", .call = "Production/cdn-minimaps.Android"});
  StartInVillage(20);
  MakeVeteran(45);  // Who needs that file.
  Device().isOnline = false;
  shooter::LoadingScreen::LoadLevel("Collection");
  const auto isAsked = [this] {
    // Waits until the popup has finished opening, so that CloseAllPopups meets it at rest.
    return Play().IsShown("ConnectToInternetPopup(Clone)") && !NewPopupService::Instance()->IsTransitioning();
  };
  Play().WaitUntil("the question", isAsked);
  NewPopupService::Instance()->CloseAllPopups();
  Play().WaitUntil("the question again", isAsked);

  // The files come while something else is open.
  auto* other = NewPopupService::Instance()->GetPopup<ClosePopup>("ComingSoonPopup");
  NewPopupService::Instance()->OpenAndCloseOthers(other);
  Device().isOnline = true;
  Mend();
  // The files arrive while another popup is open. When that one closes, the question has lost its
  // reason and must not return.
  EssentialCDNFilesManager::RequestDownloadOutdatedFilesIfAny();
  Play().WaitUntil("the files", EssentialCDNFilesManager::AreAllFilesDownloaded);
  Play().Wait(1);
  NewPopupService::Instance()->ClosePopup(other);
  EXPECT_THAT(PlayThrough(), testing::Not(Contains("ConnectToInternetPopup")));
}

TEST_F(VillageGraphTest, AWelcomeThatIsBrokenOffGoesOnButOffersComeOnce) {
  StartAsVeteran(16, [] { Record().wumpleberryReward = 10; });
  EnterWithoutSales();
  std::set<std::string> counted;
  Play().WaitUntil("the berries fly", [&] {
    // Collects the texts that the counter shows until the berries fly. A set with one entry means
    // that the number stood still, at the sum without the ten that are still to come.
    counted.insert(Play().TextOf("BerryCounter/Number"));
    return Graph().CurrentState() == "Berries";
  });
  EXPECT_THAT(counted, ElementsAre(Localization::ConvertInt(WumpleInventory::WumpleBerryCount() - 10)))
      << "it neither tells the sum too early nor runs down";
  Play().WaitUntil("the end of the welcome", [] { return Graph().CurrentState() == "Rest"; });
  auto offers = [&] {
    Play().Tap("NextLocation");
    PlayThrough();
    const std::string log = Log();
    // First and last find agree when the state was entered once. They would also agree if it were
    // missing, as both would be npos, so that is ruled out separately.
    return log.find("FSM: Offers") == log.rfind("FSM: Offers") && log.find("FSM: Offers") != log.npos;
  };
  EXPECT_TRUE(offers());
  EXPECT_TRUE(offers());
}

// Without a promise the lesson follows the counting directly. With one, the thanks for the video
// come first, and the lesson still has to come in the same visit.
TEST_F(VillageGraphTest, WhatTheLastLevelHasWonIsCountedBeforeAnyLessonAndItsVideoPostponesNone) {
  for (const int promised : {0, 10}) {
    UseDevice(std::to_string(promised));
    StartAsVeteran(17, [&] {
      Record().wumpleberryReward = 10;
      Record().adWumpleberryReward = promised;
      Record().placementStorageFTUEShown = false;
    });
    EnterWithoutSales();
    if (promised > 0) {
      const auto awaitThanks = [this] {
        Play().WaitUntil("the thanks", [this] { return Play().IsShown("PurchaseSuccessPopup(Clone)"); });
        Play().Wait(1);
      };
      awaitThanks();
      // Killed while the thanks are open: the promise is still in the record, so they are shown
      // again after the start.
      Kill();
      StartToPlay();
      EXPECT_EQ(Record().adWumpleberryReward, promised);
      EnterWithoutSales();
      awaitThanks();
      Play().Back();
      Play().Wait(1);
    }
    Play().WaitUntil(
        "the lesson", [] { return engine::FindFirst<CinematicPopup>(); }, 30);
    EXPECT_EQ(Record().wumpleberryReward, 0);
  }
}

TEST_F(VillageGraphTest, ScriptedScenesCanAskAndMoveVillagers) {
  StartInVillage(16);
  EXPECT_EQ(Ask("DoesDialogExistAction", R"(, "dialogueId": "gymLocation_Dialog")"), "Yes");
  EXPECT_EQ(Ask("DoesDialogExistAction"), "No");
  LevelMetaDatabase::InitializeFrom(R"([{"isMissionLevel": true, "levelIndex": 9}])");
  Record().levelIndexOfLastCollectedMissionReward = 0;
  EXPECT_EQ(Ask("WasWumpleCollectedAction"), "No") << "Level 16 is no mission, whatever is left of level 10";

  // The same move is tried with a place that is locked, where nothing changes, and then with one
  // that is open.
  Run(R"({"do": "SetNPCLocationAction", "npcIds": ["Zinnet"], "locationId": "winterLocation"})");
  EXPECT_EQ(LocationOf("Zinnet"), kDefaultLocation) << "It is locked";
  Run(R"({"do": "SetNPCLocationAction", "npcIds": ["Zinnet"], "locationId": "gymLocation"})");
  EXPECT_EQ(LocationOf("Zinnet"), "gymLocation");
  // BarloWumple is named and stays. Zinnet and TuvoWumple are not and go to the inventory, while
  // WumpleHouse, which isn't named either, keeps its place.
  Run(R"({"do": "RemoveNpcsFromCurrentLocationAction", "npcsToShowArray": ["BarloWumple"]})");
  EXPECT_THAT((Names{LocationOf("BarloWumple"), LocationOf("Zinnet"), LocationOf("TuvoWumple"),
                     LocationOf("WumpleHouse")}),
              ElementsAre(kDefaultLocation, kInventoryLocation, kInventoryLocation, kDefaultLocation));
}

}  // namespace
}  // namespace game
