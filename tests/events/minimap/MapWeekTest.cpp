/*
 * Takes the event maps through their life: reading their table, choosing one for the player,
 * announcing it in the village, warning, ending and paying the prize. Where the date matters it is
 * set before the game starts, and the game then joins cohort A for its own maps or gets maps from
 * the test. Time moves on with Pass or PassTo, and the popups of a visit are compared with the
 * record. That record is the shared state: the active map, its progress and the maps already
 * played.
 */
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Canvas.h"
#include "engine/data/DataError.h"
#include "engine/files/Files.h"
#include "engine/render/Atlas.h"
#include "events/minimap/MinimapEventPopups.h"
#include "events/minimap/VuvavedMinimapModel.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "level/play/WumpleGameInitializer.h"
#include "online/notifications/EmbeddedNotificationCenter.h"
#include "playerdata/record/CostumesManager.h"
#include "story/links/SceneLinks.h"
#include "story/notifications/LocalNotifications.h"
#include "support/CutOffTexts.h"
#include "support/EventMaps.h"
#include "support/VillageFlowTest.h"
#include "ui/meters/ImageFillMeter.h"
#include "village/events/VuvavedMinimapEventHUD.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

using engine::DateTime;
using engine::TimeSpan;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr const char* kEnded = "VuvavedMinimapEventEndedPopup";
constexpr const char* kInvitation = "VuvavedMinimapEventFTUEPopup";

class MapWeekTest : public VillageFlowTest {
 protected:
  static MinimapEventManager& Maps() { return *MinimapEventManager::Instance(); }
  // Joining comes first, so each call makes the choice anew and can be polled while files are
  // still coming. An empty string means that no map is shown.
  static std::string JoinedId() {
    MinimapEventManager::Join();
    return Maps().ShownEvent() ? Maps().ShownEvent()->ID : "";
  }
  static MinimapEventData Map(std::string id) {
    return {.ID = std::move(id), .levelsFileList = {4, "EventMap_1"}};
  }

  // And in that of no other event. Coming back has the maps' files asked for.
  void JoinCohort() {
    Maps().cohort = "A";
    Leave();
    Return();
  }
  void StartWithMaps() {
    StartToPlay();
    JoinCohort();
  }
  void StartAtLevel60(const std::string& date) {
    SetDate(date);
    StartAsVeteran(60);
    JoinCohort();
  }
  // Gives the first castle reminder in UTC, or an empty date when none is set.
  static DateTime CastleReminder() {
    for (const auto& each :
         dynamic_cast<online::EmbeddedNotificationCenter&>(*online::NotificationCenter::Instance()).All())
      if (LocalNotifications::Ids(each.id) == LocalNotifications::Ids::Castle) return each.fireTime.ToUtc();
    return {};
  }
  void PassTo(DateTime time) { Pass(time - Now()); }
  void Await(const std::string& popup) {
    Play().WaitUntil(popup, [&] {
      return Play().IsShown(popup + "(Clone)/Frame") && !NewPopupService::Instance()->IsTransitioning();
    });
    Play().Wait(0.5);
    Picture(popup);
  }
  void AwaitIntroduction() {
    Play().WaitUntil("its character", [&] { return Play().IsShown("Host(Clone)"); });
    Play().Wait(0.6);
    Picture("host");
    Await(kInvitation);
  }
};

TEST_F(MapWeekTest, CheckpointsAreReadFromTextAndBadOnesDropped) {
  Start("");
  // The pieces between plus signs give, in order: a good checkpoint; one with three values, which
  // is logged and dropped; one whose stray braces and fifth value are ignored, leaving
  // {7,Silver,1,2}; an empty piece, skipped without an error; one whose level x is no number,
  // logged and dropped; and one whose amounts a and b become 0. The spaces around Gold are kept.
  const auto list = MinimapRewardCheckpointData::CreateListFromString(
      "{3,wumpleberry,10,20}+{3,wumpleberry,10}+{{7}},Silver,1,2,9++{x,Gold,1,2}+{4, Gold ,a,b}");
  std::string read;
  for (const auto& checkpoint : *list) read += checkpoint.ToString();
  EXPECT_EQ(read, "{3,wumpleberry,10,20}{7,Silver,1,2}{4, Gold ,0,0}");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("number of parameters"), HasSubstr("levelIndex")));
  EXPECT_FALSE(MinimapRewardCheckpointData::CreateListFromString(""));
}

