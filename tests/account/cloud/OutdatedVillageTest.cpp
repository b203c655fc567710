/*
 * Lets a sync bring news from another device while the village is open, and checks when the
 * village is opened anew and when it stays. Begin sets up a new player, WinElsewhere leaves
 * progress in the cloud that this device can't read yet, and HearOfIt then lets it be read, so
 * they are called in this order. A Village reference taken before the news turns false once that
 * village has been replaced.
 */
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "DevicesApartTest.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "online/server/Server.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

using Village = engine::Ref<CollectionPanesController>;

// The village is open when a sync tells it of levels that the player has won on another device.
class OutdatedVillageTest : public DevicesApartTest {
 protected:
  // Long enough for a village left alone to be replaced, and so also to show that one which must
  // stay does stay.
  static constexpr double kLeftAlone = 7;

  void Begin(int levelsWon) {
    // The number gives each call a player of its own, so no progress is carried over.
    Device().settings["GAMES_PLATFORM_PLAYER"] = "pia" + std::to_string(++players_);
    StartAsVeteran(levelsWon, [] {
      Record().wumpleberryFTUEShown = true;
      Record().placematPositions.Edit().emplace_back(NpcPlacematData::NewUniqueId(kBench), kBench,
                                                     kDefaultLocation, int2{34, 14}, false);
    });
  }
  // This device can't read it yet.
  void WinElsewhere(int levels = 1, const std::vector<NpcPlacematData>& built = {}) {
    AwaitSync();
    // What is changed below is set back from this copy after the upload, so the cloud is ahead
    // while the device looks untouched. A field changed here but not set back would give the news
    // away before HearOfIt.
    const VuvavedPlayerData before = Record();
    Record().highestLevelCompletedIndex += levels;
    Record().CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
    std::vector<NpcPlacematData>& placements = Record().placematPositions.Edit();
    placements.insert(placements.end(), built.begin(), built.end());
    VuvavedSaveService::Instance()->SyncPlayerData();
    AwaitSync();
    Record().highestLevelCompletedIndex = before.highestLevelCompletedIndex;
    Record().UnlockedCollectionLocations = before.UnlockedCollectionLocations;
    Record().placematPositions = before.placematPositions;
    Record().device.topics = before.device.topics;
    // Otherwise the device could read its own upload back too early.
    Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
  }
  void HearOfIt(bool isOwnGame) {
    // With another playerId the news replaces the open village as soon as it is left alone. With
    // the same one the village stays until it is next opened.
    if (!isOwnGame) Record().playerId = "who has begun anew";
    Mend();
    VuvavedSaveService::Instance()->SyncPlayerData();
    AwaitSync();
  }
  void AwaitSync() {
    Play().Frames(2);
    Play().WaitUntil(
        "the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; }, 30);
  }

  static int2 TileOf(const std::string& npcId) {
    for (const NpcPlacematData& placement : Record().placematPositions.All())
      if (placement.npcId == npcId) return placement.tilePosition;
    return int2::zero;
  }

  static constexpr char kBench[] = "GardenBenchDecor";

 private:
  int players_ = 0;
};

TEST_F(OutdatedVillageTest, OpensAnewOnlyOnceThePlayerLeavesItAlone) {
  AllowErrors("");
  eventsRun = true;
  const engine::Vec2 sky{270, 700};
  const std::string bench = std::string("PlacematNpc-") + kBench, store = "CoinStoreV2Popup(Clone)";
  // Each pastime is begun before the news and ended after it, and the village has to wait in
  // between.
  const struct {
    const char* name;
    std::function<void()> begin, end;
  } pastimes[] = {
      {"a finger moves it",
       [&] {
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
         Play().Wait(1);
         EXPECT_TRUE(Play().IsShown(store));
         Play().Back();
       }},
  };
  Begin(60);
  Visit();
  for (const auto& pastime : pastimes) {
    SCOPED_TRACE(pastime.name);
    PlayThrough();
    WinElsewhere();
    const Village village = CollectionPanesController::Instance();
    pastime.begin();
    HearOfIt(false);
    Play().Wait(2);
    Picture(pastime.name);
    EXPECT_TRUE(village);
    EXPECT_FALSE(shooter::LoadingScreen::IsLoading());
    // The index counts from zero and the tag names the level to play next: 60 levels won are index
    // 59, one more makes it 60, and the tag shows 62.
    EXPECT_EQ(Play().TextOf("Plain/Tag/Number"), std::to_string(Record().highestLevelCompletedIndex + 2));
    pastime.end();
    Play().Wait(kLeftAlone);
    EXPECT_FALSE(village);
  }
}

// Whom the other device has freed is met before the next level.
TEST_F(OutdatedVillageTest, ShowsWhatThePlayerHasDoneElsewhereWhenItOpensNext) {
  Begin(24);
  Visit();
  // The other device builds on the very tile where Zinnet stands, so the two are in each other's
  // way when the village opens.
  const int2 tile = TileOf("Zinnet");
  WinElsewhere(1, {{"FlowerBedDecor-tablet", "FlowerBedDecor", kDefaultLocation, tile, false}});
  const Village village = CollectionPanesController::Instance();
  HearOfIt(true);
  Play().Wait(kLeftAlone);
  EXPECT_TRUE(village);
  // The sync has ended, yet the record still has index 23 for the 24 levels won. The 25th is taken
  // over when the village loads, and the tag then shows 24 + 2 = 26.
  EXPECT_EQ(Record().highestLevelCompletedIndex, 23);
  EXPECT_FALSE(Play().IsShown("PlacematNpc-FlowerBedDecor"));

  shooter::LoadingScreen::LoadLevel("Collection");
  EXPECT_THAT(PlayThrough(), testing::Contains("WumpleInBubbleRewardSequencePopup"));
  Picture("done elsewhere");
  EXPECT_EQ(Play().TextOf("Plain/Tag/Number"), "26");
  EXPECT_TRUE(Play().IsShown("PlacematNpc-FlowerBedDecor"));
  EXPECT_EQ(TileOf("FlowerBedDecor"), tile) << "who stands there steps aside";
  EXPECT_EQ(LocationOf("TumboWumple"), kDefaultLocation);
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
  EXPECT_TRUE(village);
  // While the question is open the village doesn't count as left alone; the answer ends that, and
  // it is replaced.
  Play().Tap("NotificationSheet/Panel/Answers/Allow");
  Play().Wait(kLeftAlone);
  EXPECT_FALSE(village);
  // No popup at all follows, and so no request for a rating either.
  EXPECT_THAT(PlayThrough(), testing::IsEmpty());
}

}  // namespace
}  // namespace game
