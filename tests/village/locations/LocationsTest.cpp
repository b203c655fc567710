/*
 * Plays the village through its screen and checks the player record behind it: travelling between
 * locations, completing one by building its mandatory decorations, and visiting a friend's
 * village. A test starts the game at a chosen level, often edits the record in a callback first,
 * then taps, waits, and compares what is shown with what the record holds. Completion tests put
 * decorations straight into the record and then call OnDecorationBuild, which sets off the popups,
 * the chest and the dialogue. Friend tests need the friend scene open before a record can be
 * handed to its controller.
 */
#include <algorithm>
#include <map>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "account/backend/PfProfile.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "account/players/PfUserDataClass.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/ScrollView.h"
#include "engine/resources/Template.h"
#include "foundation/protection/Encryption.h"
#include "foundation/texts/Localization.h"
#include "online/backend/service/PlayerCall.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/saving/RecordMerge.h"
#include "progression/rewards/RewardSystemService.h"
#include "story/cinematics/CinematicDatabase.h"
#include "support/Crowd.h"
#include "support/CutOffTexts.h"
#include "support/VillageFlowTest.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/parts/CollectionHudCounters.h"
#include "village/locations/CollectionFriendController.h"
#include "village/locations/CollectionView.h"
#include "village/locations/LocationBackground.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

using engine::FindFirst;
using engine::TimeSpan;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Shared steps for the location tests. Place only changes the record, while Build also tells the
// panes controller, so a test that uses Place alone sees no celebration until it calls
// OnDecorationBuild itself.
class LocationsTest : public VillageFlowTest {
 protected:
  static Names Mandatory(const std::string& location = kDefaultLocation) {
    return LocationManager::Instance()->GetLocationDecorationSet(location)->mandatoryDecorations;
  }
  static void Place(const std::string& id, const std::string& location = kDefaultLocation) {
    // The number of things already placed picks the cell, four to a row, so that decorations don't
    // land on each other. With 5 placed, the next goes to x = 20 + 1 * 5 = 25 and y = 1 * 6 = 6.
    const int count = static_cast<int>(Record().placematPositions.All().size());
    Record().AddNpcToInventory(id, *WumpleDatabase::Instance(), true, location,
                               {20 + count % 4 * 5, count / 4 * 6});
  }
  // As the pane does with what is bought.
  void Build(const std::string& id) {
    // OnDecorationBuild is expected to clear this flag again, so it has to be set before the call
    // for that to be seen.
    CollectionPanesController::Instance()->isPlacingDecoration = true;
    Place(id);
    CollectionPanesController::OnDecorationBuild(id, false);
  }
  // Empty while there is none.
  static std::string Landscape() {
    // Cuts the name at the first bracket, so "gymLocation(Clone)" gives "gymLocation". A name
    // without a bracket stays whole, because find then returns npos.
    const auto* shown = FindFirst<LocationBackground>();
    return shown ? shown->Object().Name().substr(0, shown->Object().Name().find('(')) : "";
  }
  void Travel(const std::string& arrow) {
    // PlayThrough returns the popups it met on the way. An ordinary trip must bring none, so this
    // helper doesn't suit a trip that should end in a dialogue.
    Play().Tap(arrow);
    EXPECT_THAT(PlayThrough(), IsEmpty());
  }
};