TEST_F(MapWeekTest, ATableJoinsItsCohortsAndOutlivesADamagedFile) {
  Start("");
  // Both groups named A are joined, and the first map with an id wins, so "one" keeps level 1. The
  // map for version 999.0 and the group without a name are dropped. Loading the file replaces
  // "old", and the failed load after it must leave the file's maps in place.
  const MinimapEventDatabase written(
      {{"A", {{.ID = "one", .requiredLevel = 1}, {.ID = "future", .minVersion = "999.0"}}},
       {"", {{.ID = "lost"}}},
       {"A", {{.ID = "one", .requiredLevel = 2}, {.ID = "two"}}}});
  const std::string file = engine::Files::PathOf(engine::Files::Folder::Cache, "maps");
  ASSERT_TRUE(written.SaveToJson(file));

  MinimapEventDatabase table({{"A", {{.ID = "old"}}}});
  ASSERT_TRUE(table.GetMinimapEventData("old", "A"));
  table.LoadFromJsonFile(file + ".json");
  EXPECT_THROW(table.LoadFromJsonString("rubbish"), engine::DataError);
  Names ids;
  for (const MinimapEventData* map : table.GetMinimapEventData("A"))
    ids.push_back(map->ID + std::to_string(map->requiredLevel));
  EXPECT_THAT(ids, ElementsAre("one1", "two0"));
  EXPECT_THAT(table.GetMinimapEventData(""), IsEmpty());
}

TEST_F(MapWeekTest, OnlyAMapThatThePlayerCanPlayIsChosenAndItStartsAfresh) {
  StartAsVeteran(30);
  std::vector<MinimapEventData> maps;
  for (const char* id : {"played", "too high", "too low", "no levels", "not yet", "over", "open"})
    maps.push_back(Map(id));
  // Index 29 counts as level 30, and both bounds are inclusive: 31 as the lowest level or 29 as
  // the highest shuts the player out, while 30 to 30 lets him in.
  maps[1].requiredLevel = 31;
  maps[2].maxLevel = 29;
  maps[3].levelsFileList.clear();
  maps[4].startDateTime = "03/03/2027 12:00:00";
  maps[4].hoursBeforeComingSoon = 24;
  maps[5].endDateTime = "02/28/2027 12:00:00";
  maps[6].requiredLevel = maps[6].maxLevel = 30;
  Record().highestLevelCompletedIndex = 29;
  Record().minimapEventsPlayed = {"played"};
  // Progress 9 would exceed the four levels of the new map. It must be dropped on joining, or a
  // prize would be due at once, which is checked below.
  Record().activeMinimapEventId = "left the table";
  Record().activeMinimapEventProgress = 9;

  maps[6].filesToDownload = {{"UIAtlas", "Nowhere.png"}};
  ScheduleEventMaps(Play(), maps);
  EXPECT_EQ(JoinedId(), "");
  maps[6].filesToDownload = {};
  ScheduleEventMaps(Play(), maps);
  // The limit lies between the two values: 512 is too little memory for a map, 513 is enough.
  engine::Device::Instance().memory = 512;
  EXPECT_EQ(JoinedId(), "");
  engine::Device::Instance().memory = 513;
  EXPECT_EQ(JoinedId(), "open");
  EXPECT_FALSE(Maps().ShouldRewardUserForTheCurrentEvent());

  Record().highestLevelCompletedIndex = 29;
  // Clearing leaves the map free to be joined again, while completing puts it among those played
  // and rules it out.
  Maps().ClearActiveMinimapEvent();
  EXPECT_EQ(JoinedId(), "open");
  Maps().CompleteCurrentEvent();
  EXPECT_EQ(JoinedId(), "");
}

