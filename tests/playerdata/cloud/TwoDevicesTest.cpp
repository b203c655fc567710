/*
 * Checks that a player on two devices ends up with what one device would have given them, with
 * nothing lost and nothing counted twice. A device is mostly a VuvavedPlayerData that a test
 * assigns to Record(), plays on, copies back and hands to SyncAs, which syncs it with the cloud's
 * row. Record() is shared and stays that of the device synced last, so the order of these steps
 * matters. Gifts under the same OneGrant name are expected to count once across devices, while
 * unnamed ones add up. Other tests disturb the syncs with lost answers, kills, a full disk or
 * wrong clocks.
 */
#include <algorithm>
#include <filesystem>
#include <map>

#include "SyncTest.h"
#include "engine/machine/Random.h"
#include "engine/machine/Settings.h"
#include "engine/objects/World.h"
#include "events/chooseone/DailyStarts.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/cloud/VuvavedDynamoDB.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/record/PaidPrize.h"
#include "playerdata/record/SeasonalEventEnd.h"
#include "playerdata/saving/AfterUpdate.h"
#include "playerdata/saving/CopySync.h"
#include "playerdata/saving/RecordMerge.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/ads/AdLimits.h"
#include "store/purchases/PurchaseDelivery.h"

namespace game {
namespace {

using enum BoosterType;

// Both devices' records take turns in one running game, each as that device would have it.
class TwoDevicesTest : public SyncTest {
 protected:
  // Deeds are paired with one another and with themselves, so act has to work on a record that
  // another deed, or the same one, has changed just before.
  struct Deed {
    const char* name;
    std::function<void()> act;
    bool isFirstPlay = false;  // The device was new, and its player not signed in.
  };

  static void Grant(BoosterType kind, int amount, RewardSequenceType why, const std::string& sku = {}) {
    RewardSystemService::UpdateInventory({kind, amount, {}}, why, sku, sku);
    Record().StampBoosterInventory();
  }
  // Win(6) is 6 boosters and 600 coins, so either number tells how many wins were counted. The
  // save is part of it: the tests with a full disk rely on it to decide what the disk holds at a
  // kill.
  static void Win(int boosters) {
    Grant(SuperFill, boosters, RewardSequenceType::MISSION);
    WumpleInventory::AddCoins(100 * boosters, CoinEffector::MISSION);
    Service().Save(false);
  }
  static void UseBooster() {
    Record().boosterInventory.Remove(SuperFill, 1);
    Record().StampBoosterInventory();
  }
  // As who pays it does, unless the player has had it.
  static void PayPrize(const std::string& of, int coins) {
    // MarkPaid is an argument of GrantPrize, so it runs before the prize is paid. On one record a
    // second call for the same prize ends here; on two devices both calls pay, and the sync has to
    // count them once.
    if (WasPaid(Record(), of)) return;
    RewardSystemService::GrantPrize(
        {.boosters = {{CoinsSingle, coins, {}}, {ColorClear, 3, {}}, {ExtraHearts, 1, {}}}},
        RewardSequenceType::OTHER, MarkPaid(Record(), of));
    Record().StampBoosterInventory();
  }
  // Of which both devices know, and which each could finish.
  static void FinishQuest() {
    // Looking up the first mark is enough, since one call makes both. The gift's OneGrant opens
    // while the quest's is still open, and both close with the function, the gift's first.
    // Together they bring 7 boosters, 100 coins and 9 berries.
    if (Contains(Record().grantMarks, "a quest")) return;
    const OneGrant once(Record(), "a quest");
    Grant(SuperFill, 2, RewardSequenceType::TUVOQUEST);
    Grant(CoinsSingle, 60, RewardSequenceType::TUVOQUEST);
    Grant(WumpleberrySingle, 9, RewardSequenceType::TUVOQUEST);
    const OneGrant gift(Record(), "a gift for the first quest");
    Grant(SuperFill, 5, RewardSequenceType::OTHER);
    Grant(CoinsSingle, 40, RewardSequenceType::OTHER);
  }
  static void BeginEventMap() {
    // An event that runs already is left alone, so a deed can call this first without undoing the
    // progress of another. The clearing comes before the id is set, or it could take the new event
    // away again.
    if (!Record().activeMinimapEventId.empty()) return;
    MinimapEventManager::Instance()->ClearActiveMinimapEvent();
    Record().activeMinimapEventId = "harvest";
  }

  // Who has an account and a game of their own.
  static void LendToAnotherPlayer() {
    // The owner's id must be read before SetUser changes it, and the owner's record saved before
    // the local data is cleared. The 6 boosters and 600 coins are the other player's, so the
    // owner's Belongings must not show them afterwards.
    const std::string owner = Service().UserId();
    Service().Save(false);
    Service().SetUser("another");
    Service().ClearLocalPlayerData();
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
    // One line per value, so that a mismatch shows which one differs. Marks, stamps and the notes
    // of the syncs are left out, as they may differ between one device and two.
    const VuvavedPlayerData& record = Record();
    std::string text;
    auto add = [&](const char* name, const auto& value) {
      text += std::string(name) + " " + engine::ToJson(value).Write() + "\n";
    };
    add("coins", record.GetCoins());
    add("berries", record.GetWumpleBerries());
    for (BoosterType kind : {SuperFill, ColorClear})
      add("boosters", record.boosterInventory.GetQuantity(kind));
    // The sum is what counts, not how the lives are split between the two fields.
    add("lives", record.hearts + record.extraHearts);
    add("level", record.highestLevelCompletedIndex);
    // Each costume gets a random id in these tests, so the number of them is compared.
    add("costumes", static_cast<int>(record.ownedCostumes.size()));
    // The map sorts the places by id, because two devices may have added them in another order
    // than one. An id that came twice would show once, as its last entry has it.
    std::map<std::string, bool> places;
    for (const auto& place : record.playerLocations) places[place.locationId] = place.isRequested;
    for (const auto& [place, isFinished] : places) add(isFinished ? "finished" : "opened", place);
    add("map", record.activeMinimapEventId);
    add("map's level", record.activeMinimapEventProgress);
    add("goal", record.activeSeasonalEventId);
    add("progress", std::vector{record.activeSeasonalEventProgress, record.challengeProgress,
                                record.areaChallengeProgress});
    add("ads",
        std::vector{record.rvInGameBoosterViews, record.rvCollectionViews, record.rvViewsTodayDoubleBerries,
                    record.rvViewsToday, record.interstitialViewsToday});
    add("boosters used", record.totalBoostersUsed);
    add("spent on offers", record.adFreePointsAccumulated);
    return text;
  }