TEST_F(LocationsTest, EveryLocationIsWhole) {
  // The loop below walks to all the locations with the arrow, so the level has to be high enough
  // to have them all open.
  StartInVillage(2300);
  const WumpleDatabase& npcs = *WumpleDatabase::Instance();
  const auto dialogues = engine::Load<CinematicDatabase>("CinematicDatabase");
  const auto& table = CollectionLocationDatabase::Instance();
  ASSERT_EQ(table.GetAllLocations().size(), 9u);
  for (const CollectionLocationData& location : table.GetAllLocations()) {
    SCOPED_TRACE(location.Id);
    const LocationConfigData config = *LocationManager::Instance()->GetLocationConfigData(location.Id);
    // An id that the database doesn't know is compared as itself. It can't equal the location's
    // id, so the failure message names the missing decoration.
    for (const std::string& id : Mandatory(location.Id))
      EXPECT_EQ(npcs.HasDecorationData(id) ? npcs.TryGetDecorationData(id)->npcUnlockLocation : id,
                location.Id);
    EXPECT_EQ(LocationOf(config.keyWumple->id), location.Id);
    EXPECT_TRUE(npcs.HasWumpleData(config.storyWumple->id));
    EXPECT_GE(config.rewardConfig->collectCooldown, 24) << "Counted from midnight, less pays without end";
    // The level asked for is never below 2: a location required at 3 asks with max(1, 2) = 2, one
    // required at 10 asks with 8.
    EXPECT_TRUE(RewardSystemService::Instance()->GetWeightedRandomRewardFromPool(
        std::max(location.RequiredLevelNumber - 2, 2), config.rewardConfig->completionRewardPool));
    EXPECT_TRUE(dialogues->GetCinematicData(location.CinematicId));
    EXPECT_TRUE(engine::Load<engine::Sprite>("CollectionBackgrounds_Thumbs/" + location.ThumbnailFilename));
    EXPECT_TRUE(Localization::HasTextId(
        table.GetThemeData(table.GetThemeByLocationId(location.Id))->NameLocalizationId));

    // Nothing here jumps to the location. The check holds only while the arrows follow the order
    // of the table and the table begins with the default location.
    EXPECT_EQ(Landscape(), location.Id);
    EXPECT_EQ(Play().TextOf("LocationName"), Localization::GetText(location.NameLocalizationId));
    EXPECT_TRUE(FindFirst<PlacematViewModel>()->GetUniqueNpc(config.keyWumple->id));
    // Set to anything, even to an empty text, the variable turns the pictures on, as only its
    // presence is tested.
    if (std::getenv("VALLEY_PICTURES")) Picture(location.Id);
    Travel("NextLocation");
  }
  // The ninth tap, made at the last location, has to wrap round to the first. One step back from
  // there must wrap the other way, and the saved record must have followed.
  EXPECT_EQ(Landscape(), kDefaultLocation);
  Travel("PreviousLocation");
  EXPECT_EQ(SavedRecord()["cCLId"].AsText(), "forestLocation");
}

TEST_F(LocationsTest, LocationsUnlockWithTheLevelThatIsNext) {
  Start("");
  CollectionLocationDatabase table;
  // "b" and "c" share a level on purpose, to tell the lookups apart. Levels are asked for by
  // index, and a location opens when its number is at most index + 2: index 0 reaches 2 and opens
  // "a", index 1 reaches 3 and opens the others.
  table.m_locations = {{.Id = "a", .RequiredLevelNumber = 2},
                       {.Id = "b", .RequiredLevelNumber = 3},
                       {.Id = "c", .RequiredLevelNumber = 3}};
  table.m_themes = {{.Id = "theme", .locationIds = {"gone", "b"}}};
  EXPECT_THAT(table.GetUnlockedLocations(0), ElementsAre("a"));
  // Index -1 reaches only 1, below the lowest number, so an empty location comes back. This must
  // happen without an error, since the list at the end allows just one.
  EXPECT_EQ(table.GetLocationAtLevelIndex(-1).Id, "");
  // Of two locations on the same level, this lookup gives the first, and the one after it gives
  // the last.
  EXPECT_EQ(table.TryGetLocationUnlockedAtLevelIndex(1)->Id, "b");
  EXPECT_EQ(table.GetLocationAtLevelIndex(1).Id, "c");
  // An unknown id keeps its place as an empty entry instead of being dropped, which is why the
  // joined text starts with the comma.
  const auto inTheme = table.GetLocationsDataInTheme("theme");
  EXPECT_EQ(inTheme.at(0).Id + "," + inTheme.at(1).Id, ",b");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Cannot find LocationData for locationId gone")));
}

TEST_F(LocationsTest, ADownloadedTableReplacesTheBuiltInOneUnlessItIsCutOff) {
  const std::string served = Encryption::Encrypt(
      R"([{"locationId": "villageLocation", "decorationSet": {"mandatoryDecorations": ["BeehiveDecor"]}}])");
  // Half of the encrypted text can't be read as a table. The game must report the file and go on
  // with the built-in locations, where the pink house is mandatory.
  Serve("Production/LocationConfigDatabase.json", served.substr(0, served.size() / 2));
  StartToPlay();
  Play().Wait(5);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("LocationConfigDatabase.json")));
  EXPECT_TRUE(LocationManager::Instance()->IsMandatoryDecoration("WumpleHousePinkDecor"));

  Serve("Production/LocationConfigDatabase.json", served);
  UseDevice("tablet");
  StartInVillage(16);
  // Exactly one decoration: the downloaded entry takes the place of the built-in one and isn't
  // merged with it.
  EXPECT_THAT(Mandatory(), ElementsAre("BeehiveDecor"));
  // It has no villagers, and knows nothing of the gym.
  Travel("NextLocation");
  EXPECT_EQ(Play().TextOf("GoalHud/GoalButton/Bar/Progress"), "");
}