TEST_F(MapWeekTest, ThePrizeIsTheFirstThatThePlayerLacks) {
  StartAsVeteran(30);
  const MinimapEventData map{.rewardPool = {"nonsense", "zinnet_sunhat", "BalloonDecor"}};
  EXPECT_EQ(Maps().GetNpcReward(map), "zinnet_sunhat");
  Record().ownedCostumes.push_back("zinnet_sunhat");
  EXPECT_EQ(Maps().GetNpcReward(map), "BalloonDecor");
  Record().AddNpcToInventory("BalloonDecor", *WumpleDatabase::Instance(), false, kInventoryLocation, {});
  // With both prizes owned the pool has nothing new left, yet a prize that the database knows must
  // still come out.
  EXPECT_TRUE(WumpleDatabase::Instance()->HasWumpleData(Maps().GetNpcReward(map)));
}

TEST_F(MapWeekTest, ForTenYearsAMapIsRunningOrComingAndAllThatItNamesIsThere) {
  Device().SetZone("Europe/Berlin");
  StartAtLevel60("2026-01-10T09:00:00Z");
  // The reminder is looked for once the game has lost focus. In January the next castle is
  // October's, and 10:00 UTC is noon in Berlin's summer time.
  Focus(false);
  EXPECT_EQ(CastleReminder().Format("yyyy-MM-dd HH:mm"), "2026-10-02 10:00")
      << "of the next castle, not the last";
  Focus(true);
  Play().WaitUntil(
      "the castle's art has come",
      [] {
        return std::ranges::all_of(Maps().GetAllMinimapEvents(), [](const auto& map) {
          return map->type != MinimapEventType::Halloween || Maps().DownloadRequirementMet(*map);
        });
      },
      60);

  // The dates rise because the clock is moved on from one to the next. The active map is cleared
  // each time, so that the answer comes from the date and not from the map joined before.
  for (const char* date :
       {"2026-10-15T10:30:00Z", "2026-12-31T23:30:00Z", "2027-03-28T01:00:30Z", "2028-02-29T12:00:00Z",
        "2030-10-27T01:30:00Z", "2032-07-01T09:59:00Z", "2034-01-01T00:00:00Z", "2036-10-10T10:01:00Z"}) {
    PassTo(*DateTime::Parse(date, engine::Zone::Utc));
    Maps().ClearActiveMinimapEvent();
    MinimapEventManager::Join();
    EXPECT_TRUE(Maps().isActive() || Maps().isComingSoon()) << date;
  }

  std::set<std::string> levels, prizes, wonInTwoYears, texts;
  std::set<MinimapEventType> looks;
  const auto maps = Maps().GetAllMinimapEvents();
  for (std::size_t i = 0; i < maps.size(); ++i) {
    const MinimapEventData& map = *maps[i];
    SCOPED_TRACE(map.ID);
    // The wait before a map equals the time for which it is announced as coming, so no hour
    // between two maps is left without one.
    if (i > 0)
      ASSERT_EQ((*map.parsedStartTime() - *maps[i - 1]->parsedEndTime()).TotalHours(),
                map.hoursBeforeComingSoon);
    // The comparison relies on the order of the enum: Long and the types after it have ten levels,
    // those before it five.
    ASSERT_EQ(map.numberOfLevels(), map.type >= MinimapEventType::Long ? 10 : 5);
    ASSERT_LT(map.rewardCheckpoints.back().levelIndex, map.numberOfLevels());
    looks.insert(map.type);
    levels.insert(map.levelsFileList.begin(), map.levelsFileList.end());
    prizes.insert(map.rewardPool.begin(), map.rewardPool.end());
    // The search stops at the first prize that is new, so a map uses up one prize. It fails when
    // its whole pool has been used up by earlier maps of these two years.
    if (const int year = map.parsedStartTime()->Year(); year == 2027 || year == 2028)
      EXPECT_TRUE(std::ranges::any_of(
          map.rewardPool, [&](const std::string& id) { return wonInTwoYears.insert(id).second; }));
    texts.insert(
        {map.header_id, map.eventFtueBlurb_id, map.eventPreLevelBlurb_id, map.eventTimeRunningOutBlurb_id});
  }
  EXPECT_EQ(looks.size(), 9u);
  EXPECT_EQ(levels.size(), 40u);
  for (const std::string& id : prizes) EXPECT_EQ(Maps().GetNpcReward({.rewardPool = {id}}), id);
  for (const std::string& id : texts) EXPECT_THAT(Localization::GetText(id), testing::Not(HasSubstr(id)));
}