  void SyncAs(VuvavedPlayerData& device) {
    // If the sync fails, ASSERT_TRUE leaves just this helper: device keeps its old record, and the
    // test goes on with a failure noted. After a success Record() holds the same as device, and
    // callers read it right away.
    Record() = device;
    ASSERT_TRUE(Sync());
    device = Record();
  }
};

// For each ordered pair of deeds, the expected text comes from doing both on one record. Then each
// is done on a device of its own, the devices sync, and both must show that text. A deed added to
// the table is tested against all the others without further code.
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
         // A new id each time keeps two purchases apart: one costume bought on each device must
         // give two, for 200 coins.
         Record().ownedCostumes.push_back(engine::NewGuid());
       }},
      {"bought",
       [] {
         Grant(SuperFill, 10, RewardSequenceType::IAP, "superpack");
         Grant(CoinsSingle, 500, RewardSequenceType::IAP, "coinpack");
         Grant(ExtraHearts, 5, RewardSequenceType::IAP, "lives");
         // 4.5 is exact in a float, so the sum comes out the same on one device or on two.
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
         MinimapEventManager::Instance()->RecordLevelWin(3);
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
         if (!Record().activeSeasonalEventId.empty()) EndPaidSeasonalEvent(Record());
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
         // The place is added first, since the next line uses the pointer without a check. A place
         // that is finished already ends the deed, so one record gets the 1000 coins once, and two
         // devices that both finish it must come to the same.
         Record().AddPlayerLocation(kDefaultLocation);
         if (Record().GetPlayerLocation(kDefaultLocation)->isRequested) return;
         PayPrize(kDefaultLocation, 1000);
         Record().CompletePlayerLocationRequest(kDefaultLocation);
       }},
      {"finished a quest", FinishQuest},
      {"finished a challenge", [] { PayPrize("AreaChallenge_Ice", 440); }},
      {"lent it to another player", LendToAnotherPlayer},
      {"had a wrong clock",
       [this] {
         // The clock is wrong just during the deed and right again for the syncs, which therefore
         // meet dates that lie 300 days in the future.
         Device().clockAhead = engine::TimeSpan::FromDays(300);
         UseBooster();
         WumpleInventory::AddBerries(7, BerryEffector::LEVELWIN);
         BeginEventMap();
         MinimapEventManager::Instance()->RecordLevelWin(2);
         Device().clockAhead = {};
       }},
      {"was offline",
       [this] {
         Device().isOnline = false;
         UseBooster();
         WumpleInventory::RemoveCoins(50, CoinEffector::BUYCOSTUME);
         // This try has to fail and leave what was just done in the record, for the later syncs to
         // bring. Going online again is part of the deed, because both devices' records use the
         // same Device() here.
         EXPECT_FALSE(Sync());
         Device().isOnline = true;
       }},
      {"played before signing in",
       [] {
         // The maximum matters for the expected text, where this acts on the phone's record of
         // level 30 and must not lower it. On a new save it gives 1.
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
  // The coins and boosters cover what two deeds spend, such as 200 coins for two costumes, so no
  // balance falls below zero here. ADebtIsForgivenOnce deals with that.
  WumpleInventory::AddCoins(1000, CoinEffector::MISSION);
  Grant(SuperFill, 34, RewardSequenceType::MISSION);
  for (int i = 0; i < 3; ++i) HeartService::Any().RemoveHeart();
  Record().activeChallengeId = "BrunkoWeek";
  Record().activeAreaChallengeId = "AreaChallenge_Jungle";
  SeeAds();
  phone = Record();
  SyncAs(phone);
  // The tablet starts from a new save and gets the rest from the cloud. The phone syncs once more
  // after it, so that both records and the row kept below know of each other.
  Record() = tablet = Service().GetNewSave();
  SyncAs(tablet);
  SyncAs(phone);
  const std::string row = RawRow();

  for (const Deed& first : deeds) {
    for (const Deed& second : deeds) {
      SCOPED_TRACE(std::string(first.name) + " on the one, " + second.name + " on the other");
      Record() = phone;
      first.act();
      second.act();
      const std::string expected = Belongings();

      // Puts the cloud back to what both devices last saw. Otherwise the row would still hold the
      // deeds of the pair before, and they would be merged into this one.
      PutRawRow(row);
      VuvavedPlayerData devices[] = {phone, tablet};
      const Deed* done[] = {&first, &second};
      for (int i : {0, 1}) {
        // A first play happens on a new save that has not met the cloud. The expected text was
        // made on the phone's record, so what a new save starts with must not come on top of what
        // the account has.
        Record() = done[i]->isFirstPlay ? Service().GetNewSave() : devices[i];
        done[i]->act();
        devices[i] = Record();
      }
      // The first device syncs twice, because the second one's deed reaches the cloud only after
      // the first one's sync.
      for (int i : {0, 1, 0}) SyncAs(devices[i]);
      for (int i : {0, 1}) {
        Record() = devices[i];
        EXPECT_EQ(Belongings(), expected);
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
  for (const int level : {1, 3}) {
    for (const bool isPhoneFirst : {true, false}) {
      SCOPED_TRACE(level);
      PutRawRow(row);
      VuvavedPlayerData winner = phone, loser = tablet;
      Record() = winner;
      // Level 1 was won before the tablet joined, so in that round the winner does nothing new,
      // and the loss must bring both to 0. In the other the winner has won level 3, and both must
      // show 3 although the loser was reset.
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

// Its prize counts once, so the next game of the day is still to come.
TEST_F(TwoDevicesTest, TheDaysFirstBoxGameIsTheSameOnBoth) {
  const auto play = [] {
    // CountStart comes before Count, as the mark is named after the new number. Both devices thus
    // make "box 1" without knowing of each other's game, and the syncs must leave 70 coins rather
    // than 140 and a count of 1 rather than 2.
    DailyStarts starts(Record());
    starts.CountStart();
    const OneGrant once(Record(), "box " + std::to_string(starts.Count()));
    WumpleInventory::AddCoins(70, CoinEffector::MISSION);
  };
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  const int coins = Record().GetCoins();
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  for (VuvavedPlayerData* device : {&phone, &tablet}) {
    Record() = *device;
    play();
    *device = Record();
  }
  SyncAs(phone);
  SyncAs(tablet);
  EXPECT_EQ(Record().GetCoins(), coins + 70);
  EXPECT_EQ(DailyStarts(Record()).Count(), 1);
}

// Each round goes back to the save without costumes and buys one. The earlier ones must return
// from the cloud together with their price: after the fourth round there are 4 costumes and 400
// coins less than in the backup.
TEST_F(TwoDevicesTest, AnOlderSaveThatIsPutBackPaysForAllThatItBuys) {
  SignInOn("phone");
  WumpleInventory::AddCoins(1000, CoinEffector::MISSION);
  ASSERT_TRUE(Sync());
  const int coins = Record().GetCoins();
  Quit();
  const std::string saves = Device().Path("persistent"), notes = Device().Path("cache");
  std::map<std::string, engine::Bytes> backup;
  for (const std::string& folder : {saves, notes})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
      if (entry.is_regular_file()) backup[entry.path()] = engine::Files::ReadBytes(entry.path()).value();
  for (int costumes = 1; costumes <= 4; ++costumes) {
    // The first round finds the game closed already; later ones must close it before its files
    // change. Rounds 1 and 2 put back the saves alone, 3 and 4 the cache folder as well. A file
    // that can't be read counts as different and is written again, while files made since the
    // backup stay.
    if (IsRunning()) Quit();
    // Some tools restore the notes, too, and leave alone what is the same.
    for (const auto& [file, old] : backup)
      if ((costumes > 2 || file.starts_with(saves)) && engine::Files::ReadBytes(file) != old)
        ASSERT_TRUE(engine::Files::Write(file, old));
    SignInOn("phone");
    WumpleInventory::RemoveCoins(100, CoinEffector::BUYCOSTUME);
    Record().ownedCostumes.push_back(engine::NewGuid());
    ASSERT_TRUE(Sync());
    EXPECT_EQ(std::ssize(Record().ownedCostumes), costumes);
    EXPECT_EQ(Record().GetCoins(), coins - 100 * costumes);
  }
}

// Without the mark another device could add the same, and without the date this one. Who hears of the goods
// may save.
TEST_F(TwoDevicesTest, AKillLeavesNoGiftWithoutItsMark) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  // The kill comes at the first save, yet the 3 boosters, the mark and the streak of 5 must all be
  // there afterwards. So the save asked for inside the OneGrant's scope must not write by itself:
  // the first one to reach the disk has to hold the streak too.
  ASSERT_TRUE(KillAtSave(1, [] {
    {
      const OneGrant once(Record(), "a link");
      Grant(SuperFill, 3, RewardSequenceType::OTHER);
      Service().Save(false);
    }
    Record().dailyGiftStreak = 5;
    Service().Save(false);
  }));
  SignInOn("phone");
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 3);
  EXPECT_THAT(Record().grantMarks, testing::Contains("a link"));
  EXPECT_EQ(Record().dailyGiftStreak, 5);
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
  {
    // The purchase arrives while another grant is still open, and the kill follows as soon as that
    // scope ends.
    const OneGrant once(Record(), "a link that sells");
    deliver();
  }
  Kill();
  SignInOn("phone");
  // Either outcome will do here, as long as a store that was told finds the 10 boosters on the
  // disk. The next delivery has the same transaction id, so it must end at 10 in both cases and
  // not at 20.
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), isTold ? 10 : 0);
  deliver();
  EXPECT_TRUE(isTold);
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 10);
}

TEST_F(TwoDevicesTest, AnOlderVersionOnTheOtherDeviceLosesNothing) {
  SignInOn("phone");
  Grant(SuperFill, 34, RewardSequenceType::MISSION);
  BeginEventMap();
  MinimapEventManager::Instance()->RecordLevelWin(4);
  ASSERT_TRUE(Sync());
  VuvavedPlayerData cloud = Record();
  // The cloud's record has no copy, as one of an older version. Its lower progress gets a fresh
  // date, so a merge that trusted the later date would fall back from level 4 to 2.
  cloud.copy = {};
  cloud.activeMinimapEventProgress = 2;
  cloud.activeMinimapLastLevelOutcomeDate = Now();
  cloud.boosterInventory.Remove(SuperFill, 4);
  cloud.StampBoosterInventory();
  UseBooster();
  const VuvavedPlayerData merged = MergePlayerData(Record(), cloud);
  // 34 less the 4 used in the cloud and the 1 used here. Taking either inventory whole would give
  // 30 or 33.
  EXPECT_EQ(merged.boosterInventory.GetQuantity(SuperFill), 29);
  EXPECT_EQ(merged.activeMinimapEventProgress, 4);
}

// Another server began with the record of when nobody had any.
TEST_F(TwoDevicesTest, TheFirstBoostersComeAlongToAServerThatKnowsOfNone) {
  SignInOn("phone");
  VuvavedPlayerData phone = Service().GetNewSave(), tablet = phone;
  tablet.copy = DeviceCopy::Begin(tablet);
  for (VuvavedPlayerData* device : {&phone, &tablet}) SyncAs(*device);
  const std::string elsewhere = RawRow();
  phone.boosterInventory.Add(SuperFill, 5);
  for (VuvavedPlayerData* device : {&phone, &tablet}) SyncAs(*device);
  // This row is from before the five boosters, which the tablet has just from a sync. It must
  // bring them along all the same: 5, neither 0 as in the row nor 10.
  PutRawRow(elsewhere);
  SyncAs(tablet);
  EXPECT_EQ(tablet.boosterInventory.GetQuantity(SuperFill), 5);
}

// It drops the books that it doesn't know.
TEST_F(TwoDevicesTest, LivesWonWithAnOlderVersionStay) {
  SignInOn("phone");
  Grant(ExtraHearts, 1, RewardSequenceType::MISSION);
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  ASSERT_TRUE(PlayOlderVersion([](VuvavedPlayerData& cloud) { cloud.extraHearts += 3; }));
  // The phone loses a life before it hears of the 3 that the older version added. Both changes
  // must hold, which makes 8. The tablet syncs again at the end to learn of the loss.
  --phone.extraHearts;
  for (VuvavedPlayerData* device : {&tablet, &phone, &tablet}) SyncAs(*device);
  for (const VuvavedPlayerData* device : {&phone, &tablet})
    EXPECT_EQ(device->hearts + device->extraHearts, 5 + 1 + 3 - 1);
}

// Who doesn't know of the syncs drops them, and the next device begins their list anew.
TEST_F(TwoDevicesTest, AnOlderVersionBetweenTwoSyncsDoublesNothing) {
  const auto syncAsOlderVersion = [this] {
    // Works on its own copy of the record, so Record() keeps its notes for the next real sync
    // while the cloud's row loses them.
    VuvavedPlayerData record = Record();
    record.playerId = user;
    record.copy = {};
    ASSERT_TRUE(Answer<bool>([&](auto done) { Service().Dynamo()->SavePlayer(done, &record, {}); }));
  };
  SignInOn("phone");
  syncAsOlderVersion();
  VuvavedPlayerData tablet = Service().GetNewSave();
  Grant(SuperFill, 10, RewardSequenceType::MISSION);
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record();
  // The phone's 10 boosters are in the row already and are now written again without the notes
  // that tell so. Neither the tablet, which meets the cloud for the first time, nor the phone may
  // take them for another 10.
  syncAsOlderVersion();
  SyncAs(tablet);
  SyncAs(phone);
  EXPECT_EQ(phone.boosterInventory.GetQuantity(SuperFill), 10);

  // The phone doesn't learn that its record has arrived.
  Grant(SuperFill, 1, RewardSequenceType::MISSION);
  WumpleInventory::AddCoins(20, CoinEffector::MISSION);
  // Cut loses the answer but not the write, so the phone can't tell whether its eleventh booster
  // was sent. Then the older version writes a row without notes, and the next sync must still end
  // at 11, not 12.
  Spoil(online::Fault::Cut, {.call = "UpdateTableData"});
  EXPECT_FALSE(Sync());
  Mend();
  syncAsOlderVersion();
  ASSERT_TRUE(Sync());
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 11);
}

// It shows what it has seen in the cloud, which the tablet's older version goes on to change. The first time
// nobody has booked anything there.
TEST_F(TwoDevicesTest, ANewDeviceThatCantWriteYetDoesNotDoubleWhatAnOlderVersionHasWon) {
  SignInOn("phone");
  AllowErrors("");
  VuvavedPlayerData tablet = Service().GetNewSave();
  tablet.playerId = user;
  tablet.copy = {};
  tablet.highestLevelCompletedIndex = 20;
  tablet.boosterInventory.Add(SuperFill, 30);
  tablet.totalBoostersUsed = 5;
  ASSERT_TRUE(Answer<bool>([&](auto done) { Service().Dynamo()->SavePlayer(done, &tablet, {}); }));
  const auto play = [](VuvavedPlayerData& cloud) {
    cloud.boosterInventory.Add(SuperFill, 1);
    ++cloud.totalBoostersUsed;
    cloud.StampBoosterInventory();
  };
  // In the first round the older version goes from 30 to 31, the new device uses one of them, the
  // older one wins another, and the sync gives 30 + 2 - 1 = 31. The grant at the end makes it 32,
  // so the next round starts two higher. The uses are 7 and then 9, as UseBooster doesn't count
  // them.
  for (int wins = 1; wins <= 3; wins += 2) {
    SCOPED_TRACE(wins);
    ASSERT_TRUE(PlayOlderVersion(play));
    Record() = Service().GetNewSave();
    // The device can read the cloud but not write to it. It has to show the boosters it saw there
    // and still remember that they are the cloud's and not its own winnings.
    Spoil(online::Fault::Refuse, {.call = "UpdateTableData"});
    EXPECT_FALSE(Sync());
    Mend();
    EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 30 + wins);
    UseBooster();
    ASSERT_TRUE(PlayOlderVersion(play));
    ASSERT_TRUE(Sync());
    EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 30 + wins);
    EXPECT_EQ(Record().totalBoostersUsed, 5 + wins + 1);
    Grant(SuperFill, 1, RewardSequenceType::MISSION);
    ASSERT_TRUE(Sync());
  }
}