TEST_F(LocationsTest, AHarvestCycleEndsAtTheFirstStartAfterItsHours) {
  StartAsVeteran(5, [] { Record().SetCoinsCollectedPlayerLocation(kDefaultLocation, true); });
  // An offset is added to the date the pass before has set, so they add up: 11 hours after the
  // start, then 37 hours before it, then 13 hours after it. A clock that was put back must not end
  // the cycle. The date changes while the game is closed, because the cycle is looked at on
  // starting.
  for (auto [hours, isCollected] : {std::pair{11, true}, {-48, true}, {50, false}}) {
    Quit();
    SetDate((Now() + TimeSpan::FromHours(hours)).Format(engine::kIsoPattern));
    Start("");
    EXPECT_EQ(Record().GetPlayerLocation(kDefaultLocation)->mainWumpleCollected, isCollected) << hours;
  }
}

TEST_F(LocationsTest, TheWayLeadsThroughBlackAndNeverEmptiesTheRecordsLocation) {
  StartInVillage(16);
  const auto& black = *FindFirst<CollectionView>()->Object().Find("Blackout")->Get<engine::ImageView>();
  int zoneChanges = 0;
  CollectionView::OnZoneChange.Add([&] { ++zoneChanges; });
  Play().Tap("NextLocation");
  // The arrow goes at once, so a second tap can't begin another trip during the first.
  EXPECT_FALSE(Play().IsShown("NextLocation"));
  // The expectation inside runs on each poll, not just on the last one. The record must therefore
  // name the gym from the first look on, while the old landscape may still be standing.
  Play().WaitUntil("the gym is shown", [&] {
    EXPECT_EQ(Record().CurrentCollectionLocationId, "gymLocation");
    return Landscape() == "gymLocation";
  });
  // The landscape is swapped only under full black, and the villagers come later, so neither
  // change is seen by the player.
  EXPECT_EQ(black.GetColor().a, 1);
  EXPECT_THAT(FindFirst<PlacematViewModel>()->NpcViewModels(), IsEmpty());
  EXPECT_TRUE(Play().IsShown("Travelling"));
  PlayThrough();
  EXPECT_FALSE(black.IsEnabled());
  EXPECT_EQ(zoneChanges, 1);

  // The ground stays under the feet, the sky lags behind.
  auto x = [&](const char* name) { return Play().Find(name).transform.Position().x; };
  const float items = x("Items"), ground = x("Ground"), sky = x("Sky");
  FindFirst<PlacematViewModel>()->ScrollRect()->SetNormalizedPosition({0, 0});
  Play().Frames(1);
  const float moved = x("Items") - items;
  // Without real movement the two comparisons below would prove nothing, so the test stops here.
  // If the items move by 100, the ground must move by 100 within 0.01 and the sky by less than 50.
  ASSERT_GT(moved, 1);
  EXPECT_NEAR(x("Ground") - ground, moved, 0.01);
  EXPECT_LT(x("Sky") - sky, moved / 2);
}

TEST_F(LocationsTest, AnArrowTappedAtTheEndOfAWayLeadsOn) {
  StartInVillage(60);
  const std::string start = Record().CurrentCollectionLocationId;
  Play().Tap("NextLocation");
  // Lets the trip get under way before the arrow is looked for again.
  Play().Wait(0.2);
  Play().WaitUntil("the arrows are back", [&] { return Play().IsShown("NextLocation"); });
  // Clicks the button itself in the moment it is back, when the end of the first trip may still be
  // running.
  Play().Find("NextLocation").Get<engine::Button>()->Click();
  Play().Wait(6);
  // A second trip must not come round to the start again, so level 60 has to have at least three
  // locations open. Whichever trip won, the record and the landscape must agree once things are
  // quiet.
  EXPECT_NE(Record().CurrentCollectionLocationId, start);
  EXPECT_EQ(Landscape(), Record().CurrentCollectionLocationId);
}

TEST_F(LocationsTest, WhereTheArrowsHaveLedNoCardHasALock) {
  // Both lists are emptied, so a card can only be open because of the trips made below.
  StartInVillage(30, [] {
    Record().locationsSeenInventory.clear();
    Record().locationsSeenFirstTimeInventory.clear();
  });
  const auto isCardOpen = [this](const std::string& card) {
    Play().Tap("LocationsTab");
    Play().WaitUntil("the places", [&] { return Play().IsShown(card); });
    constexpr int kSeen = 3;
    const bool isOpen = Play().Find(card).Get<engine::Animator>()->GetInt("State") == kSeen;
    // The tab has to be closed, and given time for it, before the next Travel can tap an arrow.
    Play().Back();
    Play().Wait(1);
    return isOpen;
  };
  Travel("NextLocation");
  EXPECT_TRUE(isCardOpen(kDefaultLocation));
  // Empties only one of the two lists. The other stays as the first trip left it, and the gym's
  // card must be open all the same.
  Record().locationsSeenFirstTimeInventory.clear();
  Travel("PreviousLocation");
  EXPECT_TRUE(isCardOpen("gymLocation"));
}