TEST_F(MapWeekTest, AMapComesRunsWarnsAndEndsInTheVillage) {
  StartAtLevel60("2027-03-05T07:00:00Z");
  EnterWithoutSales();
  AwaitIntroduction();
  Play().Tap("Go");
  Play().Wait(0.7);
  Picture("opens soon");
  EXPECT_THAT(PlayThrough(), testing::Not(testing::Contains(kEnded)));
  const auto map = Maps().ShownEvent();
  EXPECT_THAT(Play().TextOf("MapButton/Tag"), testing::StartsWith("04:5"));
  Play().Tap("MapButton");
  Play().Wait(0.4);
  Picture("coming");
  EXPECT_TRUE(Play().IsShown("MapButton/Soon"));

  // Two of five levels won put the meter at 0.4 further down, and are too few for a prize at the
  // end.
  Maps().RecordLevelWin(2);
  // This is one minute less than three hours before the end, and the warning comes. The second
  // restart of the graph shows that it isn't repeated.
  PassTo(*map->parsedEndTime() - TimeSpan::FromMinutes(179));
  TakeGift();
  Graph().Restart();
  EXPECT_THAT(PlayThrough(), testing::Contains("VuvavedMinimapEventTimeRunningOutPopup"));
  Graph().Restart();
  EXPECT_THAT(PlayThrough(), IsEmpty());
  Play().Wait(1.5);
  Picture("hurry");
  EXPECT_FLOAT_EQ(Play().Find("MapButton/Tag/Meter").Get<ImageFillMeter>()->fillAmount(), 0.4f);

  PassTo(*map->parsedEndTime() + TimeSpan::FromSeconds(2));
  TakeGift();
  Graph().Restart();
  EXPECT_THAT(PlayThrough(), ElementsAre(kEnded, kInvitation));
  EXPECT_TRUE(Play().IsShown("MapButton/Soon")) << "the next one";
  EXPECT_THAT(Record().minimapEventsPlayed, ElementsAre(map->ID));
}

TEST_F(MapWeekTest, TheEndIsToldHoweverLateThePlayerComesBackAndThenHeTakesPartInTheNext) {
  // The map joined on 6 March is over by 11 March at 13:00. The invitation is to the next one,
  // whether that is still coming or has begun. On 20 March map 11 is over as well, but its end
  // isn't told, since the player never joined it. A player without a won level hears of the end
  // too.
  const struct {
    const char *device, *date;
    int levelsWon;
    Names told;
    const char* next;
    bool isKilled = false;
  } cases[] = {{"on Thursday", "2027-03-11T13:00:00Z", 3, {kEnded, kInvitation}, "Map_2027_11"},
               {"on Friday", "2027-03-12T13:00:00Z", 3, {kEnded, kInvitation}, "Map_2027_11"},
               {"killed on Friday", "2027-03-12T13:00:00Z", 3, {kEnded, kInvitation}, "Map_2027_11", true},
               {"nine days later", "2027-03-20T13:00:00Z", 3, {kEnded, kInvitation}, "Map_2027_12"},
               {"without a won level", "2027-03-12T13:00:00Z", 0, {kEnded, kInvitation}, "Map_2027_11"}};
  for (const auto& [device, date, levelsWon, told, next, isKilled] : cases) {
    SCOPED_TRACE(device);
    UseDevice(device);
    StartAtLevel60("2027-03-06T12:00:00Z");
    Visit();
    Maps().RecordLevelWin(levelsWon);
    VuvavedSaveService::Instance()->Save(false);
    Quit();

    SetDate(date);
    StartWithMaps();
    TakeGift();
    VuvavedSaveService::Instance()->Save(false);
    // A kill while the end is on screen must not use it up: the next start has to tell it again.
    if (isKilled) {
      EnterWithoutSales();
      Await(kEnded);
      Kill();
      StartWithMaps();
    }
    EXPECT_EQ(Visit(), told);
    Picture(std::string("back ") + device);
    EXPECT_EQ(Maps().ShownEvent()->ID, next);
    EXPECT_EQ(Maps().GetCurrentEventProgress(), 0);
    EXPECT_TRUE(Play().IsShown("MapButton"));
    EXPECT_EQ(Play().IsShown("MapButton/Soon"), Maps().isComingSoon());
    EXPECT_THAT(ComeHome(), testing::Not(testing::Contains(kEnded)));
  }
}

