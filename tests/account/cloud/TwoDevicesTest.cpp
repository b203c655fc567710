/*
 * Checks how the records of two devices merge, mostly without restarting the game: each device is
 * a VuvavedPlayerData that is copied into the running service, acted on, and copied out again.
 * SyncAs does this around a sync, so a device variable holds the merged record afterwards. The
 * usual round is first, second, first, since the first can hear of the second's changes only on
 * its second turn. Expected amounts are what a single device would have after the same deeds. The
 * later tests add what copies can't show: kills, restored saves, full disks and wrong clocks.
 */
#include <algorithm>
#include <filesystem>
#include <map>

#include "SyncTest.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "engine/data/Random.h"
#include "engine/objects/World.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/record/EventEnds.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/ads/AdLimits.h"
#include "store/purchases/PurchaseDelivery.h"

namespace game {
namespace {

using enum BoosterType;

// Both devices' records take turns in one running game, each as that device would have it.
class TwoDevicesTest : public SyncTest {
 protected:
  // Something a player does to the current record. It must work on the phone's, the tablet's or a
  // new one, and also after another deed, because the expected result comes from doing two in a
  // row.
  struct Deed {
    const char* name;
    std::function<void()> act;
    bool isFirstPlay = false;  // The device was new, and its player not signed in.
  };

  static void Grant(BoosterType kind, int amount, RewardSequenceType why, const std::string& sku = {}) {
    RewardSystemService::UpdateInventory({kind, amount, {}}, why, sku, sku);
  }
  // Boosters and coins go together at 1 to 100, so Win(10) brings 10 boosters and 1000 coins. The
  // save stays on the device until a test syncs.
  static void Win(int boosters) {
    Grant(SuperFill, boosters, RewardSequenceType::MISSION);
    WumpleInventory::AddCoins(100 * boosters, CoinEffector::MISSION);
    Service().Save(false);
  }
  static void UseBooster() { Record().boosterInventory.Remove(SuperFill, 1); }
  // As who pays it does, unless the player has had it.
  static void PayPrize(const std::string& of, int coins) {
    // The prize is noted under this name. Two devices that both earn it offline each pay it, and
    // the merge has to count it once, as this check does for a single device.
    if (Record().WasGiven(of)) return;
    RewardSystemService::GrantPrize(
        {.boosters = {{CoinsSingle, coins, {}}, {ColorClear, 3, {}}, {ExtraHearts, 1, {}}}},
        RewardSequenceType::OTHER, of);
  }
  static void BeginEventMap() {
    // Keeps an event that is under way, so that deeds which begin one can follow each other
    // without losing its progress.
    if (!Record().activeMinimapEventId.empty()) return;
    MinimapEventManager::Instance()->ClearActiveMinimapEvent();
    Record().activeMinimapEventId = "harvest";
  }

  // Who has an account and a game of their own.
  static void LendToAnotherPlayer() {
    const std::string owner = Service().UserId();
    // The owner's game is saved before the other user takes over, or clearing the local data would
    // leave nothing to come back to.
    Service().Save(false);
    Service().SetUser("another");
    Service().ClearLocalPlayerData();
    // These boosters belong to the other player. Should they turn up in the owner's belongings,
    // the comparison fails.
    Win(6);
    Service().SetUser(owner);
  }

  static void SeeAds() {
    const AdRules rules;
    AdLimits ads(rules, Record());
    for (AdLocation place : {AdLocation::INGAMEBOOSTER, AdLocation::COLLECTIONCOINS,
                             AdLocation::POSTLEVELDOUBLEWUMPLEBERRY, AdLocation::ANYREWARDED})
      ads.CountVideo(place);
    ads.CountInterstitial();
  }

  // What two devices must not lose or double, as text.
  static std::string Belongings() {
    const VuvavedPlayerData& record = Record();
    std::string text;
    auto add = [&](const char* name, const auto& value) {
      text += std::string(name) + " " + engine::ToJson(value).Write() + "\n";
    };
    add("coins", record.GetCoins());
    add("berries", record.GetWumpleBerries());
    for (BoosterType kind : {SuperFill, ColorClear})
      add("boosters", record.boosterInventory.GetQuantity(kind));
    add("level", record.highestLevelCompletedIndex);
    add("costumes", static_cast<int>(record.ownedCostumes.size()));
    // Sorted by name, because the order in which places were opened may differ between devices
    // without mattering.
    std::map<std::string, bool> places;
    for (const auto& place : record.playerLocations) places[place.locationId] = place.isRequested;
    for (const auto& [place, isFinished] : places) add(isFinished ? "finished" : "opened", place);
    add("map", record.activeMinimapEventId);
    add("map's level", record.activeMinimapEventProgress);
    add("goal", record.activeSeasonalEventId);
    add("progress", std::vector{record.activeSeasonalEventProgress, record.challengeProgress,
                                record.areaChallengeProgress});
    add("spent on offers", record.adFreePointsAccumulated);
    return text;
  }

