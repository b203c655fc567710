/*
 * Plays two devices of one player through the village itself, with its popups, tabs and shops, and
 * checks that gifts, quests, purchases, wishes and lives neither double nor vanish when the
 * records meet. A test usually brings both devices to a common state, lets them act apart by
 * cutting the network or shifting a clock, and then takes them in turn with a sync each. The last
 * device in such a round is often the first one again, because it can only then hear what the
 * other sent after it. What would blur the result, such as the daily gift, is marked as taken
 * beforehand.
 */
#include <map>

#include "DevicesApartTest.h"
#include "content/constants/GameConstants.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "foundation/services/ServerTime.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/identity/ConnectReward.h"
#include "store/purchases/PurchaseDelivery.h"
#include "story/links/Deeplinks.h"
#include "support/TestFolder.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

using engine::TimeSpan;

// Settings that name the servers of the time. Tests override them for the phone alone, so that it
// can't correct its clock from there.
constexpr const char* kTimeHosts[] = {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"};

class TwoDevicesInTheVillageTest : public DevicesApartTest {
 protected:
  void PickBerriesOffline() {
    Device().isOnline = false;
    Play().Tap("HarvestButton");
    Play().Wait(1.5);
    PlayThrough();
  }
  // Where two villagers have coins to give.
  static void FinishPlace() {
    VuvavedPlayerData& record = Record();
    record.wumpleberryFTUEShown = true;
    record.placematPositions.Edit() = {{"TuvoWumple", "TuvoWumple", kDefaultLocation, {24, 4}, false},
                                       {"Zinnet", "Zinnet", kDefaultLocation, {30, 10}, false},
                                       {"bench", "GardenBenchDecor", kDefaultLocation, {34, 14}, false}};
    record.AddPlayerLocation(kDefaultLocation);
    record.CompletePlayerLocationRequest(kDefaultLocation);
  }
  // Leaves the phone with one quest that is complete but not collected, and the cloud knowing of
  // it. Rewards for levels and the daily gift are marked as taken, so that a later change in
  // wealth comes from the quest.
  void BeginWithFinishedQuest() {
    BeginOnPhone();
    Record().highestLevelCompletedIndex = Record().lastLevelCompleted = 40;
    // Equal to the last level won, so no reward for a level is left to collect.
    Record().levelIndexOfLastCollectedMissionReward = 40;
    Record().CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
    Record().currentQuestStatusList = {{.id = "beatLevel3", .progress = 3}};
    Record().AddEncounteredQuest("beatLevel3");
    // Set to now, or the list could be renewed and the finished quest be gone before a test
    // collects it.
    Record().lastQuestRefreshTime = Now();
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
    Sync();
    Sync();
  }
  void OpenQuests() {
    Play().Tap("MissionTab");
    Play().Wait(1);
  }
  void TakeVillagersCoins() {
    for (const char* villager : {"TuvoWumple", "Zinnet"}) {
      const std::string coins = std::string("PlacematNpc-") + villager + "/CoinButton";
      Play().WaitUntil(
          "coins", [&] { return Play().IsShown(coins); }, 30);
      // One may stand before the other.
      Play().Find(coins).Get<engine::Button>()->Click();
    }
    Play().Wait(3);
  }
  // Expects the right tab to be open. Costumes are told by the preview that their tab shows: a tap
  // on the card puts one on, and the preview has the button to buy it. Other things have the
  // button on their card and ask for a confirmation.
  void Buy(const std::string& item) {
    const bool isCostume = Play().IsShown("Preview");
    const std::string card = isCostume ? item : item + "/Face/Buttons/Buy";
    Play().ScrollTo(card);
    // Lets the list settle after scrolling, so that the tap hits the card where it then is.
    Play().Frames(3);
    Play().Tap(card);
    Play().Wait(1);
    Play().Tap(isCostume ? "Preview/Buy" : "Confirm");
    Play().Wait(4);
    Picture("bought-" + item);
    PlayThrough();
  }
  // Answers how many berries there were. The cloud doesn't hear of them.
  int HarvestAlone(const std::string& device) {
    Spoil(online::Fault::Refuse, {.call = "UpdateTableData"});
    Take(device);
    Visit();
    const int before = Record().GetWumpleBerries();
    PickBerriesOffline();
    const int berries = Record().GetWumpleBerries() - before;
    EXPECT_GE(berries, 50);
    Quit();
    Mend();
    Device().isOnline = true;
    return berries;
  }
};

TEST_F(TwoDevicesInTheVillageTest, ADaysGiftIsTakenOnceThoughOneClockIsADayAhead) {
  const TimeSpan day = TimeSpan::FromDays(1);
  // The errors of the two clocks: the tablet a day ahead, the phone a day ahead, and the two of
  // them two days apart.
  for (const auto& [phone, tablet] : {std::pair{TimeSpan(), day}, {day, TimeSpan()}, {-day, day}}) {
    player = "wenla" + std::to_string(phone.TotalDays()) + std::to_string(tablet.TotalDays());
    SCOPED_TRACE(player);
    BeginOnPhone();
    std::vector<bool> gifts;
    // Phone, tablet, phone, tablet, each with a sync at the end. The first visit alone may show
    // the gift, on whichever clock it was taken.
    for (int visit = 0; visit < 4; ++visit) {
      visit % 2 == 0 ? Take("phone", phone) : Take("tablet", tablet);
      const Names shown = Visit();
      gifts.push_back(std::ranges::count(shown, "RewardSequencePopup") > 0);
      Sync();
    }
    EXPECT_THAT(gifts, testing::ElementsAre(true, false, false, false));
    // Nor does anybody wait a day longer.
    Quit();
    // A day passes for both while the clocks keep their errors. A gift noted under a date in the
    // future would hold the next one back here.
    SetDate((Now() + day).Format(engine::kIsoPattern));
    Take("tablet", tablet);
    EXPECT_THAT(Visit(), testing::Contains("RewardSequencePopup"));
  }
}

TEST_F(TwoDevicesInTheVillageTest, WhatWasBuiltLastStandsInBothVillages) {
  player = "wenla";
  BeginOnPhone();
  Record().AddWumpleBerries(5000);
  Sync();
  Take("tablet");
  Visit();
  Play().Tap("DecorationsTab");
  Play().Wait(1);
  Buy("FlowerBedDecor");
  // The purchase has to reach the cloud by itself in this time, as no sync is asked for and the
  // kill leaves no chance to send it later.
  Play().Wait(20);
  Kill();
  Take("phone");
  const auto& things = Record().placematPositions.All();
  const auto bed = std::ranges::find(things, "FlowerBedDecor", &NpcPlacematData::npcId);
  ASSERT_NE(bed, things.end());
  // It has to stand in the village, so being in the list is not enough.
  EXPECT_EQ(bed->location, kDefaultLocation);
}

TEST_F(TwoDevicesInTheVillageTest, AQuestThatThePhoneWasPaidForIsNotPaidAgain) {
  player = "wenla";
  BeginWithFinishedQuest();
  // Both hold the finished quest before either collects it. The phone comes last, as it is the one
  // that goes on playing.
  for (const char* device : {"tablet", "phone"}) {
    Take(device);
    Visit();
    Sync();
  }
  const int before = Wealth();
  OpenQuests();
  Play().Tap("Collect");
  PlayThrough();
  Sync();
  const int after = Wealth();
  EXPECT_GT(after, before);
  Take("tablet");
  Visit();
  OpenQuests();
  // The tablet still had the quest as uncollected on its own disk, so the button is gone only if
  // the phone's collecting came through the cloud.
  EXPECT_FALSE(Play().IsShown("Collect"));
  PlayThrough();
  EXPECT_EQ(Wealth(), after);
}

// They wait for the village, which another device may open first.
TEST_F(TwoDevicesInTheVillageTest, BerriesThatAVideoHasDoubledComeOnce) {
  player = "wenla";
  BeginOnPhone();
  Record().dailyGiftLastTimeAwarded = Now().ToLocal();
  Visit();
  WumpleInventory::AddBerries(70, BerryEffector::LEVELWIN);
  // The first 70 are in the purse already and counted in before. The video's 70 are still owed and
  // are paid when a village opens, so both devices must end at before + 70, and a second payment
  // would show as before + 140.
  Record().wumpleberryReward = Record().adWumpleberryReward = 70;
  Sync();
  const int before = Record().GetWumpleBerries();
  for (const char* device : {"tablet", "phone"}) {
    Take(device);
    Visit();
    Sync();
    EXPECT_EQ(Record().GetWumpleBerries(), before + 70) << device;
  }
}

// Neither device sees what the other has bought, so the player buys it again.
TEST_F(TwoDevicesInTheVillageTest, WhatBothBuyOfflineStandsOnceAndIsPaidOnce) {
  AllowErrors("");
  for (const auto& [levels, tab, item] : {std::tuple{12, "DecorationsTab", "FlowerBedDecor"},
                                          {12, "CharactersTab", "PipWumple"},
                                          {60, "WardrobeTab", "zinnet_sunhat"},
                                          {60, "WardrobeTab", "zinnet_winter"}}) {
    player = item;
    SCOPED_TRACE(item);
    BeginOnPhone();
    MakeVeteran(levels);
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
    Record().AddCoins(5000);
    Record().AddWumpleBerries(5000);
    Sync();
    Sync();
    // Both open the village once beforehand, so that whatever a first visit brings is in both
    // records and stays out of the gains measured below.
    for (const char* device : {"phone", "tablet"}) {
      Take(device);
      Visit();
      Sync();
    }
    const Gains gains = PlayApart([&] {
      Visit();
      Play().Tap(tab);
      Play().Wait(1.5);
      Buy(item);
    });
    EXPECT_LT(gains.phone, 0);
    EXPECT_EQ(gains.phone, gains.tablet);
    // Paid once means that both together lose what one did: if each paid 300, the merged record
    // may be down by about 300 and not by 600.
    EXPECT_NEAR(gains.both, gains.phone, 5) << "the bonus for building it may come twice";
    // Costumes never stand on a placemat, so their count is zero here and at most one holds for
    // all four items.
    EXPECT_LE(std::ranges::count(Record().placematPositions.All(), item, &NpcPlacematData::npcId), 1);
  }
}

// Their next wish is a day away on all devices. What the one device has fulfilled isn't asked for on the
// other.
TEST_F(TwoDevicesInTheVillageTest, VillagersAskForTheSameThoughADeviceWasLeftBeforeTheyAskedAtAll) {
  player = "pia";
  Take("tablet");
  // Too early in the game for wishes, which the check below makes sure of. The tablet is thus left
  // with a record from before the villagers asked.
  MakeVeteran(2);
  Visit();
  Sync();
  EXPECT_EQ(Record().wumpleDecorRequests.size(), 0u);
  Take("phone");
  MakeVeteran(30);
  Record().AddWumpleBerries(5000);
  Visit();
  Sync();
  const auto wishes = Record().wumpleDecorRequests;
  // With a single wish nothing would be left to show that the others outlive its fulfilment.
  ASSERT_GT(wishes.size(), 1u);
  // Both names refer into the copy in wishes, so they stay valid when another device's record
  // takes the place of this one.
  const auto& [villager, wish] = *wishes.begin();
  Take("tablet");
  Visit();
  // Compared as text, so that all that is written of a wish has to agree and not just who asks.
  EXPECT_EQ(engine::ToJson(Record().wumpleDecorRequests).Write(), engine::ToJson(wishes).Write());
  Picture("wishes");
  VuvavedRequestService::Instance()->PayForRequest(villager, wish.requestedDecorId, {});
  Sync();
  // The phone still has the wish on its disk and must drop it; the tablet must not get it back
  // from the phone.
  for (const char* device : {"phone", "tablet"}) {
    Take(device);
    Sync();
    EXPECT_EQ(Record().wumpleDecorRequests.size(), wishes.size() - 1);
    EXPECT_FALSE(Record().wumpleDecorRequests.Has(villager));
  }
}

// Nobody but the cloud's own server tells the phone the time.
TEST_F(TwoDevicesInTheVillageTest, LivesBoughtOnBothLastAsLongWhateverTheClockSays) {
  AllowErrors("");
  // Five days ahead or behind, with either device syncing first. With 0 hours the phone buys
  // nothing, which shows whether its clock alone spoils the tablet's lives.
  for (const auto& [daysAhead, isPhoneFirst, hoursOnPhone] :
       {std::tuple{5, true, 3}, {5, false, 3}, {5, false, 0}, {-5, true, 0}, {-5, false, 0}}) {
    player =
        "wenla" + std::to_string(daysAhead) + (isPhoneFirst ? "first" : "") + std::to_string(hoursOnPhone);
    SCOPED_TRACE(player);
    BeginOnPhone();
    // The tablet gets to know the player while it has a network, since it is offline when it buys.
    Take("tablet");
    Quit();
    SetDate((Now() + TimeSpan::FromDays(9)).Format(engine::kIsoPattern));
    for (const char* host : kTimeHosts)
      UseDevice("phone of " + player).settings[host] = "http://127.0.0.1:1/";
    const std::pair<const char*, TimeSpan> phone{"phone", TimeSpan::FromDays(daysAhead)},
        tablet{"tablet", {}};
    for (const auto& [device, ahead] : {phone, tablet}) {
      UseDevice(device + (" of " + player)).isOnline = false;
      Take(device, ahead);
      // Compares pointers and not text, which works because the pairs in the list are copies that
      // hold the same pointer.
      const int hours = device == tablet.first ? 3 : hoursOnPhone;
      online::Product lives;
      lives.id = "lives";
      // Different on each device, so these are two purchases and both have to count.
      lives.transactionId = device + player;
      const auto grant = [&] {
        RewardSystemService::UpdateInventory({BoosterType::UnlimitedHearts, hours, {}},
                                             RewardSequenceType::IAP, "lives", "lives");
      };
      if (hours > 0) PurchaseDelivery::Deliver(lives, grant, {});
      Quit();
      Device().isOnline = true;
    }
    const auto &first = isPhoneFirst ? phone : tablet, &then = isPhoneFirst ? tablet : phone;
    // The first device comes again to hear what the other has sent after it.
    for (const auto& [device, ahead] : {first, then, first}) {
      Take(device, ahead);
      Sync();
    }
    for (const auto& [device, ahead] : {first, then}) {
      Take(device, ahead);
      // Six hours where both have bought and three where the tablet alone has. The tolerance of
      // 0.2 is twelve minutes for the time that the runs take.
      EXPECT_NEAR(HeartService::Any().UnlimitedHeartsTimeLeft().value_or(TimeSpan()).TotalHours(),
                  3 + hoursOnPhone, 0.2)
          << device;
    }
  }
}

// The phone, whose clock is off, syncs before a server tells it the time. Those that are over stay over.
TEST_F(TwoDevicesInTheVillageTest, TheOtherDevicesLivesLastAsLongOnceTheTimeIsTold) {
  const auto hoursLeft = [] {
    return HeartService::Any().UnlimitedHeartsTimeLeft().value_or(TimeSpan()).TotalHours();
  };
  const auto grant = [] {
    RewardSystemService::UpdateInventory({BoosterType::UnlimitedHearts, 3, {}}, RewardSequenceType::IAP,
                                         "lives", "lives");
  };
  AllowErrors("");
  // How far the phone's clock is ahead, and what must be left of the tablet's three hours. After
  // one hour that is 2, after four it is 0.
  for (const auto& [hoursAhead, left] : {std::pair{-2.0, 2.0}, {0.5, 2.0}, {2.0, 0.0}}) {
    player = "wenla" + std::to_string(hoursAhead);
    SCOPED_TRACE(player);
    BeginOnPhone();
    Take("tablet");
    grant();
    Sync();
    Quit();
    SetDate((Now() + TimeSpan::FromHours(left > 0 ? 1 : 4)).Format(engine::kIsoPattern));
    for (const char* host : kTimeHosts)
      UseDevice("phone of " + player).settings[host] = "http://127.0.0.1:1/";
    Take("phone", TimeSpan::FromHours(hoursAhead));
    // Without the override the phone can reach the time again, after it has started and synced
    // with its wrong clock.
    for (const char* host : kTimeHosts) engine::Settings::Set(host, "");
    Play().WaitUntil("the time", [] { return ServerTime::isServerTimeFetched(); });
    EXPECT_NEAR(hoursLeft(), left, 0.1);
    grant();
    Sync();
    // Three more hours come on top of what is left: 2 + 3 = 5, or 0 + 3 = 3 where the old ones are
    // over. Had the wrong clock revived those, the sum would be larger.
    EXPECT_NEAR(hoursLeft(), left + 3, 0.1);
  }
}

// The phone was given five and has one left, the tablet has three. Each sync merges them several times.
TEST_F(TwoDevicesInTheVillageTest, LivesThatWereUsedUpOnOneDeviceStaySoOnTheOther) {
  AllowErrors("");
  player = "wenla";
  BeginOnPhone();
  // Device, lives given and lives used. The turn with two used is the last one and is told by that
  // number: it is played offline and not synced, so the cloud hears of its losses only in the loop
  // below.
  for (const auto& [device, given, used] : {std::tuple{"tablet", 0, 0}, {"phone", 5, 9}, {"tablet", 0, 2}}) {
    SetDate((Now() + TimeSpan::FromMinutes(5)).Format(engine::kIsoPattern));
    UseDevice(device + (" of " + player)).isOnline = used != 2;
    Take(device);
    HeartService::Any().AddExtraHeart(given);
    for (int i = 0; i < used; ++i) HeartService::Any().RemoveHeart();
    if (used != 2) Sync();
    Quit();
  }
  Device().isOnline = true;
  for (const char* device : {"tablet", "phone", "tablet"}) {
    Take(device);
    Sync();
    EXPECT_EQ(HeartService::Any().HeartsRemaining(), 4) << device;
  }
}

TEST_F(TwoDevicesInTheVillageTest, ABeginnersHourOfLivesIsOneOnAllDevices) {
  AllowErrors("");
  for (const bool isOnline : {true}) {
    player = "wenla";
    BeginOnPhone();
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
    Sync();
    Take("tablet");
    Quit();
    for (const char* device : {"phone", "tablet"}) {
      Take(device);
      Visit();
      Device().isOnline = isOnline;
      GameConstants::strings["AB_INFINITE_LIVES"] = "A";
      // Back to before the first level, as the hour is for beginners. The village graph then
      // starts over with that record.
      Record().highestLevelCompletedIndex = -1;
      Graph().Restart();
      Play().WaitUntil(
          "the hour", [this] { return Record().unlimitedHeartsEndTime.ToUtc() > Now(); }, 30);
      Play().Wait(3);
      if (isOnline) Sync();
      Quit();
      Device().isOnline = true;
    }
    for (const char* device : {"phone", "tablet", "phone"}) {
      Take(device);
      Sync();
    }
    // Each device has begun an hour of its own. Added up they would last close to two, so the end
    // may be at most one hour from now.
    EXPECT_LE(Record().unlimitedHeartsEndTime.ToUtc() - Now(), TimeSpan::FromHours(1));
  }
}

// The disk fills up before they sign in, so that is yet to happen at the next start.
TEST_F(TwoDevicesInTheVillageTest, AGuestBringsTheirGameIntoAnAccountOnce) {
  AllowErrors("");
  Take("phone");
  MakeVeteran(12);
  Record().boosterInventory.Add(BoosterType::SuperFill, 10);
  Sync();
  Sync();
  const int boosters = Record().boosterInventory.GetQuantity(BoosterType::SuperFill);
  Quit();
  for (const bool isFull : {true, false, false}) {
    // From here on the platform knows the guest, so the next start signs in to an account that the
    // guest's game has to move into.
    Device().settings["GAMES_PLATFORM_PLAYER"] = "wenla";
    Start();
    // Filled only after the start, so that the guest's save is read first and what the sign-in
    // wants to keep can't be written.
    if (isFull) Device().SetDiskFull(true);
    ReachPlay();
    Sync();
    // The second run finds the disk as it was before the sign-in and may bring the same game along
    // again, while the cloud has it already. The boosters must not be added a second time.
    EXPECT_EQ(Record().boosterInventory.GetQuantity(BoosterType::SuperFill), boosters);
    Kill();
    if (isFull) Device().SetDiskFull(false);
  }
}

}  // namespace
}  // namespace game