TEST_F(MapWeekTest, AnEndBehindAnotherPopupIsToldInTheSameVisit) {
  StartAtLevel60("2027-03-11T11:59:00Z");
  EnterWithoutSales();
  AwaitIntroduction();
  // The end is reached while the invitation is still open. It has to wait until that closes and
  // then come without a new visit.
  PassTo(*Maps().ShownEvent()->parsedEndTime());
  PlayThrough();
  Await(kEnded);
  PlayThrough();
  EXPECT_TRUE(Play().IsShown("MapButton/Soon")) << "the next one";
}

TEST_F(MapWeekTest, WhoTravelsAwayFromTheInvitationAndReplacesItIsInvitedOnce) {
  StartAtLevel60("2027-03-06T12:00:00Z");
  EnterWithoutSales();
  // The wait catches the invitation while it still moves. Travel and another popup that closes the
  // rest then cut it off, and it must not come back afterwards.
  Play().WaitUntil("the invitation",
                   [] { return !ArePopupsAtRest() && Graph().CurrentState() == "EventMap"; });
  engine::FindFirst<LocationGoalHud>()->ChangeLocation(true);
  Play().Wait(2);
  engine::StartRoutine(ShowUntilClosed(NewPopupService::Instance()->GetPopup<ClosePopup>("ComingSoonPopup"),
                                       Opening::CloseOthers));
  EXPECT_THAT(PlayThrough(), ElementsAre("ComingSoonPopup"));
}

TEST_F(MapWeekTest, AfterAYearAwayAnOpenMapMakesWayOnlyByTheServersClock) {
  StartAtLevel60("2027-03-06T12:00:00Z");
  const std::string id = JoinedId();
  Quit();
  SetDate("2028-03-06T12:00:00Z");
  StartWithMaps();
  // Without a server clock the device's own date, a year later, isn't enough to end the map:
  // nothing is told and the map stays active.
  ServerTime::SetInstance(nullptr);
  EXPECT_THAT(Visit(), testing::Not(testing::Contains(HasSubstr("Minimap"))));
  EXPECT_EQ(Record().activeMinimapEventId, id);

  Quit();
  StartWithMaps();
  EXPECT_THAT(Visit(), ElementsAre(kEnded, kInvitation));
  EXPECT_THAT(Record().minimapEventsPlayed, ElementsAre(id));
}

TEST_F(MapWeekTest, PlayLeadsOntoTheMapAndFromThereIntoALevelWithTheHostsSuper) {
  StartAtLevel60("2027-10-09T12:00:00Z");
  // JoinedId joins on each poll, so the map is taken as soon as its art has come.
  Play().WaitUntil(
      "the castle's art has come", [] { return !JoinedId().empty(); }, 60);
  EnterWithoutSales();
  AwaitIntroduction();
  Play().Tap("Go");
  Play().WaitUntil("the map", [] {
    return engine::World::Instance().ActiveSceneName() == MinimapEventManager::kSceneName;
  });
  EXPECT_TRUE(engine::SpriteLibrary::Instance().Has("MinimapHalloween.png"));
  EXPECT_TRUE(Maps().IsFtuePopupShown());

  Play().Wait(1);
  const auto super = [] {
    return WumpleGameInitializer::GetLevelConfiguration("customSuperType", std::string());
  };
  VuvavedMinimapModel model(VuvavedSaveService::Instance());
  // An unknown level file leaves the level without a super, while a known one brings the host's.
  // Level 1 is stored as index 0; the fallback of -1 tells an index that was never set from that
  // 0.
  model.PlayLevel("Nowhere", 1, "BrunkoWumple");
  EXPECT_EQ(super(), "");
  model.PlayLevel("EventMap_1", 1, "BrunkoWumple");
  EXPECT_EQ(super(), "Bomb");
  EXPECT_EQ(WumpleGameInitializer::GetLevelConfiguration(WumpleGameInitializer::levelIndexKey, -1), 0);
}