  // Takes the device by reference and overwrites it with the merged record. If the sync fails, the
  // assertion leaves this method early and the device keeps what it had.
  void SyncAs(VuvavedPlayerData& device) {
    Record() = device;
    ASSERT_TRUE(Sync());
    device = Record();
  }
};

// Tries each deed against each, in both orders and also with itself. Two deeds done in a row on
// one record give the expected text, then the same two are done apart and merged.
TEST_F(TwoDevicesTest, HaveWhatOneDeviceWouldHave) {
  const Deed deeds[] = {
      {"won",
       [] {
         WumpleInventory::AddCoins(30, CoinEffector::MISSION);
         WumpleInventory::AddBerries(7, BerryEffector::LEVELWIN);
         Grant(ColorClear, 2, RewardSequenceType::MISSION);
       }},
      {"spent",
       [] {
         WumpleInventory::RemoveCoins(100, CoinEffector::BUYDECORATION);
         // A new id each time, so two devices that both spend have bought two costumes, and both
         // have to be kept and paid for.
         Record().ownedCostumes.push_back(engine::NewGuid());
       }},
      {"bought",
       [] {
         Grant(SuperFill, 10, RewardSequenceType::IAP, "superpack");
         Grant(CoinsSingle, 500, RewardSequenceType::IAP, "coinpack");
         Grant(ExtraHearts, 5, RewardSequenceType::IAP, "lives");
         Record().adFreePointsAccumulated += 4.5f;
       }},
      {"used",
       [] {
         UseBooster();
         ++Record().totalBoostersUsed;
         HeartService::Any().RemoveHeart();
       }},
      {"begun an event", BeginEventMap},
      {"won in an event",
       [] {
         BeginEventMap();
         // Level 3 is won only by who isn't there yet, so that a win on one device doesn't set
         // back an event that is already further on.
         if (Record().activeMinimapEventProgress < 3) MinimapEventManager::Instance()->RecordLevelWin(3);
       }},
      {"won all of an event",
       [] {
         BeginEventMap();
         MinimapEventManager::Instance()->RecordLevelWin(5);
       }},
      {"lost in an event",
       [] {
         BeginEventMap();
         MinimapEventManager::Instance()->RecordLevelLoss();
       }},
      {"won for a goal", [] { WinForGoal(3); }},
      {"reached a goal",
       [] {
         WinForGoal(100);
         EndSeasonalEvent(Record());
       }},
      {"won for the challenges",
       [] {
         Record().challengeProgress += 5;
         Record().areaChallengeProgress += 6;
       }},
      {"seen ads", SeeAds},
      {"opened a place", [] { Record().AddPlayerLocation("winterLocation"); }},
      {"finished a place",
       [] {
         Record().AddPlayerLocation(kDefaultLocation);
         // A finished place pays no second time, and on two devices the prize and the place each
         // count once.
         if (Record().GetPlayerLocation(kDefaultLocation)->isRequested) return;
         PayPrize(kDefaultLocation, 1000);
         Record().CompletePlayerLocationRequest(kDefaultLocation);
       }},
      {"lent it to another player", LendToAnotherPlayer},
      {"was offline",
       [this] {
         Device().isOnline = false;
         UseBooster();
         WumpleInventory::RemoveCoins(50, CoinEffector::BUYCOSTUME);
         // The failed attempt belongs to the deed: it must leave the changes waiting for the next
         // sync and not take them for sent.
         EXPECT_FALSE(Sync());
         Device().isOnline = true;
       }},
      {"played before signing in",
       [] {
         // Only ever raises the level, as the expected result does this on a record that has
         // already won 30.
         Record().highestLevelCompletedIndex = std::max(Record().highestLevelCompletedIndex, 1);
         Grant(SuperFill, 4, RewardSequenceType::MISSION);
         Grant(CoinsSingle, 500, RewardSequenceType::IAP, "coinpack");
         WumpleInventory::AddCoins(300, CoinEffector::MISSION);
         WinForGoal(2);
       },
       true},
  };

  SignInOn("phone");
  VuvavedPlayerData phone = Service().GetNewSave(), tablet = phone;
  Record() = phone;
  Record().highestLevelCompletedIndex = 30;
  WumpleInventory::AddCoins(1000, CoinEffector::MISSION);
  Grant(SuperFill, 34, RewardSequenceType::MISSION);
  // Starts below full hearts, so that lives won or lost by the deeds have room to show.
  for (int i = 0; i < 3; ++i) HeartService::Any().RemoveHeart();
  Record().activeChallengeId = "BrunkoWeek";
  Record().activeAreaChallengeId = "AreaChallenge_Jungle";
  SeeAds();
  phone = Record();
  SyncAs(phone);
  // Taken afresh and not copied from the phone, so that the tablet starts as a device of its own.
  Record() = tablet = Service().GetNewSave();
  SyncAs(tablet);
  // The phone goes again so that both devices and the row agree before the deeds begin. Each pair
  // starts from this state.
  SyncAs(phone);
  const std::string row = RawRow();

  for (const Deed& first : deeds) {
    for (const Deed& second : deeds) {
      SCOPED_TRACE(std::string(first.name) + " on the one, " + second.name + " on the other");
      Record() = phone;
      first.act();
      second.act();
      const std::string expected = Belongings();
      const int lives = Record().hearts + Record().extraHearts;

      Record() = phone;
      // Puts the cloud back to the common state, or the deeds of the pair before would be merged
      // into this one.
      PutRawRow(row);
      VuvavedPlayerData devices[] = {phone, tablet};
      const Deed* done[] = {&first, &second};
      for (int i : {0, 1}) {
        // A first play starts from an empty record that knows nothing of the phone's 30 levels or
        // its boosters. Its wins must still come on top, as they do in the expected text.
        Record() = done[i]->isFirstPlay ? Service().GetNewSave() : devices[i];
        done[i]->act();
        devices[i] = Record();
      }
      for (int i : {0, 1, 0}) SyncAs(devices[i]);
      for (int i : {0, 1}) {
        Record() = devices[i];
        EXPECT_EQ(Belongings(), expected);
        // One that was lost on the other may stay.
        EXPECT_GE(Record().hearts + Record().extraHearts, lives);
        // More than one above would mean that lives were doubled in the merge.
        EXPECT_LE(Record().hearts + Record().extraHearts, lives + 1);
      }
    }
  }
}

// That is a loss on the device that was there, and none of the other's levels.
TEST_F(TwoDevicesTest, WhoIsSentBackToTheStartOfAMapLosesNothingWonElsewhere) {
  SignInOn("phone");
  BeginEventMap();
  MinimapEventManager::Instance()->RecordLevelWin(1);
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  SyncAs(phone);
  const std::string row = RawRow();
  // With 1 the winner does nothing more, so the reset stands and 0 is expected. With 3 the winner
  // has passed a level the loser never had, and 3 outweighs the reset.
  for (const int level : {1, 3}) {
    // The result must not depend on who reaches the cloud first.
    for (const bool isPhoneFirst : {true, false}) {
      SCOPED_TRACE(level);
      PutRawRow(row);
      VuvavedPlayerData winner = phone, loser = tablet;
      Record() = winner;
      if (level > 1) MinimapEventManager::Instance()->RecordLevelWin(level);
      winner = Record();
      Record() = loser;
      MinimapEventManager::Instance()->ResetMinimapLevelProgress();
      loser = Record();
      VuvavedPlayerData &first = isPhoneFirst ? winner : loser, &second = isPhoneFirst ? loser : winner;
      for (VuvavedPlayerData* device : {&first, &second, &first}) SyncAs(*device);
      for (const VuvavedPlayerData* device : {&first, &second})
        EXPECT_EQ(device->activeMinimapEventProgress, level > 1 ? level : 0);
    }
  }
}

TEST_F(TwoDevicesTest, WhoComesBackToAnOpenGameHearsOfTheOtherDeviceFirst) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  Record() = phone;
  // Any text will do, as it only has to be recognised on the tablet.
  Record().currentStreakEventId = "begun on the phone";
  ASSERT_TRUE(Sync());
  Record() = tablet;
  Leave();
  Pass(engine::TimeSpan::FromHours(1));
  *VuvavedSaveService::cloudSyncSuccessful = false;
  // The mark of a successful sync was taken back just before, so the wait below can't be satisfied
  // by one that ran earlier.
  Return();
  Play().WaitUntil("a sync", [] { return *VuvavedSaveService::cloudSyncSuccessful; });
  EXPECT_EQ(Record().currentStreakEventId, "begun on the phone");
}

// Nor does it bring its streak back over the newer one.
TEST_F(TwoDevicesTest, AnOlderSaveThatIsPutBackPaysForAllThatItBuys) {
  SignInOn("phone");
  WumpleInventory::AddCoins(1000, CoinEffector::MISSION);
  ASSERT_TRUE(Sync());
  const int coins = Record().GetCoins();
  Record().currentStreakEventId = "old";
  Quit();
  const std::string saves = Device().Path("persistent"), notes = Device().Path("cache");
  // The files as they were with 1000 coins won and no costume bought. They are put back before
  // each purchase, so the disk claims again and again that nothing was spent.
  std::map<std::string, engine::Bytes> backup;
  for (const std::string& folder : {saves, notes})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
      if (entry.is_regular_file()) backup[entry.path()] = engine::Files::ReadBytes(entry.path()).value();
  // Rounds 1 and 2 restore the saves alone, rounds 3 and 4 the notes in the cache as well.
  for (int costumes = 1; costumes <= 4; ++costumes) {
    if (IsRunning()) Quit();
    // Some tools restore the notes, too, and leave alone what is the same.
    for (const auto& [file, old] : backup)
      if ((costumes > 2 || file.starts_with(saves)) && engine::Files::ReadBytes(file) != old)
        ASSERT_TRUE(engine::Files::Write(file, old));
    SignInOn("phone");
    WumpleInventory::RemoveCoins(100, CoinEffector::BUYCOSTUME);
    Record().ownedCostumes.push_back(engine::NewGuid());
    // Set in the first round only. Afterwards the restored save says "old" each time, and the
    // cloud's newer value has to win.
    if (costumes == 1) Record().currentStreakEventId = "new";
    ASSERT_TRUE(Sync());
    EXPECT_EQ(Record().currentStreakEventId, "new");
    EXPECT_EQ(std::ssize(Record().ownedCostumes), costumes);
    // After the fourth round 400 coins are gone, although the restored save had them all each
    // time.
    EXPECT_EQ(Record().GetCoins(), coins - 100 * costumes);
  }
}

// The store takes a purchase that it is told of for done.
TEST_F(TwoDevicesTest, AKillNeverLosesAPurchaseThatTheStoreWasToldOf) {
  SignInOn("phone");
  online::Product pack;
  pack.id = "pack";
  pack.transactionId = "1";
  bool isTold = false;
  const auto deliver = [&] {
    PurchaseDelivery::Deliver(
        pack, [] { Grant(SuperFill, 10, RewardSequenceType::IAP); }, [&] { isTold = true; });
  };
  // The kill follows at once, so the purchase may or may not have been kept by then. Both are fine
  // as long as the store was told only of one that was.
  deliver();
  Kill();
  SignInOn("phone");
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), isTold ? 10 : 0);
  // The same transaction again, as a store repeats what it wasn't told is done. If the first
  // delivery was kept this adds nothing, otherwise it grants the ten, so 10 is right in both
  // cases.
  deliver();
  EXPECT_TRUE(isTold);
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 10);
}