// The laptop's version neither says that it has moved something, nor drops the note of who did so last. The
// tablet had the same until its update, and has only been opened since.
TEST_F(TwoDevicesTest, AnUpdatedDeviceKeepsWhatAnOlderVersionHasMovedMeanwhile) {
  // The result of find is used without a check, so a record passed in must hold a WumpleHouse.
  const auto house = [](VuvavedPlayerData& record) -> NpcPlacematData& {
    return *std::ranges::find(record.placematPositions.Edit(), "WumpleHouse", &NpcPlacematData::npcId);
  };
  const auto playOlderVersion = [](VuvavedPlayerData& record) {
    // NoteSyncs runs first, while the record still has its syncs and its copy, which the next
    // lines empty.
    CopySync::NoteSyncs(record);
    record.syncs = {};
    record.copy = {};
    record.boosterBook = record.livesBook = {};
    record.doneBook = {};
    record.grantees = {};
  };
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  for (const bool isPhoneFirst : {true, false}) {
    SCOPED_TRACE(isPhoneFirst ? "the phone syncs first" : "the tablet syncs first");
    VuvavedPlayerData phone = Record(), tablet = phone;
    tablet.syncs = tablet.copy.others;
    playOlderVersion(tablet);

    VuvavedPlayerData laptop = tablet;
    // The place differs between the rounds, since moving the house to where it stands already
    // would prove nothing. The name of the coins contains the place, so it differs as well.
    const int2 place{isPhoneFirst ? 27 : 25, 20};
    house(laptop).tilePosition = place;
    laptop.AddCoins(30, "laptop" + place.ToString());
    ASSERT_TRUE(Answer<bool>([&](auto done) { Service().Dynamo()->SavePlayer(done, &laptop, {}); }));

    if (isPhoneFirst) SyncAs(phone);
    // The update comes between the tablet's last play with the older version and its first sync
    // with this one. The tablet still has the house at its old place, which must not win over the
    // laptop's move, whether or not the phone has synced before.
    AfterUpdate::Note(tablet);
    SyncAs(tablet);
    EXPECT_EQ(house(tablet).tilePosition, place);
    SyncAs(phone);
    EXPECT_EQ(house(phone).tilePosition, place);
  }
}