TEST_F(LocationsTest, WithoutItsBundleALocationLacksOnlyItsLandscape) {
  AllowErrors("Failed to fetch manifest");
  Spoil(online::Fault::Refuse, {.service = "content"});
  StartInVillage(16, [] {
    // Opens the beach ahead of its level. PreviousLocation wraps from the default location to the
    // far end, so a single tap leads there.
    for (auto* places : {&Record().UnlockedCollectionLocations, &Record().RewardedDecorationLocations})
      places->push_back("beachLocation");
  });
  Travel("PreviousLocation");
  // The missing landscape is reported, yet the villagers stand in their places and a level can
  // still be entered.
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("null CurrentParallaxPrefab")));
  EXPECT_EQ(Landscape(), "");
  EXPECT_TRUE(FindFirst<PlacematViewModel>()->GetUniqueNpc("CorraWumple"));
  Picture("WithoutLandscape");
  EnterLevel();
}

TEST_F(LocationsTest, TheLastMandatoryDecorationBringsPartyChestAndDialogue) {
  StartInVillage(12, [] {
    // The first decoration is placed three times but counts once. Six things placed make four
    // different ones of the five, hence "4/5".
    for (int index : {0, 0, 0, 1, 2, 3}) Place(Mandatory()[index]);
  });
  const char* progress = "GoalHud/GoalButton/Bar/Progress";
  EXPECT_EQ(Play().TextOf(progress), "4/5");
  // With this flag set, the decoration no longer counts towards the goal, though it is still in
  // the record: 4 falls to 3.
  FindFirst<PlacematViewModel>()->GetNpcOfType(Mandatory()[3])->SetNpcFinishedStorageAnimation(true);
  EXPECT_EQ(Play().TextOf(progress), "3/5");
  EXPECT_FALSE(Play().IsShown("NextLocation"));
  int parties = 0;
  LocationGoalHud::OnPartyTime.Add([&] { ++parties; });

  // Not a mandatory decoration, so it leaves the count alone: only the one built next brings it
  // from 3 back to 4.
  Build("BeehiveDecor");
  EXPECT_FALSE(CollectionPanesController::Instance()->isPlacingDecoration);
  Build(Mandatory()[3]);
  // A mandatory decoration locks the input while the bar fills. The lock must be gone again after
  // 1.6 seconds.
  EXPECT_FALSE(shooter::InputLocker::AllInputAllowed());
  Play().Wait(1.6);
  EXPECT_EQ(Play().TextOf(progress), "4/5");
  EXPECT_TRUE(shooter::InputLocker::AllInputAllowed());

  const int before = Wealth();
  Build(Mandatory()[4]);
  Play().Wait(1.6);
  EXPECT_EQ(Play().TextOf(progress), "Completed");
  EXPECT_THAT(PlayThrough(),
              ElementsAre("LocationCompletePopup", "RewardSequencePopup", "CinematicShowProgressionPopup",
                          "CinematicCoinPopup", "CoinsLoopPrefab"));
  EXPECT_EQ(parties, 1);
  EXPECT_GT(Wealth(), before);
  EXPECT_TRUE(shooter::InputLocker::AllInputAllowed());
  // The celebration is due once. A restart must not bring the popups back for a location that has
  // been paid.
  EXPECT_THAT(VisitAfterRestart(), IsEmpty());
}

TEST_F(LocationsTest, NobodyTalksBeforeThePrizesHaveLanded) {
  StartInVillage(12);
  for (const std::string& id : Mandatory()) Place(id);
  const int coins = Record().GetCoins();
  // One call is enough, whichever decoration it names: completion is judged by the record, and
  // that holds all of them already.
  CollectionPanesController::OnDecorationBuild(Mandatory()[0], false);
  const std::string dialogue = "CinematicShowProgressionPopup(Clone)";
  // Steps through the popups for at most 400 * 0.1 = 40 seconds and stops in the very moment the
  // dialogue opens. PlayThrough would go past it.
  for (int tenth = 0; tenth < 400 && !Play().IsShown(dialogue); ++tenth) {
    if (Play().IsShown("RewardSequencePopup(Clone)")) Play().TapAt({270, 480});
    if (Play().IsShown("LocationCompletePopup(Clone)")) Play().Back();
    Play().Wait(0.1);
  }
  ASSERT_TRUE(Play().IsShown(dialogue));
  EXPECT_GT(Record().GetCoins(), coins);
  // The coins must be in the record and their flight to the counters over before anyone speaks.
  EXPECT_FALSE(CollectionHudManager::Instance()->counters->IsAnythingFlying());
}