// Another server began with the record of when nobody had any.
TEST_F(TwoDevicesTest, TheFirstBoostersComeAlongToAServerThatKnowsOfNone) {
  SignInOn("phone");
  VuvavedPlayerData phone = Service().GetNewSave(), tablet = phone;
  // The tablet is a copy of the phone's record and would share its name. The two have to count as
  // different devices, or one's boosters would be taken for the other's.
  tablet.device.TakeNewName();
  for (VuvavedPlayerData* device : {&phone, &tablet}) SyncAs(*device);
  // The row from before anyone had a booster, put in place later as what the other server knows.
  const std::string elsewhere = RawRow();
  phone.boosterInventory.Add(SuperFill, 5);
  for (VuvavedPlayerData* device : {&phone, &tablet}) SyncAs(*device);
  PutRawRow(elsewhere);
  // The phone stays away, so the five can only come from what the tablet has learned of it.
  SyncAs(tablet);
  EXPECT_EQ(tablet.boosterInventory.GetQuantity(SuperFill), 5);
}

TEST_F(TwoDevicesTest, LivesLostWithAClockAheadGrowBackOnce) {
  SignInOn("phone");
  HeartService& lives = engine::NewObject<HeartService>("HeartService");
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  Record() = phone;
  // The lives are lost at a time that lies 30 days in the future once the clock is right again.
  // Counted from there they would not grow back for a month.
  Device().clockAhead = engine::TimeSpan::FromDays(30);
  while (lives.HeartsRemaining() > 0) lives.RemoveHeart();
  ASSERT_TRUE(Sync());
  Device().clockAhead = {};
  Play().Frames(2);
  phone = Record();
  SyncAs(tablet);
  // Long enough for two lives to grow back and too short for a third.
  Pass(engine::TimeSpan::FromMinutes(61));
  for (VuvavedPlayerData* device : {&phone, &tablet, &phone}) {
    SyncAs(*device);
    // Checked after each sync, since growing back on both devices and adding that up would give
    // four.
    EXPECT_EQ(lives.HeartsRemaining(), 2);
  }
}