// That had noted other counts at each sync, but not these.
TEST_F(TwoDevicesTest, AnUpdateDoublesNoProgress) {
  SignInOn("phone");
  WinForGoal(5);
  ASSERT_TRUE(Sync());
  // Without these counts the points don't tell how much of the progress the cloud has already. The
  // 5 must not be added again as new: 5 + 2 is 7, not 12. The second round goes on to 9.
  for (SyncPoint& point : Record().copy.points) point.done.reset();
  for (const int progress : {7, 9}) {
    WinForGoal(2);
    ASSERT_TRUE(Sync());
    EXPECT_EQ(Record().activeSeasonalEventProgress, progress);
  }
}

// Each has had as many before as a record has marks for.
TEST_F(TwoDevicesTest, AGiftThatBothHadCountsOnceHoweverLongOneWasOffline) {
  // Both devices get the same 20 gifts, and each 30 times 12, or 360, of its own. At a coin each
  // that makes 20 + 2 * 360 = 740 more; counting the common ones twice would give 760.
  constexpr int kBoth = 20, kDays = 30, kDaily = 12;
  const auto give = [](int gifts, const std::string& name) {
    for (int gift = 0; gift < gifts; ++gift) {
      const OneGrant once(Record(), name + std::to_string(gift));
      WumpleInventory::AddCoins(1, CoinEffector::MISSION);
    }
  };
  SignInOn("phone");
  for (int gift = 0; gift < 400; ++gift) Record().grantMarks.push_back("older" + std::to_string(gift));
  ASSERT_TRUE(Sync());
  for (const bool syncsDaily : {true, false}) {
    SCOPED_TRACE(syncsDaily);
    // The second round needs names of its own, or its gifts would meet the marks of the first.
    const std::string both = syncsDaily ? "both" : "again both";
    VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
    SyncAs(tablet);
    const int coins = Record().GetCoins();
    give(kBoth, both);
    give(kDays * kDaily, both + " tablet");
    tablet = Record();

    Record() = phone;
    give(kBoth, both);
    for (int day = 0; day < kDays; ++day) {
      // The slash keeps the names apart: without it, gift 11 of day 1 and gift 1 of day 11 would
      // both end in "day111".
      give(kDaily, both + " day" + std::to_string(day) + "/");
      if (syncsDaily) ASSERT_TRUE(Sync());
    }
    // In the round without daily syncs this one brings all 380 of the phone's gifts at once.
    ASSERT_TRUE(Sync());
    SyncAs(tablet);
    EXPECT_EQ(Record().GetCoins(), coins + kBoth + 2 * kDays * kDaily);
  }
}