TEST_F(LocationsTest, WhatAPlayerOpensWhileThePrizesFlyIsNotTakenAway) {
  StartInVillage(16);
  for (const std::string& id : Mandatory()) Place(id);
  CollectionPanesController::OnDecorationBuild(Mandatory()[0], false);
  const auto& counters = *CollectionHudManager::Instance()->counters;
  // Stops as soon as the prizes are in the air, the short time between the chest and the dialogue
  // in which the player can tap other things.
  for (int tenth = 0; tenth < 400 && !counters.IsAnythingFlying(); ++tenth) {
    if (Play().IsShown("RewardSequencePopup(Clone)")) Play().TapAt({270, 480});
    if (Play().IsShown("LocationCompletePopup(Clone)")) Play().Back();
    Play().Wait(0.1);
  }
  Play().Wait(0.6);  // The chest's scene keeps out the last tap for it.
  Play().Tap("LocationsTab");
  Play().Wait(0.4);
  EXPECT_FALSE(Play().IsShown("gymLocation")) << "Tuvo would speak of this place in another";
  Play().Tap("SettingsButton");
  Play().Wait(4);
  EXPECT_TRUE(Play().IsShown("SettingsPopup(Clone)"));
  // The settings come first in the list: the dialogue waited for them to be closed instead of
  // replacing them.
  EXPECT_THAT(PlayThrough(), ElementsAre("SettingsPopup", "CinematicShowProgressionPopup",
                                         "CinematicCoinPopup", "CoinsLoopPrefab"));
}

TEST_F(LocationsTest, AChestPaysWhatItShowsHoweverItIsInterrupted) {
  // With the flag set, the chest isn't followed by the dialogue and its coins, so what is gained
  // below comes from the chest alone.
  StartInVillage(12, [] { Record().completeAreaFTUEPopupShown = true; });
  const int coins = Record().GetCoins(), berries = Record().GetWumpleBerries();
  for (const std::string& id : Mandatory()) Place(id);
  CollectionPanesController::OnDecorationBuild(Mandatory()[0], false);
  const std::string chest = "RewardSequencePopup(Clone)";
  Play().WaitUntil("the popup before it", [&] { return Play().IsShown("LocationCompletePopup(Clone)"); });
  while (!Play().IsShown(chest)) {
    Play().Back();
    Play().Wait(0.1);
  }
  // From here on the servers refuse, so the chest has to pay out without an answer from them.
  Spoil(online::Fault::Refuse);
  const std::function<void()> interruptions[] = {[&] {
                                                   Play().TapAt({270, 480});
                                                 },
                                                 [&] { Play().Back(); },
                                                 [&] {
                                                   Leave();
                                                   Return();
                                                 },
                                                 [&] { Pass(TimeSpan::FromSeconds(2)); }};
  std::map<std::string, std::string> shown;
  for (int step = 0; step < 200 && Play().IsShown(chest); ++step) {
    // Takes the four interruptions in turn: step 0 taps, 1 goes back, 2 leaves and returns, 3 lets
    // two seconds pass, and step 4 taps again.
    interruptions[step % std::size(interruptions)]();
    Play().Wait(0.15);
    // Kept by item name, so reading the same card several times doesn't count it twice; the last
    // quantity read stays.
    if (Play().IsShown("Item/Name")) shown[Play().TextOf("Item/Name")] = Play().TextOf("Item/Quantity");
  }
  Play().Wait(1);
  // A chest that took the coins from 100 to 350 must have shown "x250". An item that was never
  // seen gives an empty text here and fails.
  EXPECT_EQ(shown["Coins"], "x" + std::to_string(Record().GetCoins() - coins));
  EXPECT_EQ(shown["Berries"], "x" + std::to_string(Record().GetWumpleBerries() - berries));
  EXPECT_TRUE(ArePopupsAtRest());
}