// What both were given for the same counts once. Those that run on both already make them end together.
TEST_F(TwoDevicesTest, UnlimitedLivesOfTheOneFollowThoseOfTheOther) {
  SignInOn("phone");
  HeartService::Any().GrantUnlimitedHeartsBooster(engine::TimeSpan::FromHours(7));
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  for (VuvavedPlayerData* device : {&phone, &tablet}) {
    Record() = *device;
    // A purchase on each device, so both count, while the prize of four hours has one name and
    // counts once.
    Grant(UnlimitedHearts, 2, RewardSequenceType::IAP, "lives");
    Record().GiveOnce("a prize", [] { Grant(UnlimitedHearts, 4, RewardSequenceType::OTHER); });
    *device = Record();
    Play().Frames(1);
  }
  for (VuvavedPlayerData* device : {&phone, &tablet, &phone}) SyncAs(*device);
  for (const VuvavedPlayerData& device : {phone, tablet}) {
    Record() = device;
    // 7 hours that both had, 2 bought on each and 4 for the prize make 15. Adding up the two
    // records would count the 7 and the 4 twice.
    EXPECT_NEAR(HeartService::Any().UnlimitedHeartsTimeLeft()->TotalHours(), 7 + 2 + 2 + 4, 0.1);
  }
}

// Each has spent the same coins, and wins some before it hears of the other's.
TEST_F(TwoDevicesTest, ADebtIsForgivenOnce) {
  SignInOn("phone");
  WumpleInventory::AddCoins(1000, CoinEffector::MISSION);
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  // Lets both act before either has heard of the other, then syncs until both know all of it.
  const auto onEach = [&](const std::function<void()>& act) {
    for (VuvavedPlayerData* device : {&phone, &tablet}) {
      Record() = *device;
      act();
      *device = Record();
      Play().Frames(1);
    }
    for (VuvavedPlayerData* device : {&phone, &tablet, &phone}) SyncAs(*device);
  };
  onEach([] { WumpleInventory::RemoveCoins(Record().GetCoins(), CoinEffector::BUYCOSTUME); });
  // Both spent the same 1000, so the sum is at least 1000 below zero. The player is shown no debt,
  // but the record has to remember it for the merge.
  ASSERT_LE(Record().GetUnadjustedCoins(), -1000);
  onEach([] { WumpleInventory::AddCoins(30, CoinEffector::MISSION); });
  // 30 from each device. If each forgave the debt of 1000 by itself and the merge added that up,
  // 1060 would appear.
  EXPECT_EQ(phone.GetCoins(), 60);
  EXPECT_EQ(tablet.GetCoins(), 60);
}