TEST_F(TwoDevicesTest, AGuestsGiftCountsOnceHoweverMuchTheirAccountHasHad) {
  const auto give = [](VuvavedPlayerData& record, const std::string& name) {
    const OneGrant once(record, name);
    record.AddCoins(100);
  };
  SignInOn("phone");
  for (int gift = 0; gift < 400; ++gift) Record().grantMarks.push_back("older" + std::to_string(gift));
  const std::string nearlyForgotten = "older99";
  // The rounds differ in what else was given: something the account alone has, something both
  // have, and something the account had long ago and is about to forget. The gift whose name
  // starts with "gift" goes to guest and phone in each round and must bring 100 coins once.
  for (const std::string& newest : {std::string("of nobody else"), std::string("of both"), nearlyForgotten}) {
    SCOPED_TRACE(newest);
    VuvavedPlayerData guest = Service().GetNewSave();
    give(guest, "gift " + newest);
    if (newest != "of nobody else") give(guest, newest);
    if (newest != nearlyForgotten) give(Record(), newest);
    // New grants push the older marks out until this one is the next to go. The loop relies on a
    // full list dropping its marks from the front, and would not end otherwise.
    while (newest == nearlyForgotten && Record().grantMarks.front() != newest)
      give(Record(), engine::NewGuidDigits());
    ASSERT_TRUE(Sync());
    VuvavedPlayerData phone = Record();
    const int coins = Record().GetCoins();
    SyncAs(guest);
    // The phone is given the gift after the guest's sync has brought it to the cloud, but before
    // the phone has heard of that.
    give(phone, "gift " + newest);
    SyncAs(phone);
    EXPECT_EQ(Record().GetCoins(), coins + 100);
  }
}

// More than a record remembers, on two devices together. A third was given one of the last things, too.
TEST_F(TwoDevicesTest, AGiftCountsOnceThoughTwoDevicesWereGivenMuchWhileApart) {
  // The gifts of one device are fewer than the 400 marks that fill the record, but the 560 of both
  // are more. The marks alone can't show that all of them have been counted.
  constexpr int kApart = 280;
  const auto give = [](const std::string& name) {
    const OneGrant once(Record(), name);
    Record().AddCoins(1);
  };
  SignInOn("phone");
  for (int gift = 0; gift < 400; ++gift) Record().grantMarks.push_back("older" + std::to_string(gift));
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave(), laptop = Service().GetNewSave();
  for (VuvavedPlayerData* device : {&tablet, &laptop, &phone}) SyncAs(*device);
  const int coins = Record().GetCoins();
  for (const auto& [device, name] : {std::pair{&phone, "phone"}, {&tablet, "tablet"}}) {
    Record() = *device;
    for (int gift = 0; gift < kApart; ++gift) give(name + std::to_string(gift));
    *device = Record();
  }
  for (VuvavedPlayerData* device : {&tablet, &phone, &tablet, &phone}) SyncAs(*device);
  Record() = laptop;
  // This is "phone180", which the phone has had. The laptop last synced before those gifts, so to
  // itself it is new, yet the total must stay at 560 coins more.
  give("phone" + std::to_string(kApart - 100));
  ASSERT_TRUE(Sync());
  EXPECT_EQ(Record().GetCoins(), coins + 2 * kApart);
}

TEST_F(TwoDevicesTest, AGiftThatBothHadCountsOnceThoughAnAnswerWasLostBefore) {
  const auto give = [](const char* name) {
    const OneGrant once(Record(), name);
    Win(1);
  };
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  const int coins = Record().GetCoins(), boosters = Record().boosterInventory.GetQuantity(SuperFill);
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  // SyncAs has left the tablet's record in place, so these two gifts are the tablet's and reach
  // the cloud first.
  give("a gift");
  give("the next gift");
  ASSERT_TRUE(Sync());

  Record() = phone;
  give("a gift");
  // The lost answer falls between the phone's two gifts. The next sync must neither repeat the
  // first nor miss that the other is known too: two gifts make 200 coins and 2 boosters.
  Spoil(online::Fault::Cut, {.call = "UpdateTableData"});
  EXPECT_FALSE(Sync());
  Mend();
  give("the next gift");
  ASSERT_TRUE(Sync());
  EXPECT_EQ(Record().GetCoins(), coins + 200);
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), boosters + 2);
}