TEST_F(LocationsTest, LeavingTheVillageWhileItBuildsLeavesNoInputLocked) {
  StartInVillage(12);
  Build(Mandatory()[0]);
  EXPECT_FALSE(shooter::InputLocker::AllInputAllowed());
  // Leaves while the lock is held. The village that would have released it is gone before the bar
  // has filled, so leaving has to release it.
  shooter::LoadingScreen::LoadLevel("EmptyScene");
  Play().WaitUntil("the next scene", [] { return !shooter::LoadingScreen::IsLoading(); });
  EXPECT_TRUE(shooter::InputLocker::AllInputAllowed());
}

TEST_F(LocationsTest, KilledAtAnySaveTheChestIsPaidOrStillDue) {
  int n = 0;
  // Pass n kills the game at its n-th save. The loop ends with the first pass in which everything
  // is over before that save comes, so the number of saves needn't be known.
  for (bool wasKilled = true; wasKilled;) {
    SCOPED_TRACE(++n);
    // A new device for each pass, so that a chest paid in one can't count in the next.
    UseDevice("phone" + std::to_string(n));
    StartInVillage(12, [] { Record().completeAreaFTUEPopupShown = true; });
    const int before = Wealth();
    wasKilled = KillAtSave(n, [&] {
      for (const std::string& id : Mandatory()) Place(id);
      CollectionPanesController::OnDecorationBuild(Mandatory()[0], false);
      // Stores the decorations before the popup opens. Without them in the record, a killed game
      // would have no chest left to offer.
      VuvavedSaveService::Instance()->Save(false);
      Play().WaitUntil("the popup is open", [&] { return Play().IsShown("LocationCompletePopup(Clone)"); });
      PlayThrough();
    });
    Restart();
    ReachPlay();
    const bool isPaid = Wealth() > before;
    // Payment and its mark must be saved together. Paid but unmarked would pay twice, marked but
    // unpaid would lose the chest. After a restart, a paid chest shows nothing and an unpaid one
    // shows both popups again.
    EXPECT_EQ(Record().GetPlayerLocation(kDefaultLocation)->isRequested, isPaid);
    EXPECT_EQ(Visit(), isPaid ? Names() : Names({"LocationCompletePopup", "RewardSequencePopup"}));
  }
  // Reaching 3 means that at least two passes really were killed. Otherwise the test could pass
  // without having tried anything.
  EXPECT_GT(n, 2);
}

TEST_F(LocationsTest, TwoDevicesThatFinishALocationBeforeTheySyncArePaidOnce) {
  std::vector<VuvavedPlayerData> before, after;
  for (const char* device : {"phone", "tablet"}) {
    UseDevice(device);
    StartInVillage(12, [] { Record().completeAreaFTUEPopupShown = true; });
    before.push_back(Record());
    for (const std::string& id : Mandatory()) Place(id);
    CollectionPanesController::OnDecorationBuild(Mandatory()[0], false);
    Play().WaitUntil("the popup is open", [&] { return Play().IsShown("LocationCompletePopup(Clone)"); });
    PlayThrough();
    after.push_back(Record());
  }
  // What one device earned. Merging the finished records must give one such sum more than merging
  // the unfinished ones: if those merge to 500 and the chest holds 200, the result is 700, not
  // 900.
  const int chest = after[1].GetCoins() - before[1].GetCoins();
  EXPECT_GT(chest, 0);
  EXPECT_EQ(MergePlayerData(after[0], after[1]).GetCoins(),
            MergePlayerData(before[0], before[1]).GetCoins() + chest);
}

// Adds the visited side. VisitFriend goes the whole way through the cloud, while Show hands a
// record straight to the open friend scene, so Show needs a VisitFriend before it, if only to
// "nobody".
class FriendVillageTest : public LocationsTest {
 protected:
  // Until the cloud has answered, or the game has given up on it.
  void VisitFriend(const std::string& id) {
    // Has to be stored before the scene loads, as the name shown there is taken from it.
    LeaderboardUserInfoData::SaveDataToPref({.FacebookId = id, .FbUserName = "Mara", .Rank = 3, .Level = 41});
    shooter::LoadingScreen::LoadLevel("CollectionFriend");
    const auto isOver = [&] {
      // The name must be there too. Before the scene is up, "Waiting" is absent as well, and that
      // alone would look like the end.
      return !shooter::LoadingScreen::IsLoading() && Play().IsShown("FriendName") &&
             !Play().IsShown("Waiting");
    };
    Play().WaitUntil("the load is over", isOver, 120);
  }
  // A player of another device, who has put something into their row in the cloud. Tells their id.
  std::string Befriend(const std::function<void(const std::string&, VuvavedDynamoDB::OnDone)>& write) {
    // The counter gives each friend a device of their own: "friend1", then "friend2".
    UseDevice("friend" + std::to_string(++friends_));
    StartAsVeteran(16);
    const std::string id = VuvavedSaveService::Instance()->playFabId;
    bool isWritten = false;
    // The answer may come later, so the wait below keeps the flag alive until then. A write that
    // failed leaves it false, and the wait goes on.
    write(id, [&](bool isDone) { isWritten = isDone; });
    Play().WaitUntil("the row is written", [&] { return isWritten; });
    Kill();
    return id;
  }
  // Who then stands in the village.
  std::size_t Show(const VuvavedPlayerData& record) {
    // Clears the village first, so that the number returned counts only those of the new record.
    FindFirst<PlacematViewModel>()->SetModel(nullptr);
    FindFirst<CollectionFriendController>()->HandleLoadPlayerCallback(
        {.isSuccessful = true, .playerData = std::make_shared<VuvavedPlayerData>(record)});
    Play().Wait(2);
    return FindFirst<PlacematViewModel>()->NpcViewModels().size();
  }