TEST_F(TwoDevicesTest, ASyncKeepsSinceWhenLivesAreUnlimited) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  HeartService::Any().GrantUnlimitedHeartsBooster(engine::TimeSpan::FromHours(2));
  ASSERT_TRUE(Sync());
  Quit();
  Device().isOnline = false;
  // With no network to correct it, the clock stays 300 days behind. Reckoned from the end alone,
  // the lives would last those days as well, so the start has to be known too.
  Device().clockAhead = -engine::TimeSpan::FromDays(300);
  AllowErrors("");
  Start("");
  Play().Frames(2);
  EXPECT_LE(HeartService::Any().UnlimitedHeartsTimeLeft()->TotalHours(), 2);
}

// The cloud has been told of what the disk has, and of more. What is won until the next sync comes on top.
TEST_F(TwoDevicesTest, AFullDiskForgetsASyncAndDoublesNothing) {
  SignInOn("phone");
  const int coins = Record().GetCoins();
  Win(10);
  ASSERT_TRUE(Sync());
  Win(4);
  Device().SetDiskFull(true);
  AllowErrors("");
  // This one can't be written, but the sync below sends it. The cloud then knows of 15 boosters
  // while the disk still has 14 and no word of the sync.
  Win(1);
  ASSERT_TRUE(Sync());
  Kill();
  Device().SetDiskFull(false);

  Device().isOnline = false;
  // Two runs offline add 2 each to the 14 on the disk. The sync later has to find that just these
  // 4 are new to the cloud.
  for (int run = 0; run < 2; ++run) {
    Start("");
    Win(2);
    Quit();
  }
  Device().isOnline = true;
  SignInOn("phone");
  for (int sync = 0; sync < 2; ++sync) {
    ASSERT_TRUE(Sync());
    // 10 + 4 + 1 + 2 + 2 = 19 boosters, and 100 coins for each make 1900. The second sync must
    // change nothing.
    EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 19);
    EXPECT_EQ(Record().GetCoins(), coins + 1900);
  }
}