TEST_F(TwoDevicesTest, AGiftThatBothHadCountsOnceThoughOneWasGivenItDuringASync) {
  const auto give = [](const std::string& name) {
    const OneGrant once(Record(), name);
    Win(1);
  };
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  bool isDuring = true;
  // Gives the gift after 0, 1, 2 and more frames of a sync, until the sync has ended by then; that
  // last round gives it afterwards. The frame is in the gift's name, so the rounds share no marks.
  for (int frame = 0; isDuring; ++frame) {
    SCOPED_TRACE(frame);
    for (VuvavedPlayerData* device : {&phone, &tablet, &phone}) SyncAs(*device);
    const int coins = Record().GetCoins();
    const std::string gift = "a gift in frame " + std::to_string(frame);
    ASSERT_TRUE(Sync([&] {
      Play().Frames(frame);
      isDuring = Service().isSyncingPlayerData;
      give(gift);
    }));
    phone = Record();
    Record() = tablet;
    give(gift);
    ASSERT_TRUE(Sync());
    tablet = Record();
    // Depending on the frame, the phone's gift went along with its sync or has still to be sent.
    // Both devices must have 100 coins more either way.
    for (VuvavedPlayerData* device : {&phone, &tablet}) {
      SyncAs(*device);
      EXPECT_EQ(device->GetCoins(), coins + 100);
    }
  }
}

// Which didn't name who was given what.
TEST_F(TwoDevicesTest, AGiftThatOneHadFromAnOlderVersionCountsOnce) {
  const auto give = [](VuvavedPlayerData& record, const std::string& name) {
    const OneGrant once(record, name);
    // The coins get a name made from the gift's just where the record's copy has no id. The
    // boosters come without one, so the sync has to recognise them in another way.
    record.AddCoins(100, record.copy.id.empty() ? "phone/" + name : "");
    record.boosterInventory.Add(SuperFill, 2);
    record.StampBoosterInventory();
  };
  AllowErrors("");
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  for (const std::string way : {"the tablet is the second to sync", "a guest signs in", "an answer is lost"}) {
    SCOPED_TRACE(way);
    for (VuvavedPlayerData* device : {&phone, &tablet, &phone}) SyncAs(*device);
    const int coins = Record().GetCoins(), boosters = Record().boosterInventory.GetQuantity(SuperFill);
    if (way == "a guest signs in") tablet = Service().GetNewSave();
    give(tablet, way);
    ASSERT_TRUE(PlayOlderVersion([&](VuvavedPlayerData& cloud) { give(cloud, way); }));
    if (way == "an answer is lost") {
      Record() = tablet;
      Spoil(online::Fault::Cut, {.call = "UpdateTableData"});
      EXPECT_FALSE(Sync());
      Mend();
      // Keeps the record as the failed sync left it, since that try may have noted something that
      // the next one needs.
      tablet = Record();
    }
    // The tablet and the phone take turns, as a gift could be doubled only after some syncs.
    // Before the fifth the older version writes the row again without a change of its own. The
    // totals are checked at each step, so the number shown tells which sync went wrong.
    for (int sync = 0; sync < 10; ++sync) {
      if (sync == 4) ASSERT_TRUE(PlayOlderVersion([](VuvavedPlayerData&) {}));
      SyncAs(sync % 2 == 0 ? tablet : phone);
      EXPECT_EQ(Record().GetCoins(), coins + 100) << sync;
      EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), boosters + 2) << sync;
    }
  }
}

// Neither of which has told a cloud of it.
TEST_F(TwoDevicesTest, AGiftCountsOnceWhereAGameThatWasLeftOnTheDeviceHasItToo) {
  SignInOn("phone");
  VuvavedPlayerData left = Service().GetNewSave();
  Record() = Service().GetNewSave();
  for (VuvavedPlayerData* game : {&left, &Record()}) {
    const OneGrant once(*game, "a gift");
    game->AddCoins(100);
    game->boosterInventory.Add(SuperFill, 2);
  }
  // Both games had the gift under the same name, so joining them must leave 100 coins and 2
  // boosters, not 200 and 4.
  CopySync::Arrive(Record(), &left);
  EXPECT_EQ(Record().GetCoins(), 100);
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 2);
}

TEST_F(TwoDevicesTest, LivesLostWithAClockAheadGrowBackOnce) {
  SignInOn("phone");
  HeartService& lives = engine::NewObject<HeartService>("HeartService");
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  Record() = phone;
  // By this clock the lives are lost 30 days from now, and with that date kept none would come
  // back for a month. After 61 true minutes there must be two, one for each half hour, and the
  // syncs after that must not add them again.
  Device().clockAhead = engine::TimeSpan::FromDays(30);
  while (lives.HeartsRemaining() > 0) lives.RemoveHeart();
  ASSERT_TRUE(Sync());
  Device().clockAhead = {};
  Play().Frames(2);
  phone = Record();
  SyncAs(tablet);
  Pass(engine::TimeSpan::FromMinutes(61));
  for (VuvavedPlayerData* device : {&phone, &tablet, &phone}) {
    SyncAs(*device);
    EXPECT_EQ(lives.HeartsRemaining(), 2);
  }
}