 private:
  int friends_ = 0;
};

TEST_F(FriendVillageTest, TheTextsOfBothVillagesFitTheirPlaces) {
  AllowErrors("HandleLoadPlayerCallback did not succeed");
  // Collects over all languages and screens, so that one run names all the texts that don't fit.
  std::set<std::string> cutOff;
  const auto tryLanguages = [&](const std::string& place) {
    for (const std::string& language : Localization::GetActiveLanguages()) {
      Localization::SetLanguage(language);
      Play().Frames(3);
      FindCutOffTexts(place, cutOff);
    }
  };
  // A broad screen of 3:4 and a narrow one of 3:7, each on a device of its own.
  for (engine::Vec2 screen : {engine::Vec2{540, 720}, engine::Vec2{405, 945}}) {
    UseDevice(std::to_string(screen.x)).screen = screen;
    StartInVillage();
    tryLanguages("at home");
    // Nobody has this id, so the visit fails and the message about it is measured too.
    VisitFriend("nobody");
    tryLanguages("at a friend's");
  }
  EXPECT_THAT(cutOff, testing::IsEmpty());
}

TEST_F(FriendVillageTest, ShowsWhatItCanOfAnyRecordAndChangesNothingOfTheVisitors) {
  StartInVillage();
  VisitFriend("nobody");
  EXPECT_TRUE(Play().IsShown("Failed"));
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("HandleLoadPlayerCallback did not succeed")));
  // Taken before any record is shown, to compare with at the end: looking at others must leave the
  // visitor's own record as it was.
  const std::string own = engine::ToJson(Record()).Write();
  EXPECT_EQ(Play().TextOf("FriendName"), "Mara");
  Picture("FriendFailed");

  VuvavedPlayerData record;
  EXPECT_EQ(Show(record), 0u);
  EXPECT_EQ(Landscape(), kDefaultLocation);
  EXPECT_FALSE(Play().IsShown("Failed"));

  // Seven of these eight are shown. Only the one in the gym is left out; the well far off the grid
  // still counts, and so does Pip, whose location is empty.
  record.placematPositions.Edit() = {{"TuvoWumple", "TuvoWumple", kDefaultLocation, {28, 12}, false},
                                     {"Well_1", "StoneWellDecor", kDefaultLocation, {2000000000, -7}, false},
                                     {"BarloWumple", "BarloWumple", "gymLocation", {3, 3}, false},
                                     {"House_1", "WumpleHousePinkDecor", kDefaultLocation, {18, 24}, false},
                                     {"Flowers_1", "FlowerBedDecor", kDefaultLocation, {34, 26}, false},
                                     {"Bench_1", "GardenBenchDecor", kDefaultLocation, {20, 16}, false},
                                     {"Cart_1", "BerryCartDecor", kDefaultLocation, {36, 16}, false},
                                     {"PipWumple", "PipWumple", "", {26, 20}, false}};
  EXPECT_EQ(Show(record), 7u);
  Picture("FriendVillage");
  // An unknown location shows nobody, not even Pip with the empty one, and is reported by its
  // name.
  record.CurrentCollectionLocationId = "nowhere";
  EXPECT_EQ(Show(record), 0u);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("nowhere")));
  EXPECT_EQ(engine::ToJson(Record()).Write(), own);

  Play().Tap("BackButton");
  EXPECT_TRUE(LeaderboardUserInfoData::PrefSetForSceneChange());
  AwaitVillage();
}