TEST_F(TwoDevicesTest, AKillInAnyFrameOrSaveOfASyncNeitherLosesNorDoubles) {
  SignInOn("phone");
  Grant(SuperFill, 5, RewardSequenceType::MISSION);
  ASSERT_TRUE(Sync());
  VuvavedPlayerData tablet = Service().GetNewSave();
  // What the player should have, carried on from round to round, so a loss or a doubling in any of
  // them shows at once.
  int boosters = 5, coins = Record().GetCoins(), progress = 0;
  const auto sync = [this] {
    Service().SyncPlayerData();
    Play().WaitUntil("the sync ends", [] { return !Service().isSyncingPlayerData; });
  };
  // Each tells whether the sync was still under way.
  const std::pair<std::string, std::function<bool(int)>> kills[] = {
      {"in frame",
       [this](int frame) {
         Service().SyncPlayerData();
         // Number 1 plays no frame at all and kills right after the sync was asked for.
         Play().Frames(frame - 1);
         const bool isUnderWay = Service().isSyncingPlayerData;
         Kill();
         return isUnderWay;
       }},
      {"before save", [&](int save) { return KillAtSave(save, sync, Moment::Before); }},
      {"after save", [&](int save) { return KillAtSave(save, sync, Moment::After); }},
  };
  for (const auto& [when, kill] : kills) {
    bool isKilled = true;
    // Kills one frame or one save later each round, and stops after the first round in which the
    // sync was over before the kill could hit it. So the number of steps needn't be known.
    for (int number = 1; isKilled; ++number) {
      SCOPED_TRACE(when + " " + std::to_string(number));
      const VuvavedPlayerData phone = Record();
      Record() = tablet;
      Grant(SuperFill, 1, RewardSequenceType::MISSION);
      WinForGoal(3);
      // The assignment comes first and yields the tablet itself, so SyncAs writes the merged
      // record back into it.
      SyncAs(tablet = Record());
      Record() = phone;
      Grant(SuperFill, 10, RewardSequenceType::IAP, "superpack");
      WumpleInventory::AddCoins(20, CoinEffector::MISSION);
      WinForGoal(2);
      // On the disk before the sync begins, so that a kill at any point of it has no excuse for
      // losing the wins.
      Service().Save(false);
      isKilled = kill(number);
      // A save with this number may not have come up, in which case the game is still running and
      // has to be ended here.
      if (IsRunning()) Kill();
      SignInOn("phone");
      ASSERT_TRUE(Sync());
      // Each round brings 1 from the tablet and 10 from the phone: 5 becomes 16, then 27. The goal
      // gets 3 and 2 likewise.
      EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), boosters += 11);
      EXPECT_EQ(Record().GetCoins(), coins += 20);
      EXPECT_EQ(Record().activeSeasonalEventProgress, progress += 5);
      Service().Save(false);
    }
  }
}

}  // namespace
}  // namespace game
