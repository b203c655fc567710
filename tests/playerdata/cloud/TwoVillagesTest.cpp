/*
 * Plays one player's game on several devices in turn and checks that villagers, decorations, their
 * places, coins, boosters and lives come out right once the devices have synced. A test names its
 * `player`, begins on the phone, syncs, changes the record on one device after another and then
 * compares what the devices hold. The helpers act on `Record()`, the record of the device in use,
 * so the device has to be chosen before a change or a check. Where one device must not know of the
 * other's changes, the order of change, visit and sync is the very thing tested.
 */
#include "BubbleShooterFramework/data/LevelMetaDatabase.h"
#include "DevicesApartTest.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Canvas.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/DailyStarts.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/saving/CopySync.h"
#include "progression/missions/MissionService.h"
#include "story/links/Deeplinks.h"
#include "support/EventMaps.h"
#include "support/TestFolder.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

class TwoVillagesTest : public DevicesApartTest {
 protected:
  TwoVillagesTest() { hasNetworkApart = true; }

  // With nothing due.
  void BeginAtRest(int levelsWon) {
    BeginOnPhone();
    MakeVeteran(levelsWon);
    // Stamps the day's gift as just awarded, so it can't turn up in a later visit and blur what a
    // test counts. A test that moves the date on has the gift due again.
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
  }
  static void OwnAllVillagers() {
    const WumpleDatabase& database = *WumpleDatabase::Instance();
    for (const WumpleData& villager : database.GetAllVuvaved())
      Record().AddNpcToInventory(villager.id, database, false, kInventoryLocation, {});
  }
  // Villagers and decorations, each copy.
  static Names Owned() {
    // Repeated ids are kept, so a decoration owned twice makes the list longer and a comparison
    // fails. Sorting leaves the order in which things were placed out of the comparison.
    Names ids;
    for (const NpcPlacematData& placed : Record().placematPositions.All()) ids.push_back(placed.npcId);
    std::ranges::sort(ids);
    return ids;
  }
  // Each device is given something by `take`, the same as the other, and the player has that once.
  void ExpectOnceWhatBothAreGiven(const std::function<void()>& take, const std::string& firstBack) {
    // `take` runs once on each device, and the owned list is noted after each run. If a device
    // starts with 5 things and is given 1, both lists must hold the same 6, and after the devices
    // meet there must still be 6, not 7. The check against `before` keeps the test from passing
    // when nothing was given at all. The gains must likewise count once: `both` equals the phone's
    // own, not the sum of the two.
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
  // The id must be in the record of the device in use, as the result of the search is dereferenced
  // without a check. The reference goes through `Edit()`, so writes to it change the record
  // itself.
  static NpcPlacematData& Thing(const std::string& uniqueId) {
    return *std::ranges::find(Record().placematPositions.Edit(), uniqueId, &NpcPlacematData::uniqueNpcId);
  }
  static std::string PlaceOf(const std::string& uniqueId) {
    // The location decides first: a thing in storage reads "stored" whatever its tile says, so two
    // stored things compare as equal.
    const NpcPlacematData& thing = Thing(uniqueId);
    return thing.location == kInventoryLocation ? "stored" : thing.tilePosition.ToString();
  }
  static void PutUp(const std::string& uniqueId, int2 tile) {
    // Location and tile are set together, because `PlaceOf` ignores the tile of a thing that is
    // still in storage. Only the record changes here; the test has to save, visit or sync
    // afterwards for it to go further.
    Thing(uniqueId).location = kDefaultLocation;
    Thing(uniqueId).tilePosition = tile;
  }
  static void Store(const std::string& uniqueId) {
    Thing(uniqueId).location = kInventoryLocation;
    Thing(uniqueId).tilePosition = {};
  }
  // A bench and a cup that stand, and a well in storage.
  void BeginWithThings() {
    BeginAtRest(30);
    // All three start in storage with the id that `Thing` looks up, which is why they must be
    // added before `PutUp` is called. The well is left there, so tests can later tell a thing put
    // up for the first time from one that was moved.
    for (const auto& [id, npcId] :
         {std::pair{"bench", "GardenBenchDecor"}, {"well", "StoneWellDecor"}, {"cup", "GoldenCupDecor"}})
      Record().placematPositions.Edit().push_back({id, npcId, kInventoryLocation, {}, false});
    PutUp("bench", {34, 14});
    PutUp("cup", {34, 18});
    Sync();
    Sync();
    // The tablet syncs as well, so both devices start out with the same three things. The phone is
    // in use again on return; a test that needs the tablet must take it.
    Take("tablet");
    Sync();
    Take("phone");
  }

  // On the phone, which hasn't heard of the tablet's changes.
  void VisitBeforeTheSync(const std::function<void()>& change) {
    AllowErrors("");
    // Refusing the reading of the tables lets the village open with what the phone itself holds.
    // `change` runs before the visit, so the village already opens with it. The fault is lifted at
    // the end, and the caller's next `Sync` is the moment when the phone hears of the other
    // device.
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
    Take("phone");
    change();
    Visit();
    Mend();
  }

  // As if it had been played with a version that kept no notes of its syncs, or none of where things stood.
  // What it doesn't know of the cloud it keeps among the coins.
  void QuitOlderVersion(bool hadNotes, const std::function<void(VuvavedPlayerData&)>& play = {}) {
    // The user's id and the record are taken before `Quit`, and the altered copy is laid down as
    // that user's save after it, so the next start on this device reads the older form.
    const std::string user = VuvavedSaveService::Instance()->UserId();
    VuvavedPlayerData older = Record();
    // `syncs` is filled just for the call of `NoteSyncs` and emptied again before the save is
    // written, so these lines must keep their order.
    older.syncs = older.copy.others;
    CopySync::NoteSyncs(older);
    older.syncs = {};
    older.doneBook = {};
    // With notes, the sync points stay but lose what was done and where things stood. Without
    // notes the whole `copy` is replaced below, and the books and grantees go with it.
    for (SyncPoint& point : older.copy.points) point.done.reset(), point.places.reset();
    if (!hadNotes) {
      older.copy = {};
      older.boosterBook = older.livesBook = {};
      older.grantees = {};
    }
    // Runs after the notes are taken out, so what is won here reaches the save without any of the
    // newer bookkeeping. It changes the copy, not the record of the game that is still running.
    if (play) play(older);
    Quit();
    Prepare(engine::ToJson(older).Write(), user);
  }

  static constexpr int2 kElsewhere{25, 8};

  // Of two rolls, each for one of many decorations.
  static void WinBoxGame() {
    ChooseOneEventData event;
    // One stage of two rolls. The three reward tables are made the same below, so whichever of
    // them a roll draws from, the prize is one of these eight decorations. With eight to choose
    // from on each roll, two devices would seldom win the same pair by luck, so equal lists speak
    // for a choice that both make alike.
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
    // The reward is read before asking whether more rolls follow, so that of the last roll is
    // collected too. The loop's step runs before its test, which means `NextRoll` is also called
    // once after the last reward.
    for (bool isOver = false; !isOver; game.NextRoll()) {
      won.boosters.emplace_back(BoosterType::NPCUnlock, 1, game.rollReward.npcId);
      isOver = !game.ThereAreMoreRolls();
    }
    ChooseOneEventManager::StartRewardCollection(won);
  }

  static void SetMissions(const std::vector<int>& levels) {
    // Builds the list as JSON, with a comma before all but the first entry: {29} becomes
    // [{"isMissionLevel": true, "levelIndex": 29}], and no levels give an empty array.
    std::string missions;
    for (const int level : levels)
      missions += (missions.empty() ? "" : ",") + std::string(R"({"isMissionLevel": true, "levelIndex": )") +
                  std::to_string(level) + "}";
    LevelMetaDatabase::InitializeFrom("[" + missions + "]");
  }
};

TEST_F(TwoVillagesTest, ADecorationThatBothAreGivenOfflineStandsOnce) {
  // `owe` runs once before the devices part and is synced, so both start with the same thing due.
  // `take` then runs on each of them apart.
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
         // Sets the last collected mission back by one before the sync, so both devices have a
         // chest due. It is handed out on the visit, after `SetMissions` has made level 29 a
         // mission.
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
      // A player of its own for each way and order, such as "chestphone", keeps a run from meeting
      // what an earlier one has saved.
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

TEST_F(TwoVillagesTest, ABoxGameThatEachHasPaidForKeepsItsPrize) {
  player = "wenla";
  BeginAtRest(30);
  // One start is counted before the devices part, so the game that each plays apart is a further
  // one of the same day. Such games are separate wins: 40 coins on the phone and 40 on the tablet
  // make 80, unlike the shared gifts above, which count once.
  DailyStarts(Record()).CountStart();
  Sync();
  Sync();
  const Gains gains = PlayApart([] {
    DailyStarts(Record()).CountStart();
    ChooseOneEventManager::EventController()->StartEvent();
    RewardData won;
    won.boosters.emplace_back(BoosterType::CoinsSingle, 40, "");
    ChooseOneEventManager::StartRewardCollection(won);
  });
  EXPECT_EQ(gains.phone, 40);
  EXPECT_EQ(gains.both, 80);
}

// Past level 329 every other one gives a chest. The tablet has seen none of those before.
TEST_F(TwoVillagesTest, AMissionThatBothEndOfflineFreesOneVillager) {
  // Each pair is the mission that both devices end and the one collected before it. `mission + 1`
  // levels are won, so for 29 the player begins with 30.
  for (const auto [mission, before] : {std::pair{29, 24}, {334, 329}, {339, 334}, {344, 339}}) {
    player = "wenla" + std::to_string(mission);
    SCOPED_TRACE(player);
    BeginAtRest(mission + 1);
    SetMissions({329, 334, 339, 344});
    // The villager returned is dropped. What matters is that the phone has asked for an earlier
    // mission's villager and the tablet has not, and that both must still come to the same one for
    // `mission`.
    MissionService::GetNpcRewardForMission(before);
    Record().levelIndexOfLastCollectedMissionReward = before;
    Sync();
    Sync();
    ExpectOnceWhatBothAreGiven(
        [&] {
          // The mission is put at the head of the list because 29 is not among the later four. For
          // the others it merely stands there twice.
          SetMissions({mission, 329, 334, 339, 344});
          Visit();
        },
        "phone");
  }
}

// The other device gets something new meanwhile.
TEST_F(TwoVillagesTest, ThingsStandWhereTheyWerePutLast) {
  const auto places = [] { return Names{PlaceOf("well"), PlaceOf("bench"), PlaceOf("cup")}; };
  for (const bool isPhones : {true, false}) {
    for (const std::string first : {"phone", "tablet"}) {
      player = std::string(isPhones ? "phone's" : "tablet's") + first;
      SCOPED_TRACE(player);
      BeginWithThings();
      bool isMoversTurn = isPhones;
      Names expected;
      PlayApart(
          [&] {
            // The phone has the first turn apart. `exchange` hands back the old value and flips
            // it, so with `isPhones` true the first call moves things and the second adds a
            // balloon; with false it is the other way round. `expected` is noted straight after
            // the move, on the device that made it.
            if (std::exchange(isMoversTurn, !isMoversTurn)) {
              PutUp("well", kElsewhere);
              Store("bench");
              PutUp("cup", {28, 20});
              expected = places();
            } else {
              Record().AddNpcToInventory("BalloonDecor", *WumpleDatabase::Instance(), true,
                                         kInventoryLocation, {});
            }
            VuvavedSaveService::Instance()->Save(false);
          },
          first);
      EXPECT_EQ(places(), expected);
      // The other device is checked too, so agreement can't come from one of them simply keeping
      // its own arrangement.
      Take(first == "phone" ? "tablet" : "phone");
      EXPECT_EQ(places(), expected);
    }
  }
}

TEST_F(TwoVillagesTest, ThingsStandWhereTheyWerePutLastThoughTheOtherDeviceWasOnAnotherServer) {
  // Declared before the server that keeps its data there, so it is destroyed after it.
  const engine::TestFolder folder;
  online::Server friends(
      {.folder = folder.Path("friends"), .services = online::AllServicesWithTestAccounts()});
  player = "wenla";
  BeginWithThings();
  // The well's move is synced to the second server alone, and the bench's to the first alone. When
  // the phone comes back to the first server, each side holds one new place and one outdated one,
  // and both new places must win.
  TakeTo(friends, "phone");
  Sync();
  PutUp("well", kElsewhere);
  Sync();
  Take("tablet");
  PutUp("bench", {33, 8});
  Sync();
  TakeTo(Servers(), "phone");
  Sync();
  EXPECT_EQ(PlaceOf("bench"), int2(33, 8).ToString());
  EXPECT_EQ(PlaceOf("well"), kElsewhere.ToString());
}

// The tablet is updated, and its village open before it syncs.
TEST_F(TwoVillagesTest, AfterAnUpdateADeviceUndoesNothing) {
  const auto nothing = [] {};
  const auto moveBench = [] { PutUp("bench", kElsewhere); };
  const auto moveCup = [] { PutUp("cup", {28, 20}); };
  const auto win = [] { Record().AddCoins(30); };
  const std::string moved = kElsewhere.ToString(), cup = int2(34, 18).ToString();
  const std::string movedCup = int2(28, 20).ToString();
  // `withOlderVersion` runs on the tablet before it quits, `onPhone` two days later, and
  // `afterUpdate` on the updated tablet while it still can't read the cloud. In "arranged last"
  // the phone only wins coins, so the tablet's earlier move of the bench must outlast the phone's
  // later sync. In "arranged since" the bench moved on the phone and the cup moved on the tablet
  // must both stand.
  const struct {
    const char* name;
    bool hadNotes;
    std::function<void()> withOlderVersion, onPhone, afterUpdate;
    Names places;
  } cases[] = {{"opened", false, nothing, moveBench, nothing, {moved, cup}},
               {"opened with notes", true, nothing, moveBench, nothing, {moved, cup}},
               {"arranged last", false, moveBench, win, nothing, {moved, cup}},
               {"arranged since", true, nothing, moveBench, moveCup, {moved, movedCup}}};
  for (const auto& each : cases) {
    player = each.name;
    SCOPED_TRACE(player);
    BeginWithThings();
    Take("tablet");
    each.withOlderVersion();
    QuitOlderVersion(each.hadNotes);

    // Two days on, the day's gift is due again. The phone visits before `wealth` is measured, and
    // the tablet is later shown the gift without having heard of the phone. The totals must
    // nevertheless stay at what the phone had.
    SetDate((Now() + engine::TimeSpan::FromDays(2)).Format(engine::kIsoPattern));
    Take("phone");
    Visit();
    each.onPhone();
    Record().boosterInventory.Add(BoosterType::SuperFill, 10);
    Record().StampBoosterInventory();
    HeartService::Any().AddExtraHeart(3);
    Sync();
    const int wealth = Wealth(), lives = Record().hearts + Record().extraHearts;

    AllowErrors("");
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
    Take("tablet");
    // Comes before the visit and before the fault is lifted, so the tablet makes this move without
    // knowing what the phone has done since.
    each.afterUpdate();
    EXPECT_THAT(Visit(), testing::Contains("RewardSequencePopup")) << "the day's gift";
    Mend();
    for (const char* device : {"tablet", "phone", "tablet"}) {
      if (device == std::string("phone")) Take(device);
      Sync();
      EXPECT_THAT(each.places, testing::ElementsAre(PlaceOf("bench"), PlaceOf("cup")));
      EXPECT_EQ(Wealth(), wealth);
      EXPECT_EQ(Record().hearts + Record().extraHearts, lives);
    }
  }
}

// Each device wins apart, the tablet with an older version, and is then updated.
TEST_F(TwoVillagesTest, WhatAnOlderVersionHasWonLastStaysAfterTheUpdate) {
  AllowErrors("");  // The tablet has no network for a while.
  const auto win = [](VuvavedPlayerData& record, int boosters) {
    record.boosterInventory.Add(BoosterType::SuperFill, boosters);
    record.StampBoosterInventory();
  };
  const struct {
    // The wins of both devices must add up whichever came last: with 5 boosters on the phone and
    // 10 on the tablet, each must end with 15 more than at the start, and with 1 + 3 = 4 more
    // lives. In the first case the phone wins nothing but syncs last, and the tablet's 10 must not
    // be lost to that.
    const char* name;
    int boostersOnPhone, livesOnPhone;
    bool isPhoneLast;
  } cases[] = {{"the phone is only opened", 0, 0, true},
               {"the phone wins last", 5, 1, true},
               {"the tablet wins last", 5, 1, false}};
  for (const auto& each : cases) {
    player = each.name;
    SCOPED_TRACE(player);
    BeginWithThings();
    const int boosters = Record().boosterInventory.GetQuantity(BoosterType::SuperFill);
    const int lives = Record().hearts + Record().extraHearts;
    const auto playOnPhone = [&] {
      Take("phone");
      if (each.boostersOnPhone > 0) win(Record(), each.boostersOnPhone);
      HeartService::Any().AddExtraHeart(each.livesOnPhone);
      Sync();
    };
    Take("tablet");
    // When the phone goes first, the tablet must be offline before it starts. Otherwise it could
    // fetch the phone's wins, and the older save would already contain them.
    if (!each.isPhoneLast) playOnPhone(), UseDevice("tablet of " + player).isOnline = false, StartToPlay();
    QuitOlderVersion(false, [&](VuvavedPlayerData& older) {
      win(older, 10);
      older.extraHearts += 3;
      GrantUnlimited(older, engine::TimeSpan::FromHours(2));
    });
    // `Device()` is still the tablet here, so this must stay ahead of `playOnPhone`, which takes
    // the phone.
    Device().isOnline = true;
    if (each.isPhoneLast) playOnPhone();
    for (const char* device : {"tablet", "phone", "tablet"}) {
      Take(device);
      Sync();
      EXPECT_EQ(Record().boosterInventory.GetQuantity(BoosterType::SuperFill),
                boosters + 10 + each.boostersOnPhone);
      EXPECT_EQ(Record().hearts + Record().extraHearts, lives + 3 + each.livesOnPhone);
      // Compared with a margin, since unlimited lives run down while the test plays.
      EXPECT_NEAR(UnlimitedLeft(Record()).TotalHours(), 2, 0.1);
    }
  }
}

// The tablet and the laptop have each won with an older version, and are updated one after the other.
TEST_F(TwoVillagesTest, WhatTwoOlderVersionsHaveWonAddsUpAfterTheirUpdates) {
  const auto win = [](VuvavedPlayerData& record, int boosters, int lives, int hours) {
    record.boosterInventory.Add(BoosterType::SuperFill, boosters);
    record.StampBoosterInventory();
    record.extraHearts += lives;
    if (hours > 0) GrantUnlimited(record, engine::TimeSpan::FromHours(hours));
  };
  for (const bool hadSome : {false, true}) {
    for (const std::string first : {"tablet", "laptop"}) {
      player = first + (hadSome ? " of a rich player" : " of a poor player");
      SCOPED_TRACE(player);
      BeginWithThings();
      if (hadSome) {
        // Synced before the starting amounts are read, so these 3 boosters and 1 life belong to
        // `boosters` and `lives`. The 2 hours are not part of either and come back in the last
        // check.
        win(Record(), 3, 1, 2);
        Sync();
      }
      const int boosters = Record().boosterInventory.GetQuantity(BoosterType::SuperFill);
      const int lives = Record().hearts + Record().extraHearts;
      // Both devices sync first, so the two older saves grow from the same amounts and differ by
      // their own wins alone.
      for (const char* device : {"tablet", "laptop"}) {
        Take(device);
        Sync();
      }
      for (const char* device : {"tablet", "laptop"}) {
        Take(device);
        const bool isTablet = device == std::string("tablet");
        QuitOlderVersion(
            false, [&](VuvavedPlayerData& older) { isTablet ? win(older, 10, 3, 1) : win(older, 7, 2, 0); });
        // Moves the clock on after each device, so the two don't quit at the same moment.
        SetDate((Now() + engine::TimeSpan::FromMinutes(1)).Format(engine::kIsoPattern));
      }
      Meet(first);
      Take(first == "tablet" ? "laptop" : "tablet");
      Sync();
      Take("phone");
      Sync();
      // The tablet's 10 boosters and the laptop's 7 make 17, and 3 lives and 2 make 5. Only the
      // tablet wins unlimited time: 1 hour, or 3 with the 2 that a rich player had. The margin of
      // 0.1 hours is 6 minutes, which leaves room for the two minutes the clock was moved.
      EXPECT_EQ(Record().boosterInventory.GetQuantity(BoosterType::SuperFill), boosters + 17);
      EXPECT_EQ(Record().hearts + Record().extraHearts, lives + 5);
      EXPECT_NEAR(UnlimitedLeft(Record()).TotalHours(), hadSome ? 3 : 1, 0.1);
    }
  }
}

// The phone's village is open, and somebody stands where the tablet has put up the well. Something else may
// show it before the player is at rest.
TEST_F(TwoVillagesTest, WhatAnotherDeviceHasPutUpIsSeenWithTheSync) {
  for (const bool isShownEarly : {false, true}) {
    player = isShownEarly ? "wenla" : "orrin";
    SCOPED_TRACE(player);
    BeginWithThings();
    Take("tablet");
    PutUp("well", kElsewhere);
    PutUp("bench", {33, 8});
    Sync();
    VisitBeforeTheSync([] {});
    Picture("before-" + player);
    // Set once the village is open and before the sync, so the well arrives on ground that is
    // already taken. It must still be shown, and keep its tile in the record.
    Thing("TuvoWumple").tilePosition = kElsewhere;
    if (isShownEarly) Play().Tap("DecorationsTab");
    Sync();
    PlacematViewModel& mat = *engine::FindFirst<PlacematViewModel>();
    if (isShownEarly) mat.AddMissingNpcViewModels();
    Play().Wait(1);
    Picture("after-" + player);
    ASSERT_TRUE(mat.GetUniqueNpc("well"));
    EXPECT_EQ(PlaceOf("well"), kElsewhere.ToString());
    const auto bench = mat.GetUniqueNpc("bench");
    // The record alone wouldn't tell whether the open village had moved the bench on screen, so
    // the place it is shown at is turned back into a tile. That needs the bench's own tile size.
    EXPECT_EQ(mat.GetTilePositionFromLocalPosition(
                  bench->PlacematLocalPosition(),
                  WumpleDatabase::Instance()->GetBasePlaceableData("GardenBenchDecor").tileSize),
              int2(33, 8));
  }
}

TEST_F(TwoVillagesTest, ThingsMovedToTheSameGroundPartAtOnceAndStayThere) {
  player = "wenla";
  BeginWithThings();
  PutUp("well", {33, 8});
  Sync();
  Take("tablet");
  PutUp("well", kElsewhere);
  Sync();
  // The cloud has the well at `kElsewhere` by now, while the phone still knows it at {33, 8}, so
  // putting the bench there looks free to the phone. The clash appears with the next sync. Which
  // of the two gives way is left open; the test asks that they differ, and that both devices keep
  // the same places from then on.
  VisitBeforeTheSync([] { PutUp("bench", kElsewhere); });
  Sync();
  Play().Wait(1);
  Picture("parted");
  const std::vector<std::string> places{PlaceOf("bench"), PlaceOf("well")};
  EXPECT_NE(places.front(), places.back());
  Sync();
  for (const char* device : {"tablet", "phone"}) {
    Take(device);
    Visit();
    Picture(std::string("parted-") + device);
    EXPECT_THAT(places, testing::ElementsAre(PlaceOf("bench"), PlaceOf("well")));
  }
}

// The tablet has stored it, and the phone hears of that while the player holds it.
TEST_F(TwoVillagesTest, WhatThePlayerPutsDownStandsThereThoughItWasStoredMeanwhile) {
  player = "wenla";
  BeginWithThings();
  Take("tablet");
  Store("bench");
  Sync();
  VisitBeforeTheSync([] {});
  engine::GameObject& bench = Play().Find("PlacematNpc-GardenBenchDecor");
  // A point a little off the bench's origin, taken from its own space through the world to the
  // screen, since presses are given in screen positions.
  const engine::Vec2 seat =
      engine::RectTransform::Of(bench).GetCanvas()->WorldToScreen(bench.transform.ToWorld({0, 25}));
  Play().Press(seat);
  Play().Frames(25);
  Play().Move(seat + engine::Vec2{-90, -30});
  Play().Frames(2);
  // Must fall between press and release: the news that the bench was stored arrives while it is
  // held. Putting it down is then the later act and has to win, here and, after the next syncs, on
  // the tablet.
  Sync();
  Play().Release();
  Play().Wait(2);
  Picture("put-down");
  const std::string place = PlaceOf("bench");
  EXPECT_NE(place, "stored");
  EXPECT_TRUE(Play().IsShown("PlacematNpc-GardenBenchDecor"));
  Sync();
  Take("tablet");
  Sync();
  EXPECT_EQ(PlaceOf("bench"), place);
}

TEST_F(TwoVillagesTest, PlayersWhoShareAPhoneFreeTheSameOnTheirOwnTablets) {
  AllowErrors("");
  for (const char* name : {"wenla", "orrin", "ilva"}) {
    player = name;
    std::vector<std::string> freed;
    // The phone has the same name for all three players and so carries over what earlier ones left
    // on it, while each tablet belongs to one player. The villager for mission 29 must not depend
    // on that, so the two are compared within each player, not between players.
    for (const std::string& device : {std::string("phone"), player + "'s tablet"}) {
      // Set before the game starts, so it starts as this player.
      UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = player;
      StartToPlay();
      MakeVeteran(30);
      freed.push_back(MissionService::GetNpcRewardForMission(29));
    }
    EXPECT_EQ(freed.front(), freed.back()) << player;
  }
}

}  // namespace
}  // namespace game