TEST_F(MapWeekTest, ALinkLeadsOntoARunningMapAlthoughItsServedTableIsDamaged) {
  Serve("Production/MinimapEventDatabase.json", "damaged");
  StartAtLevel60("2027-03-06T12:00:00Z");
  Play().WaitUntil("the table", [] {
    return DownloadManager::Instance()->IsDownloaded(MinimapEventDatabase::DEFAULT_JSON_FILENAME);
  });
  // The served table is reported by name as damaged, but the maps at hand stay in use, so the link
  // still finds one to open.
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr(MinimapEventDatabase::DEFAULT_JSON_FILENAME)));
  Visit();
  DeepLinks::Instance()->onDeepLinkActivated("valley://open?minimap");
  Play().WaitUntil("the map", [] {
    return engine::World::Instance().ActiveSceneName() == MinimapEventManager::kSceneName;
  });
}

TEST_F(MapWeekTest, ALinkThatComesBeforeTheArtOfTheMapWaitsForIt) {
  Spoil(online::Fault::Refuse, {.service = "content", .call = "Production/cdn-minimaps.Android"});
  StartAtLevel60("2027-03-06T12:00:00Z");
  // The link arrives while the art is refused. The game stays on the title and keeps the link,
  // then follows it by itself once the files can be had.
  DeepLinks::Instance()->onDeepLinkActivated("valley://open?minimap");
  Play().Wait(5);
  EXPECT_EQ(engine::World::Instance().ActiveSceneName(), "Title");
  Mend();
  Play().WaitUntil("the map", [] {
    return engine::World::Instance().ActiveSceneName() == MinimapEventManager::kSceneName;
  });
}

TEST_F(MapWeekTest, TheWordsOfEveryMapFitItsInvitationsInGerman) {
  StartAtLevel60("2027-03-06T12:00:00Z");
  Visit();
  Localization::SetLanguage(Language::German);
  std::map<std::string, MinimapEventData> kinds;
  for (const auto& map : Maps().GetAllMinimapEvents())
    kinds.try_emplace(map->header_id + map->eventFtueBlurb_id, *map);
  std::set<std::string> cutOff;
  for (const auto& [words, map] : kinds) {
    JoinEventMap(Play(), map);
    for (const std::string key : {"VuvavedMinimapEventFTUEPopup", "VuvavedMinimapEventTimeRunningOutPopup"}) {
      auto* popup = NewPopupService::Instance()->GetPopup<ClosePopup>(key);
      engine::StartRoutine(ShowUntilClosed(popup));
      Await(key);
      FindCutOffTexts(popup->Object(), key, cutOff);
      Play().Back();
      Play().WaitUntil("it has closed", ArePopupsAtRest);
    }
  }
  EXPECT_THAT(cutOff, IsEmpty());
}

TEST_F(MapWeekTest, ASecondListenerToPlayIsHeardAndLogged) {
  StartToPlay();
  auto* popup =
      NewPopupService::Instance()->GetPopup<MinimapInvitationPopup>("VuvavedMinimapEventTimeRunningOutPopup");
  int heard = 0;
  popup->PlayEvent.Add([&] { ++heard; });
  EXPECT_THAT(TakeErrors(), IsEmpty());
  popup->PlayEvent.Add([&] { ++heard; });
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("multiple listeners to VuvavedMinimapEventTimeRunningOut")));
  // The second listener is logged but doesn't replace the first, so one call raises the count to
  // 2.
  popup->PlayEvent();
  EXPECT_EQ(heard, 2);
}

