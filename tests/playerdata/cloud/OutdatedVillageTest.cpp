/*
 * Checks what an open village does when a sync brings it progress from another device: what it
 * shows at once, what it holds back until the player is at rest, and when it gives way to a
 * village opened anew. On one device, Begin sets up the player, WinElsewhere puts newer progress
 * into the cloud while the local record goes back, and HearOfIt lets a sync read it.
 * OpenBeforeHearing does the same with two devices. Both refuse GetDataFromTable until the village
 * is open, so the news can't come too early. A Village reference taken beforehand turns false once
 * that village is gone.
 */
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "DevicesApartTest.h"
#include "content/placeables/CollectionLocationDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "online/server/Server.h"
#include "progression/levels/MaxPlayableLevel.h"
#include "village/hud/CollectionPanesController.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

using Village = engine::Ref<CollectionPanesController>;

// The village is open when a sync tells it of levels that the player has won on another device.
class OutdatedVillageTest : public DevicesApartTest {
 protected:
  // A wait without any touch. It has to be long enough for a village that is due to be replaced,
  // since the tests also take it as proof that one which is still there stays.
  static constexpr double kLeftAlone = 7;

  // Each call makes a new platform player, pia1, then pia2, so a test that begins twice doesn't
  // meet the cloud record of its first round. The bench is what the storage pastime puts away
  // later.
  void Begin(int levelsWon) {
    Device().settings["GAMES_PLATFORM_PLAYER"] = "pia" + std::to_string(++players_);
    StartAsVeteran(levelsWon, [] {
      Record().wumpleberryFTUEShown = true;
      Record().placematPositions.Edit().emplace_back(NpcPlacematData::NewUniqueId(kBench), kBench,
                                                     kDefaultLocation, int2{34, 14}, false);
    });
  }
  // This device can't read it yet.
  void WinElsewhere(int levels = 1, const std::vector<NpcPlacematData>& built = {}) {
    // A sync under way could still change the record, so it has to end before the copy is taken.
    AwaitSync();
    const VuvavedPlayerData before = Record();
    Record().highestLevelCompletedIndex += levels;
    Record().CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
    std::vector<NpcPlacematData>& placements = Record().placematPositions.Edit();
    placements.insert(placements.end(), built.begin(), built.end());
    VuvavedSaveService::Instance()->SyncPlayerData();
    AwaitSync();
    // Only the local record goes back, the cloud keeps the win. With 30 levels won the index is
    // 29: the cloud now has 30 and this device 29 again. What the upload didn't touch stays as it
    // is.
    Record().highestLevelCompletedIndex = before.highestLevelCompletedIndex;
    Record().UnlockedCollectionLocations = before.UnlockedCollectionLocations;
    Record().placematPositions = before.placematPositions;
    Record().copy.topics = before.copy.topics;
    // From here on no sync can read the win, until HearOfIt mends it.
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
  }
  // With isOwnGame false the local record takes another player id before it syncs, so it no longer
  // matches the one that WinElsewhere has uploaded. That is the case in which the village is
  // expected to be replaced; with true it stays.
  void HearOfIt(bool isOwnGame) {
    if (!isOwnGame) Record().playerId = "who has begun anew";
    Mend();
    VuvavedSaveService::Instance()->SyncPlayerData();
    AwaitSync();
  }
  // Both devices have the same game. The tablet's village is open before it can hear what the phone does
  // then.
  void OpenBeforeHearing(int levelsWon, const std::function<void()>& prepare,
                         const std::function<void()>& onPhone) {
    // The order carries the test: what prepare does is synced to both devices, what onPhone does
    // reaches only the cloud. Reads are refused after the phone's last sync and before the tablet
    // starts, so the tablet opens its village from its own save. The next Sync of the caller
    // brings the news.
    AllowErrors("");
    player = "wenla";
    Take("phone");
    MakeVeteran(levelsWon);
    // The day's gift counts as taken, so that it adds no popup and no coins to what the tests look
    // at.
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
    prepare();
    Visit();
    Sync();
    Take("tablet");
    Visit();
    Sync();
    Take("phone");
    onPhone();
    Sync();
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
    Take("tablet");
    Visit();
    Mend();
  }
  // The two frames give a sync that was just asked for the time to begin. Without them the flag
  // could still be false and the wait would be over at once.
  void AwaitSync() {
    Play().Frames(2);
    Play().WaitUntil(
        "the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; }, 30);
  }

  // The first placement of that npcId counts. If there is none the answer is int2::zero, just as
  // for one that stands on that tile.
  static int2 TileOf(const std::string& npcId) {
    for (const NpcPlacematData& placement : Record().placematPositions.All())
      if (placement.npcId == npcId) return placement.tilePosition;
    return int2::zero;
  }

  static constexpr char kBench[] = "GardenBenchDecor";

 private:
  int players_ = 0;
};

// Each pastime begins something that has to hold up the new village and ends it again. In between
// the news arrives: the old village must still be there, but already show the new level number.
// Once the pastime is over and nobody touches anything, it must go.
TEST_F(OutdatedVillageTest, OpensAnewOnlyOnceThePlayerLeavesItAlone) {
  AllowErrors("");
  eventsRun = true;
  const engine::Vec2 sky{270, 700};
  const std::string bench = std::string("PlacematNpc-") + kBench, store = "CoinStoreV2Popup(Clone)";
  const struct {
    const char* name;
    std::function<void()> begin, end;
  } pastimes[] = {
      {"a finger moves it",
       [&] {
         // The finger isn't lifted here. It stays down while the news arrives, until end releases
         // it.
         Play().Press(sky);
         Play().Move(sky + engine::Vec2{60, 0});
       },
       [&] { Play().Release(); }},
      {"a video plays",
       [&] {
         Play().WaitUntil("a video", [&] { return Play().IsShown("FreeCoinsButton"); });
         Play().Tap("FreeCoinsButton");
       },
       [&] { Play().Tap("CloseAd"); }},
      {"the sheet of events is open", [&] { Play().Tap("EventWallButton"); }, [&] { Play().Back(); }},
      {"an item flies into the storage",
       [&] {
         // The villager's view moves with its canvas, so the point to tap is reckoned from the
         // view: 30 units up its own y axis, turned into a place on the screen. The tap brings up
         // the StoreButton.
         engine::GameObject& view = Play().Find(bench);
         Play().TapAt(
             engine::RectTransform::Of(view).GetCanvas()->WorldToScreen(view.transform.ToWorld({0, 30})));
         Play().Wait(0.5);
         Play().Tap(bench + "/StoreButton");
       },
       [&] { EXPECT_NE(LocationOf(kBench), kDefaultLocation); }},
      {"the shop comes back after a harvest",
       [&] {
         Play().Tap("HarvestButton");
         Play().WaitUntil("the store", [&] { return Play().IsShown("StoreHarvestButton"); });
         Play().Wait(1.5);
         Play().Tap("StoreHarvestButton");
         Play().Wait(1.5);
         Play().TapAt({270, 480});
         Play().WaitUntil("the bush is picked", ArePopupsAtRest);
       },
       [&] {
         // No tap opens the shop here, it has to come back by itself. Only when Back has closed it
         // is the village left alone.
         Play().Wait(1);
         EXPECT_TRUE(Play().IsShown(store));
         Play().Back();
       }},
  };
  Begin(60);
  Visit();
  for (const auto& pastime : pastimes) {
    SCOPED_TRACE(pastime.name);
    // From the second round on the village has just been opened anew, so whatever it shows first
    // is played through before the next win.
    PlayThrough();
    WinElsewhere();
    // Taken anew in each round, as the village of the round before is gone by then.
    const Village village = CollectionPanesController::Instance();
    pastime.begin();
    HearOfIt(false);
    Play().Wait(2);
    Picture(pastime.name);
    EXPECT_TRUE(village);
    EXPECT_FALSE(shooter::LoadingScreen::IsLoading());
    // The index counts from zero and the tag names the next level, hence + 2: with index 29, 30
    // levels are won and level 31 is next.
    EXPECT_EQ(Play().TextOf("Plain/Tag/Number"), std::to_string(Record().highestLevelCompletedIndex + 2));
    pastime.end();
    Play().Wait(kLeftAlone);
    EXPECT_FALSE(village);
  }
}

TEST_F(OutdatedVillageTest, StaysAsItIsWhenThePlayersOwnGameGoesOnElsewhere) {
  Begin(30);
  Visit();
  WinElsewhere();
  const Village village = CollectionPanesController::Instance();
  HearOfIt(true);
  // 30 levels won are index 29, the win elsewhere makes it 30, and 30 + 2 is 32. The same village
  // shows it, without being replaced.
  EXPECT_EQ(Play().TextOf("Plain/Tag/Number"), "32");
  Play().Wait(kLeftAlone);
  EXPECT_TRUE(village);
}

TEST_F(OutdatedVillageTest, OffersNoLevelOnceTheLastIsWonElsewhere) {
  // Just one level is left to play, and WinElsewhere takes that one.
  Begin(MaxPlayableLevel::MaxLevelNumberIncludedWithClient - 1);
  Visit();
  EXPECT_TRUE(Play().IsShown("PlayButton"));
  WinElsewhere();
  HearOfIt(true);
  Picture("all levels are won");
  EXPECT_FALSE(Play().IsShown("PlayButton"));
  Play().Tap("AllLevelsButton");
  Play().Wait(1);
  EXPECT_TRUE(Play().IsShown("AllLevelsCompletedPopup(Clone)"));
}

TEST_F(OutdatedVillageTest, ShowsWhatThePlayerHasDoneElsewhereOnceTheyAreAtRest) {
  Begin(8);
  Visit();
  EXPECT_FALSE(Play().IsShown("NextLocation"));
  // The other device builds its flower bed on the very tile where Zinnet stands here, so the two
  // get into each other's way when the records meet.
  const int2 tile = TileOf("Zinnet");
  WinElsewhere(10, {{"FlowerBedDecor-tablet", "FlowerBedDecor", kDefaultLocation, tile, false}});
  // An open tab means that the player is busy. The bed may be in the record by then, but must not
  // appear until Back has closed the tab.
  CollectionPanesController::Instance()->HandleVuvavedTabClick();
  HearOfIt(true);
  Play().Wait(1);
  EXPECT_FALSE(Play().IsShown("PlacematNpc-FlowerBedDecor"));
  Play().Back();
  Play().Wait(1);
  Picture("built elsewhere");
  EXPECT_TRUE(Play().IsShown("PlacematNpc-FlowerBedDecor"));
  EXPECT_EQ(TileOf("FlowerBedDecor"), tile) << "who stands there steps aside";
  EXPECT_TRUE(Play().IsShown("NextLocation"));
  EXPECT_EQ(Play().TextOf("GoalButton/Bar/Progress"), "2/5");
}

// Past its level nobody would be freed any more.
TEST_F(OutdatedVillageTest, FreesWhomAVictoryElsewhereHasWonBeforeTheNextLevel) {
  // The player either taps play right after the news or waits. Both ways the freed villager has to
  // come first.
  for (const bool isPlayTapped : {true, false}) {
    SCOPED_TRACE(isPlayTapped);
    UseDevice(isPlayTapped ? "hasty" : "patient");
    Begin(24);
    Visit();
    WinElsewhere();
    HearOfIt(true);
    if (isPlayTapped) Play().Tap("PlayButton");
    Play().Wait(kLeftAlone);
    EXPECT_THAT(PlayThrough(), testing::Contains("WumpleInBubbleRewardSequencePopup"));
    EXPECT_EQ(LocationOf("TumboWumple"), kDefaultLocation);
    // 25 levels are won, so the next is 26. The tap on play hasn't led past it.
    EXPECT_EQ(Play().TextOf("Plain/Tag/Number"), "26");
  }
}

// On the phone he has got his house, and wants flowers since. Nothing else has changed there.
TEST_F(OutdatedVillageTest, AVillagerIsThankfulForWhatHeWantsNow) {
  const std::string villager = "TuvoWumple", house = "WumpleHousePinkDecor", flowers = "FlowerBedDecor";
  OpenBeforeHearing(
      30, [] { Record().AddWumpleBerries(5000); },
      [&] {
        VuvavedRequestService& requests = *VuvavedRequestService::Instance();
        // Had he wished for something else, the rest would prove nothing. A failure leaves only
        // this lambda, not the test.
        ASSERT_EQ(requests.TryGetWumpleDecorRequest(villager), house);
        requests.PayForRequest(villager, house, {});
        requests.AddWumpleDecorRequest(villager, flowers, kDefaultLocation);
      });
  Picture("he wants a house");
  Sync();
  Play().Wait(1);
  Picture("he wants flowers");
  // Counted after the sync, so that only the thanks for the flowers can add to it.
  const int coins = Record().GetCoins();
  // He may have strolled under a button of the hub.
  Play().Find("PlacematNpc-" + villager + "/RequestButton").Get<engine::Button>()->Click();
  Play().Wait(2);
  Picture("flowers are offered");
  Play().Tap("Confirm");
  Play().WaitUntil(
      "his thanks", [&] { return !Record().wumpleDecorRequests.Has(villager); }, 60);
  Picture("he is thankful");
  const DecorationData& bed = *WumpleDatabase::Instance()->TryGetDecorationData(flowers);
  // Reckoned from the data of the flowers, not of the house that he was seen to want before the
  // sync.
  EXPECT_EQ(Record().GetCoins(), coins + bed.coinBonus + bed.coinRewardValue);
  EXPECT_EQ(LocationOf(flowers), kDefaultLocation);
}

TEST_F(OutdatedVillageTest, NobodyHoldsUpCoinsThatAnotherDeviceHasTaken) {
  const std::string coins = "PlacematNpc-TuvoWumple/CoinButton";
  // A finished place whose coins nobody has taken makes the villager hold them up. Both devices
  // know it as finished, but only the phone marks the coins as taken, so the tablet shows them
  // until it syncs.
  OpenBeforeHearing(
      30,
      [] {
        Record().AddPlayerLocation(kDefaultLocation);
        Record().CompletePlayerLocationRequest(kDefaultLocation);
      },
      [] { Record().SetCoinsCollectedPlayerLocation(kDefaultLocation, true); });
  Play().WaitUntil(
      "his coins", [&] { return Play().IsShown(coins); }, 30);
  Picture("coins");
  Sync();
  Play().Wait(1);
  Picture("coins are taken");
  EXPECT_FALSE(Play().IsShown(coins));
}

TEST_F(OutdatedVillageTest, ShowsTheEventsThatAnotherDeviceHasReachedOnceThePlayerIsAtRest) {
  eventsRun = true;
  // At 12 levels the devices part; the phone alone goes on to 60, where the four events are
  // expected.
  OpenBeforeHearing(
      12, [] {},
      [this] {
        MakeVeteran(60);
        Visit();
      });
  const auto shown = [this] {
    Names names;
    for (const char* name : {"AreaChallengeButton", "MapButton", "ChooseOneButton", "SeasonalButton"})
      if (Play().IsShown(name)) names.push_back(name);
    return names;
  };
  // With a tab open the sync may bring the levels, but no event button may appear before Back.
  Play().Tap("DecorationsTab");
  Sync();
  Play().Wait(2);
  Picture("events wait");
  EXPECT_THAT(shown(), testing::IsEmpty());
  Play().Back();
  Play().Wait(2);
  Picture("events are shown");
  EXPECT_THAT(shown(), testing::SizeIs(4));
  EXPECT_THAT(PlayThrough(), testing::IsEmpty());
}

// Nobody has come home from a victory.
TEST_F(OutdatedVillageTest, WaitsForThePlatformsQuestionAndAsksForNoRating) {
  Device().settings["NOTIFICATION_PERMISSION"] = "";
  Begin(30);
  // Who starts the game for the first time isn't asked for stars.
  for (int start = 0; start < 2; ++start) {
    Restart();
    ReachPlay();
  }
  EnterWithoutSales();
  Play().WaitUntil(
      "the question", [this] { return Play().IsShown("NotificationSheet"); }, 20);
  WinElsewhere();
  const Village village = CollectionPanesController::Instance();
  HearOfIt(false);
  Play().Wait(kLeftAlone);
  Picture("question");
  // The question is still unanswered, so even a village that is left alone has to wait.
  EXPECT_TRUE(village);
  Play().Tap("NotificationSheet/Panel/Answers/Allow");
  Play().Wait(kLeftAlone);
  EXPECT_FALSE(village);
  // No popup may follow in the new village, so none that asks for a rating either.
  EXPECT_THAT(PlayThrough(), testing::IsEmpty());
}

}  // namespace
}  // namespace game