// Only the back-end tells the phone the time. Another one with the same clock hears it from a server too, but
// after it took the lives from the cloud.
TEST_F(TwoDevicesTest, LivesLostWithAWrongClockComeBackOnBothAtOnce) {
  AllowErrors("");
  const auto take = [&](const std::string& device, int hoursAhead = 0) {
    UseDevice(device).clockAhead = engine::TimeSpan::FromHours(hoursAhead);
    // Just the devices with a wrong clock are cut off from the time servers, and before they sign
    // in, so that the game starts without them.
    for (const char* host : {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"})
      if (hoursAhead != 0) Device().settings[host] = "http://127.0.0.1:1/";
    SignInOn(device);
    engine::NewObject<HeartService>("HeartService");
    Play().Frames(2);
  };
  for (const int hoursAhead : {-24, 24}) {
    SCOPED_TRACE(hoursAhead);
    const std::string phone = "phone" + std::to_string(hoursAhead),
                      tablet = "tablet" + std::to_string(hoursAhead);
    take(phone, hoursAhead);
    while (HeartService::Any().HeartsRemaining() > 0) HeartService::Any().RemoveHeart();
    ASSERT_TRUE(Sync());
    Pass(engine::TimeSpan::FromMinutes(35));
    take(tablet);
    ASSERT_TRUE(Sync());
    Play().Frames(2);
    // Lives take half an hour each, so 35 minutes give one life and 5 minutes towards the next,
    // which leaves 25.
    EXPECT_EQ(HeartService::Any().HeartsRemaining(), 1);
    EXPECT_NEAR(HeartService::Any().TimeUntilNextHeart()->TotalMinutes(), 25, 1);

    for (const std::string& device : {"another " + phone, "a killed " + phone}) {
      SCOPED_TRACE(device);
      take(device, hoursAhead);
      ASSERT_TRUE(Sync());
      // The killed one loses what the running game knew after its sync and has to count from what
      // its disk holds.
      if (device.starts_with("a killed")) {
        Play().Wait(1);
        Kill();
        SignInOn(device);
        engine::NewObject<HeartService>("HeartService");
      }
      engine::Settings::Set("SERVER_TIME_HOST_1", "");
      Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
      Play().Frames(2);
      ASSERT_EQ(HeartService::Any().HeartsRemaining(), 1);
      EXPECT_NEAR(HeartService::Any().TimeUntilNextHeart()->TotalMinutes(), 25, 1);
    }
    // Three hours are six lives' worth of time, so the next round doesn't start within this one's
    // countdown.
    Pass(engine::TimeSpan::FromHours(3));
  }
}

// They were lost before the phone was switched off. Its clock is wrong when it starts again, and a server
// tells the time only after the game has signed in, or synced, or was killed then.
TEST_F(TwoDevicesTest, ASyncCountsLivesByTheTrueTime) {
  AllowErrors("");
  // hoursOff is how long the phone is off, plus 5 minutes, and hoursAhead how wrong its clock is
  // then. In the first case 5 true minutes give no life, though the clock claims 3 hours more. In
  // the others 2 hours and 5 minutes give 4, though by the clock the lives aren't even lost yet.
  const struct {
    const char* name;
    int hoursOff, hoursAhead;
    bool isToldAfterSync, isKilled;
    int lives;
  } cases[] = {{"ahead", 0, 3, false, false, 0},
               {"behind, told after the sync", 2, -24, true, false, 4},
               {"behind, told after a kill", 2, -24, true, true, 4}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    SignInOn(each.name);
    ASSERT_TRUE(Sync());
    // Filled first, so that each case loses its lives anew at a known time, whatever the sync
    // brought.
    HeartService::Any().FillHearts();
    while (HeartService::Any().HeartsRemaining() > 0) HeartService::Any().RemoveHeart();
    Service().Save(false);
    Quit();
    Pass(engine::TimeSpan::FromHours(each.hoursOff) + engine::TimeSpan::FromMinutes(5));
    Device().clockAhead = engine::TimeSpan::FromHours(each.hoursAhead);
    for (const char* host : {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"})
      Device().settings[host] = "http://127.0.0.1:1/";
    SignInOn(each.name);
    if (each.isToldAfterSync) ASSERT_TRUE(Sync());
    if (each.isKilled) {
      Play().Wait(1);
      Kill();
      // The game starts again without the settings that kept it from the time servers.
      Device().settings.clear();
      SignInOn(each.name);
    }
    engine::Settings::Set("SERVER_TIME_HOST_1", "");
    if (!each.isToldAfterSync) ASSERT_TRUE(Sync());
    Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
    engine::NewObject<HeartService>("HeartService");
    Play().Frames(2);
    EXPECT_EQ(HeartService::Any().HeartsRemaining(), each.lives);
  }
}

// The phone's clock is behind, and the network so bad that nobody tells it the time while it syncs.
TEST_F(TwoDevicesTest, BoughtHoursOfLivesOutlastASyncWithoutTheTime) {
  AllowErrors("");
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  Quit();
  Pass(engine::TimeSpan::FromDays(3));
  Device().clockAhead = -engine::TimeSpan::FromDays(1);
  for (const char* host : {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"})
    Device().settings[host] = "http://127.0.0.1:1/";
  Spoil(online::Fault::Stall, {.call = "GetTime"});
  SignInOn("phone");
  Grant(UnlimitedHearts, 3, RewardSequenceType::IAP, "lives");
  // Whether this sync succeeds is left open; what matters is what it leaves behind. The 3 hours
  // were granted by a clock that is a day behind, so by the true time they would seem to be over.
  Sync();
  Mend();
  for (const char* device : {"phone", "tablet"}) {
    SignInOn(device);
    ASSERT_TRUE(Sync());
    const auto left = HeartService::Any().UnlimitedHeartsTimeLeft();
    EXPECT_NEAR(left ? left->TotalHours() : 0, 3, 0.1) << device;
  }
}

// What both were given for the same counts once. Those that run on both already make them end together.
TEST_F(TwoDevicesTest, UnlimitedLivesOfTheOneFollowThoseOfTheOther) {
  SignInOn("phone");
  HeartService::Any().GrantUnlimitedHeartsBooster(engine::TimeSpan::FromHours(7));
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  // The hours that each device bought have no OneGrant and add up, though they share a sku, while
  // the quest counts once. That makes 7 + 2 + 2 + 4 = 15 on both.
  for (VuvavedPlayerData* device : {&phone, &tablet}) {
    Record() = *device;
    Grant(UnlimitedHearts, 2, RewardSequenceType::IAP, "lives");
    {
      const OneGrant once(Record(), "a quest");
      Grant(UnlimitedHearts, 4, RewardSequenceType::TUVOQUEST);
    }
    *device = Record();
    Play().Frames(1);
  }
  for (VuvavedPlayerData* device : {&phone, &tablet, &phone}) SyncAs(*device);
  for (const VuvavedPlayerData& device : {phone, tablet}) {
    Record() = device;
    EXPECT_NEAR(HeartService::Any().UnlimitedHeartsTimeLeft()->TotalHours(), 7 + 2 + 2 + 4, 0.1);
  }
}

// Neither device takes away what is left by the other's countdown.
TEST_F(TwoDevicesTest, AnHourThatBothWereGivenEndsWithTheLaterOne) {
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  // The phone's hour runs from minute 40 to 100 and the tablet's from 80 to 140. At minute 80 the
  // phone has 20 minutes left and the tablet 60, and the result must be 60, neither 20 nor 80. The
  // tablet's hour is the later one in both rounds; what changes is who syncs first.
  for (const auto& [first, then] : {std::pair{&phone, &tablet}, {&tablet, &phone}}) {
    SyncAs(tablet);
    for (VuvavedPlayerData* device : {&phone, &tablet}) {
      Pass(engine::TimeSpan::FromMinutes(40));
      Record() = *device;
      {
        const OneGrant once(Record(), first == &phone ? "an hour" : "another hour");
        Grant(UnlimitedHearts, 1, RewardSequenceType::OTHER);
      }
      *device = Record();
    }
    for (VuvavedPlayerData* device : {first, then, first}) SyncAs(*device);
    Record() = phone;
    EXPECT_NEAR(HeartService::Any().UnlimitedHeartsTimeLeft()->TotalMinutes(), 60, 2);
    // Lets this round's hour run out, so that nothing of it is added to the next.
    Pass(engine::TimeSpan::FromHours(2));
  }
}

// Each has spent the same coins, and wins some before it hears of the other's.
TEST_F(TwoDevicesTest, ADebtIsForgivenOnce) {
  SignInOn("phone");
  WumpleInventory::AddCoins(1000, CoinEffector::MISSION);
  ASSERT_TRUE(Sync());
  VuvavedPlayerData phone = Record(), tablet = Service().GetNewSave();
  SyncAs(tablet);
  // Both devices act before either syncs, so neither knows of the other's deed. The phone's second
  // sync then brings it the tablet's.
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
  // Each spent the same coins, at least 1000, so together they are that much below zero. The 30
  // won on each must then leave 60 on both: the debt is gone, but was not written off a second
  // time, which would give coins that nobody won.
  ASSERT_LE(Record().GetUnadjustedCoins(), -1000);
  onEach([] { WumpleInventory::AddCoins(30, CoinEffector::MISSION); });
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
  Device().clockAhead = -engine::TimeSpan::FromDays(300);
  AllowErrors("");
  // The game starts offline with a clock 300 days behind the grant. Going by the end date alone,
  // it would show those 300 days on top of the 2 hours.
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
  // The disk keeps these 14 boosters, while the next win reaches just the cloud, which then has
  // 15. The two runs after the kill add 4 to the disk's 14, and the sync must add them to the 15:
  // 19 boosters and 1900 coins, not 18.
  Win(4);
  Device().SetDiskFull(true);
  AllowErrors("");
  Win(1);
  ASSERT_TRUE(Sync());
  Kill();
  Device().SetDiskFull(false);

  Device().isOnline = false;
  for (int run = 0; run < 2; ++run) {
    Start("");
    Win(2);
    Quit();
  }
  Device().isOnline = true;
  SignInOn("phone");
  // The second sync shows that the first has noted what it sent.
  for (int sync = 0; sync < 2; ++sync) {
    ASSERT_TRUE(Sync());
    EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 19);
    EXPECT_EQ(Record().GetCoins(), coins + 1900);
  }
}

// Neither by the list of syncs nor by its amount does the second win differ from the forgotten one.
TEST_F(TwoDevicesTest, AnOlderVersionDoesNotHideWhatAFullDiskForgot) {
  SignInOn("phone");
  const int coins = Record().GetCoins();
  Win(10);
  ASSERT_TRUE(Sync());
  Device().SetDiskFull(true);
  AllowErrors("");
  Win(1);
  ASSERT_TRUE(Sync());
  const auto loaded = Answer<LoadFromAzureResult>(
      [&](auto done) { Service().Dynamo()->LoadPlayerById(done, Service().playFabId); });
  ASSERT_TRUE(loaded.playerData);
  VuvavedPlayerData cloud = *loaded.playerData;
  // Without its list of syncs, the row no longer shows that it had one which the phone has
  // forgotten.
  cloud.syncs = {};
  ASSERT_TRUE(Answer<bool>([&](auto done) { Service().Dynamo()->SavePlayer(done, &cloud, {}); }));
  Kill();
  Device().SetDiskFull(false);

  Device().isOnline = false;
  Start("");
  // The disk had 10 boosters and now has 11, the same number as the cloud with the forgotten win.
  // Comparing totals would find nothing to send, but there were 12 wins.
  Win(1);
  Quit();
  Device().isOnline = true;
  SignInOn("phone");
  ASSERT_TRUE(Sync());
  EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), 12);
  EXPECT_EQ(Record().GetCoins(), coins + 1200);
}

TEST_F(TwoDevicesTest, AKillInAnyFrameOrSaveOfASyncNeitherLosesNorDoubles) {
  SignInOn("phone");
  Grant(SuperFill, 5, RewardSequenceType::MISSION);
  ASSERT_TRUE(Sync());
  VuvavedPlayerData tablet = Service().GetNewSave();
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
         // One frame less than the number, so that the first kill comes before any frame has
         // passed.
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
    // Moves the kill one frame or save further each time, until the sync ends before it. That last
    // round is checked like the others.
    for (int number = 1; isKilled; ++number) {
      SCOPED_TRACE(when + " " + std::to_string(number));
      const VuvavedPlayerData phone = Record();
      Record() = tablet;
      Grant(SuperFill, 1, RewardSequenceType::MISSION);
      WinForGoal(3);
      // The tablet syncs first, so that the phone's sync has something to fetch as well as to send
      // when it is killed.
      SyncAs(tablet = Record());
      Record() = phone;
      Grant(SuperFill, 10, RewardSequenceType::IAP, "superpack");
      WumpleInventory::AddCoins(20, CoinEffector::MISSION);
      WinForGoal(2);
      // The disk must have the phone's wins before the sync begins, or an early kill would lose
      // them without the sync having any part in it.
      Service().Save(false);
      isKilled = kill(number);
      // In the last round nothing has killed the game at a save, so it is done here, and each
      // round goes on from the disk.
      if (IsRunning()) Kill();
      SignInOn("phone");
      ASSERT_TRUE(Sync());
      // Each round adds the tablet's 1 booster to the phone's 10, the phone's 20 coins, and 3 + 2
      // of progress. The totals run on through all rounds, so something lost or doubled shows in
      // the round where it happened.
      EXPECT_EQ(Record().boosterInventory.GetQuantity(SuperFill), boosters += 11);
      EXPECT_EQ(Record().GetCoins(), coins += 20);
      EXPECT_EQ(Record().activeSeasonalEventProgress, progress += 5);
      Service().Save(false);
    }
  }
}

}  // namespace
}  // namespace game