TEST_F(MapWeekTest, AMapThatAnotherDeviceHasFinishedIsNotPaidAgain) {
  StartAsVeteran(12);
  // Progress 4 of four levels makes the prize due. The list of played maps outranks it, as when a
  // sync brings another device's record.
  JoinEventMap(Play(), Map("won"), 4);
  ASSERT_TRUE(Maps().ShouldRewardUserForTheCurrentEvent());
  Record().minimapEventsPlayed = {"won"};
  EXPECT_FALSE(Maps().ShouldRewardUserForTheCurrentEvent());
}

TEST_F(MapWeekTest, APrizeIsPaidOnceWhenTheVillageClosesDuringItsFlight) {
  StartAsVeteran(12);
  MinimapEventData map = Map("won");
  // The second prize reveals a double payment: paying again would pass over the decoration already
  // owned and give the sunhat.
  map.rewardPool = {"BalloonDecor", "zinnet_sunhat"};
  JoinEventMap(Play(), map, map.numberOfLevels());
  EnterWithoutSales();
  Play().WaitUntil("the chest", [&] { return Play().IsShown("RewardSequencePopup(Clone)"); });
  // The prize counts as flying while a canvas hangs below the placemat's NpcParent. Taps go on
  // until then, 200 at most, so a flow that never gets there fails instead of hanging.
  const auto isFlying = [] {
    return !engine::FindFirst<PlacematViewModel>()->NpcParent().GetAllInChildren<engine::Canvas>().empty();
  };
  ASSERT_FALSE(isFlying());
  for (int tap = 0; tap < 200 && !isFlying(); ++tap) {
    Play().TapAt({270, 480});
    Play().Wait(0.1);
  }
  ASSERT_TRUE(isFlying());
  // This reference turns false when the village is destroyed, which is awaited before the record
  // is read. The prize must be at its default place by then, though its flight was cut short.
  const engine::Ref village = &Graph();
  shooter::LoadingScreen::LoadLevel("Collection");
  Play().WaitUntil("the village has closed", [&] { return !village; });
  EXPECT_EQ(LocationOf("BalloonDecor"), kDefaultLocation);
  EXPECT_THAT(Record().minimapEventsPlayed, ElementsAre("won"));
  Play().WaitUntil("the way back",
                   [] { return engine::World::Instance().ActiveSceneName() == "Collection"; });
  PlayThrough();
  EXPECT_FALSE(CostumesManager::IsCostumeOwned("zinnet_sunhat")) << "a second prize";
}

TEST_F(MapWeekTest, AKillAtAnySaveNeitherLosesNorDoublesAPrizeThatIsCollectedLate) {
  // Round n kills the game at its n-th save, on a device of its own. The loop ends with the first
  // round that has fewer saves than n, which runs through without a kill and is checked as well.
  for (int save = 1, killed = true; killed; ++save) {
    SCOPED_TRACE(save);
    UseDevice("phone " + std::to_string(save));
    StartAsVeteran(12);
    MinimapEventData map = Map("won");
    map.endDateTime = "02/28/2027 12:00:00";
    map.rewardPool = {"BalloonDecor", "zinnet_sunhat"};
    JoinEventMap(Play(), map, map.numberOfLevels());
    VuvavedSaveService::Instance()->Save(false);
    const int wealth = Wealth();

    EnterWithoutSales();
    Play().WaitUntil("the chest", [&] { return Play().IsShown("RewardSequencePopup(Clone)"); });
    killed = KillAtSave(save, [&] { EXPECT_THAT(PlayThrough(), testing::Not(testing::Contains(kEnded))); });
    if (killed) {
      StartToPlay();
      // Chest and end must be kept by the same save: wealth has risen exactly when the map is
      // listed as played. Otherwise a kill between them could lose the prize or pay it twice.
      EXPECT_EQ(Wealth() > wealth, !Record().minimapEventsPlayed.empty()) << "the chest goes with the end";
      ScheduleEventMaps(Play(), {map});
      Visit();
    }
    EXPECT_THAT(Record().minimapEventsPlayed, ElementsAre("won"));
    EXPECT_EQ(std::ranges::count(Record().placematPositions.All(), "BalloonDecor", &NpcPlacematData::npcId),
              1);
    EXPECT_FALSE(CostumesManager::IsCostumeOwned("zinnet_sunhat")) << "a second prize";
  }
}

}  // namespace
}  // namespace game