TEST_F(FriendVillageTest, VillagersWearWhatTheirOwnPlayerHasChosen) {
  const auto choose = [](const std::string& villager, const std::string& outfit) {
    // Captures by value, because the callback runs after choose has returned and its arguments may
    // be gone.
    return [=] {
      Record().completedFtues.push_back("setFTUE");
      Record().ownedCostumes = {outfit};
      CostumesManager::SelectNpcCostume(villager, outfit);
    };
  };
  std::string id;
  Befriend([&](const std::string&, auto done) {
    Place("BrunkoWumple");
    choose("BrunkoWumple", "brunko_chef")();
    // The friendship row and the visit below use this id, so the one Befriend returns is not
    // needed here.
    id = PfUserDataClass::PlayerId();
    VuvavedDynamoDB::Instance()->SavePlayer(done, &Record());
  });
  UseDevice("phone");
  StartInVillage(49, choose("Zinnet", "zinnet_sunhat"));
  // Makes the two friends on the server, in the name of the visitor, before the visit asks for the
  // record.
  online::Crowd(Servers()).As(PfUserDataClass::PlayerId(), [&](online::PlayerCall& call) {
    call.db.Run("INSERT INTO friends (player, other, tag) VALUES (?, ?, 'Accept')", call.playerId, id);
  });
  VisitFriend(id);
  Play().Wait(3);
  const auto skinOf = [this](const std::string& id) {
    return Play().Find("PlacematNpc-" + id).GetInChildren<engine::SkeletonRenderer>()->Skin();
  };
  // Only the visitor has dressed Zinnet, so in the friend's village she wears the default. Brunko
  // wears what his own player chose: "brunko_chef" appears as the skin "chef".
  EXPECT_EQ(skinOf("Zinnet"), engine::kDefaultSkin);
  EXPECT_EQ(skinOf("BrunkoWumple"), "chef");
}

TEST_F(FriendVillageTest, FetchesThePlaceOfAFriendWhoIsFarAhead) {
  AllowErrors("HandleLoadPlayerCallback did not succeed");
  StartInVillage();
  VisitFriend("nobody");
  VuvavedPlayerData record;
  record.CurrentCollectionLocationId = "moonLocation";
  Show(record);
  // The landscape may have to be fetched first, so this waits for it instead of looking once. The
  // number returned by Show doesn't matter here.
  Play().WaitUntil("the landscape", [] { return Landscape() == "moonLocation"; });
  EXPECT_FALSE(Play().IsShown("Waiting"));
}

TEST_F(FriendVillageTest, ComesFromTheCloudAndCanBeLeftWhateverThatAnswers) {
  const std::string builder = Befriend([](const std::string&, auto done) {
    Record().CurrentCollectionLocationId = "gymLocation";
    for (const char* id : {"BarloWumple", "StoneWellDecor", "PipWumple"}) Place(id, "gymLocation");
    // Written directly into the list, since the database has no such decoration. The friend's
    // village must skip it and show the other three.
    Record().placematPositions.Edit().push_back(
        {"Later_1", "OfALaterVersionDecor", "gymLocation", {9, 9}, false});
    VuvavedDynamoDB::Instance()->SavePlayer(done, &Record());
  });
  const std::string vandal = Befriend([](const std::string& id, auto done) {
    PfModule::Get<PfProfile>().SaveProfileToAzure(id, "bm8gcmVjb3Jk", done);
  });
  UseDevice("phone");
  StartInVillage();
  const auto village = [] {
    return Record().CurrentCollectionLocationId + testing::PrintToString(Record().GetOwnedNpcs()) +
           std::to_string(Wealth());
  };
  const std::string own = village();

  VisitFriend(builder);
  Play().Wait(3);
  EXPECT_EQ(Landscape(), "gymLocation");
  EXPECT_EQ(FindFirst<PlacematViewModel>()->NpcViewModels().size(), 3u);
  EXPECT_FALSE(Play().IsShown("Failed"));
  Picture("FriendFromCloud");

  for (const std::string& id : {vandal, builder}) {
    // The builder's row could be read a moment ago, so this second failure comes from the stalled
    // servers alone, while the first comes from what the row holds.
    if (id == builder) Spoil(online::Fault::Stall);
    VisitFriend(id);
    EXPECT_TRUE(Play().IsShown("Failed"));
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr("HandleLoadPlayerCallback did not succeed")));
  }
  // The servers must answer again before the way home, or the village might not load. What the
  // visitor has must then be the same as before the visits.
  Mend();
  Play().Back();
  AwaitVillage();
  EXPECT_EQ(village(), own);
}

}  // namespace
}  // namespace game
