/*
 * Checks that what a player is given, harvests or buys on two devices is neither lost nor counted
 * twice once both have synced, even if they were offline, their clocks were wrong, their disks
 * full or their servers different. A typical test names its player, syncs a common state to both
 * devices, lets each act without hearing of the other, and then syncs them in turn. It compares
 * Wealth or one balance with its value from before they parted. The common state has to be synced
 * first, or the devices would differ in more than what is tested.
 */
#include <map>

#include "DevicesApartTest.h"
#include "content/placeables/CollectionLocationDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/machine/Files.h"
#include "engine/machine/Preferences.h"
#include "engine/machine/Settings.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/services/ServerTime.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/record/Harvests.h"
#include "playerdata/record/OneGrant.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/identity/ConnectReward.h"
#include "store/purchases/PurchaseDelivery.h"
#include "story/links/Deeplinks.h"
#include "support/TestFolder.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

using engine::TimeSpan;

// Settings that name who tells the time. Tests point both to a local address where no answer is
// expected, so the phone has to go by its own clock.
constexpr const char* kTimeHosts[] = {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"};

// Adds the steps that these tests share. Where a starting state is enough they write the record
// directly; what is being tested goes through the buttons that a player would use.
class TwoDevicesInTheVillageTest : public DevicesApartTest {
 protected:
  // The bush stands in the store, which doesn't open without a network.
  void PickBerriesOffline() {
    Play().Tap("HarvestButton");
    Play().WaitUntil("the store", [this] { return Play().IsShown("StoreHarvestButton"); });
    // The network goes only once the store is open, and it stays off. The caller has to turn it on
    // again.
    Device().isOnline = false;
    Play().Wait(1.5);
    Play().Tap("StoreHarvestButton");
    Play().Wait(1.5);
    PlayThrough();
  }
  // Where two villagers have coins to give.
  static void FinishPlace() {
    VuvavedPlayerData& record = Record();
    record.wumpleberryFTUEShown = true;
    // The assignment drops all earlier placements, so just these two villagers and the bench stand
    // there.
    record.placematPositions.Edit() = {{"TuvoWumple", "TuvoWumple", kDefaultLocation, {24, 4}, false},
                                       {"Zinnet", "Zinnet", kDefaultLocation, {30, 10}, false},
                                       {"bench", "GardenBenchDecor", kDefaultLocation, {34, 14}, false}};
    record.AddPlayerLocation(kDefaultLocation);
    record.CompletePlayerLocationRequest(kDefaultLocation);
  }
  void BeginWithFinishedQuest() {
    BeginOnPhone();
    Record().highestLevelCompletedIndex = Record().lastLevelCompleted = 40;
    // Level with the completed index, so that no reward for levels is left over to mix with the
    // quest's.
    Record().levelIndexOfLastCollectedMissionReward = 40;
    Record().CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
    // Progress is complete already, so the tests need only tap Collect. Both devices get this one
    // quest from the cloud.
    Record().currentQuestStatusList = {{.id = "beatLevel3", .progress = 3, .offer = "the same"}};
    Record().AddEncounteredQuest("beatLevel3");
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
    // These are the two whom FinishPlace puts there. Without it the wait for the first button runs
    // out.
    for (const char* villager : {"TuvoWumple", "Zinnet"}) {
      const std::string coins = std::string("PlacematNpc-") + villager + "/CoinButton";
      Play().WaitUntil(
          "coins", [&] { return Play().IsShown(coins); }, 30);
      // One may stand before the other.
      Play().Find(coins).Get<engine::Button>()->Click();
    }
    Play().Wait(3);
  }
  // Expects the right tab to be open. If that tab has a preview, the card itself is tapped and
  // then bought in the preview; otherwise the card has a Buy button of its own, which asks to be
  // confirmed.
  void Buy(const std::string& item) {
    const bool isCostume = Play().IsShown("Preview");
    const std::string card = isCostume ? item : item + "/Face/Buttons/Buy";
    Play().ScrollTo(card);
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
    // Refused before the game starts, so that nothing of this visit is uploaded.
    Spoil(online::Fault::Refuse, {.call = "UpdateTableData"});
    Take(device);
    Visit();
    const int before = Record().GetWumpleBerries();
    PickBerriesOffline();
    const int berries = Record().GetWumpleBerries() - before;
    EXPECT_GE(berries, 50);
    // The game has to end before the calls are mended and the network is back, otherwise a last
    // sync could still tell the cloud of the berries.
    Quit();
    Mend();
    Device().isOnline = true;
    return berries;
  }
};

TEST_F(TwoDevicesInTheVillageTest, ADaysGiftIsTakenOnceThoughOneClockIsADayAhead) {
  const TimeSpan day = TimeSpan::FromDays(1);
  // How far the clock of each device is ahead: first only the tablet's, then only the phone's,
  // then the phone is a day behind and the tablet a day ahead.
  for (const auto& [phone, tablet] : {std::pair{TimeSpan(), day}, {day, TimeSpan()}, {-day, day}}) {
    player = "wenla" + std::to_string(phone.TotalDays()) + std::to_string(tablet.TotalDays());
    SCOPED_TRACE(player);
    BeginOnPhone();
    std::vector<bool> gifts;
    for (int visit = 0; visit < 4; ++visit) {
      // Visits 0 and 2 are the phone's, 1 and 3 the tablet's. Each syncs at its end, so the next
      // visit can know of the gift.
      visit % 2 == 0 ? Take("phone", phone) : Take("tablet", tablet);
      const Names shown = Visit();
      gifts.push_back(std::ranges::count(shown, "RewardSequencePopup") > 0);
      Sync();
    }
    EXPECT_THAT(gifts, testing::ElementsAre(true, false, false, false));
    // Nor does anybody wait a day longer.
    Quit();
    // The date moves on by one day for all, and the tablet is still ahead by as much as before. A
    // gift is due again.
    SetDate((Now() + day).Format(engine::kIsoPattern));
    Take("tablet", tablet);
    EXPECT_THAT(Visit(), testing::Contains("RewardSequencePopup"));
  }
}

TEST_F(TwoDevicesInTheVillageTest, AGiftThatBothTookOfflineCountsOnce) {
  constexpr int kOfSomeWeeks = 350;
  // After the gift each device makes no further grant or 350 of them, each with an id of its own.
  // The gift must still be recognised as the same when the devices meet.
  for (const int next : {0, kOfSomeWeeks}) {
    player = "wenla" + std::to_string(next);
    SCOPED_TRACE(player);
    BeginOnPhone();
    const Gains gains = PlayApart([&] {
      Visit();
      for (int i = 0; i < next; ++i) const OneGrant once(Record(), engine::NewGuidDigits());
    });
    // Both must really have taken it, or the last comparison would also hold for gifts of nothing.
    EXPECT_GT(gains.phone, 0);
    EXPECT_GT(gains.tablet, 0);
    EXPECT_EQ(gains.both, gains.phone);
  }
}

// Both have it from before they lost each other.
TEST_F(TwoDevicesInTheVillageTest, AQuestThatBothFinishOfflineIsPaidOnce) {
  player = "wenla";
  BeginWithFinishedQuest();
  // Each device starts from the same finished quest and collects it without knowing of the other,
  // so together they must have what one of them got.
  const Gains gains = PlayApart([&] {
    Visit();
    OpenQuests();
    Play().Tap("Collect");
    PlayThrough();
  });
  // The smaller gain is checked, so that neither device can have gone without its pay.
  EXPECT_GT(std::min(gains.phone, gains.tablet), 20) << "with the boosters that a veteran is credited with";
  EXPECT_EQ(gains.both, gains.phone);
}

// The tablet hears of it at the title, or while the chest is offered there.
TEST_F(TwoDevicesInTheVillageTest, AQuestThatThePhoneWasPaidForIsNotPaidAgain) {
  AllowErrors("");
  for (const bool isToldLate : {false, true}) {
    player = isToldLate ? "wenla" : "orrin";
    SCOPED_TRACE(player);
    BeginWithFinishedQuest();
    // Both learn of the quest before it is paid. The phone comes last because it is the one that
    // collects it next.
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

    // Keeps the payment from the tablet until its list of quests is open.
    if (isToldLate) Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
    Take("tablet");
    Visit();
    OpenQuests();
    // A tablet that was told at the start offers no chest any more. One that wasn't still does.
    EXPECT_EQ(Play().IsShown("Collect"), isToldLate);
    if (isToldLate) {
      Mend();
      Sync();
      // The chest was offered before the sync, so the tap comes after the news. It has to make the
      // chest go without paying anything.
      Play().Tap("Collect");
      Play().Wait(1);
      EXPECT_FALSE(Play().IsShown("Collect"));
    }
    PlayThrough();
    EXPECT_EQ(Wealth(), after);
  }
}

// Each is synced with a server that hasn't met the other, and then nobody but the servers knows what it got.
TEST_F(TwoDevicesInTheVillageTest, WhatBothWerePaidCountsOnceThoughTheirFullDisksForgetIt) {
  const engine::TestFolder folder;
  // The same accounts, but a folder of its own, so it knows nothing of what the other server has
  // stored.
  online::Server friends(
      {.folder = folder.Path("friends"), .services = online::AllServicesWithTestAccounts()});
  AllowErrors("");
  player = "wenla";
  BeginWithFinishedQuest();
  // The tablet needs the common state before it moves to the other server, where there is nothing
  // to fetch.
  TakeTo(Servers(), "tablet");
  Sync();
  const int before = Wealth();
  std::vector<int> gains;
  for (const auto& [device, server] : {std::pair{"phone", &Servers()}, {"tablet", &friends}}) {
    TakeTo(*server, device);
    // From here on the device can't store anything, and later it is killed instead of quit. What
    // it earned is then known only to the server it has synced with.
    Device().SetDiskFull(true);
    Visit();
    OpenQuests();
    Play().Tap("Collect");
    PlayThrough();
    // Two harvests that are near to each other are one.
    Pass(TimeSpan::FromHours(1));
    {
      // What is added while OneGrant lives belongs to its id. The braces end it before the sync.
      const OneGrant harvest(Record(), HarvestId(Record(), ServerTime::BestGuess()));
      WumpleInventory::AddBerries(60, BerryEffector::BUSH);
    }
    Sync();
    gains.push_back(Wealth() - before);
    Kill();
    Device().SetDiskFull(false);
  }
  // The harvest alone brings 60, so the quest must have paid more than 20.
  EXPECT_GT(gains.front(), 80);
  EXPECT_EQ(gains.front(), gains.back());
  // Both devices visit one server, then the other, then the first again. What each server knows is
  // carried to the other and back, and the sum must stay that of one device.
  for (const online::Server* server : {&friends, &Servers(), &friends}) {
    for (const char* device : {"phone", "tablet"}) {
      TakeTo(*server, device);
      Sync();
    }
    EXPECT_EQ(Wealth() - before, gains.front());
  }
}

// Each device then goes on to the server that the other has come from.
TEST_F(TwoDevicesInTheVillageTest, OneOfTwoDifferentRewardsForTheSameStaysOnAllServers) {
  const engine::TestFolder folder;
  online::Server friends(
      {.folder = folder.Path("friends"), .services = online::AllServicesWithTestAccounts()});
  AllowErrors("");
  player = "wenla";
  BeginOnPhone();
  TakeTo(Servers(), "tablet");
  Sync();
  const int before = Wealth();
  // Both devices grant under the same id, the one 100 coins and the other 100 berries. Whichever
  // of them stays, Wealth must be 100 higher: 200 would be both, 0 neither.
  const auto pay = [](const std::function<void()>& grant) {
    const OneGrant once(Record(), "the same");
    grant();
  };
  TakeTo(Servers(), "phone");
  pay([] { WumpleInventory::AddCoins(100, CoinEffector::MISSION); });
  Sync();
  TakeTo(friends, "tablet");
  pay([] { WumpleInventory::AddBerries(100, BerryEffector::LEVELWIN); });
  Sync();
  // Checked after each step and not just at the end, so the sum may not swing in between either.
  for (const auto& [device, server] :
       {std::pair{"phone", &friends}, {"tablet", &Servers()}, {"tablet", &friends}, {"phone", &Servers()}}) {
    TakeTo(*server, device);
    Sync();
    EXPECT_EQ(Wealth() - before, 100) << device;
  }
}

// They wait for the village, which another device may open first.
TEST_F(TwoDevicesInTheVillageTest, BerriesThatAVideoHasDoubledComeOnce) {
  player = "wenla";
  BeginOnPhone();
  Record().dailyGiftLastTimeAwarded = Now().ToLocal();
  Visit();
  WumpleInventory::AddBerries(70, BerryEffector::LEVELWIN);
  Record().wumpleberryReward = Record().adWumpleberryReward = 70;
  Record().adWumpleberryPromise = "the level's";
  Sync();
  // The level's own 70 are already counted here, so only the 70 of the video are still to come.
  // The tablet opens its village first and gets them. The phone must then also show 70 more, not
  // 140.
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
    // Enough of both that no price stands in the way, on either device.
    Record().AddCoins(5000);
    Record().AddWumpleBerries(5000);
    Sync();
    Sync();
    // Both have to know the same balance before they part.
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
    // If the item costs 100, each device is at -100 when they part. Together they must be at -100
    // too, not at -200.
    EXPECT_EQ(gains.both, gains.phone);
    // A costume isn't placed at all, so its count is 0. A decoration or a villager may stand there
    // once.
    EXPECT_LE(std::ranges::count(Record().placematPositions.All(), item, &NpcPlacematData::npcId), 1);
  }
}

// Their next wish is a day away on all devices. What the one device has fulfilled isn't asked for on the
// other.
TEST_F(TwoDevicesInTheVillageTest, VillagersAskForTheSameThoughADeviceWasLeftBeforeTheyAskedAtAll) {
  player = "pia";
  Take("tablet");
  MakeVeteran(2);
  Visit();
  Sync();
  // With two levels won nobody asks for anything yet, so the tablet has no wishes of its own to
  // hold against the phone's.
  EXPECT_EQ(Record().wumpleDecorRequests.size(), 0u);
  Take("phone");
  MakeVeteran(30);
  Record().AddWumpleBerries(5000);
  Visit();
  Sync();
  // A copy, because Record is another one as soon as the device changes. The villager and the wish
  // below refer into it.
  const auto wishes = Record().wumpleDecorRequests;
  // There must be a first wish to fulfil, and at least one more that has to stay.
  ASSERT_GT(wishes.size(), 1u);
  const auto& [villager, wish] = *wishes.begin();
  Take("tablet");
  Visit();
  // Compared as text, so that all that is written of a wish has to agree, not just who asks.
  EXPECT_EQ(engine::ToJson(Record().wumpleDecorRequests).Write(), engine::ToJson(wishes).Write());
  Picture("wishes");
  VuvavedRequestService::Instance()->PayForRequest(villager, wish.requestedDecorId, {});
  Sync();
  for (const char* device : {"phone", "tablet"}) {
    Take(device);
    Sync();
    // The fulfilled wish is gone and no new one has taken its place. The others are still there.
    EXPECT_EQ(Record().wumpleDecorRequests.size(), wishes.size() - 1);
    EXPECT_FALSE(Record().wumpleDecorRequests.Has(villager));
  }
}

// The tablet doesn't know of it yet when the next wish is due.
TEST_F(TwoDevicesInTheVillageTest, NoVillagerAsksForWhatAnotherDeviceHasBuilt) {
  const std::string house = "WumpleHousePinkDecor";
  AllowErrors("");
  for (const std::string first : {"phone", "tablet"}) {
    player = first;
    SCOPED_TRACE(first);
    BeginOnPhone();
    MakeVeteran(30);
    Record().AddWumpleBerries(5000);
    // They count as having asked just now, so the next wish falls due only after the date has
    // moved on.
    Record().wumpleLastRequestTime = Now();
    Sync();
    Take("tablet");

    // The network has to be off before the game starts, so Take, which starts it at once, can't be
    // used here.
    UseDevice("phone of " + player).isOnline = false;
    StartToPlay();
    Visit();
    Play().Tap("DecorationsTab");
    Play().Wait(1.5);
    Buy(house);
    UseDevice("tablet of " + player).isOnline = false;
    SetDate((Now() + TimeSpan::FromDays(2)).Format(engine::kIsoPattern));
    StartToPlay();
    Visit();
    // The tablet must really have asked for the house that the phone has built, or there would be
    // nothing to settle.
    ASSERT_TRUE(VuvavedRequestService::Instance()->IsDecorRequestNotFulfilled(house));

    for (const char* device : {"phone", "tablet"}) UseDevice(device + (" of " + player)).isOnline = true;
    // Both orders are tried, as first is the phone in one round and the tablet in the other.
    Meet(first);
    for (const char* device : {"phone", "tablet"}) {
      Take(device);
      Visit();
      Picture(first + "-built-" + device);
      EXPECT_FALSE(VuvavedRequestService::Instance()->IsDecorRequestNotFulfilled(house)) << device;
    }
  }
}

// Two villagers of a finished place wait with theirs, one of them also with the thanks for a bench. A week
// later there is more of all but the thanks.
TEST_F(TwoDevicesInTheVillageTest, WhatBothHarvestOfflineIsAsMuchAsOneCould) {
  // Who syncs first, and how many days lie between the two harvests.
  for (const auto& [name, isPhoneFirst, daysApart] :
       {std::tuple{"wenla", true, 0}, {"orrin", false, 0}, {"ilva", true, 7}}) {
    player = name;
    SCOPED_TRACE(player);
    BeginOnPhone();
    VuvavedPlayerData& record = Record();
    record.dailyGiftLastTimeAwarded = Now().ToLocal();
    FinishPlace();
    record.wumpleDecorRequests["Zinnet"] = {kDefaultLocation, "GardenBenchDecor", true};
    Sync();
    Sync();
    const int before = Wealth();
    Take("tablet");
    // The tablet has the common state now. What the phone does next happens without it.
    Quit();
    AllowErrors("");
    std::vector<int> gains;
    for (const char* device : {"phone", "tablet"}) {
      Take(device);
      Visit();
      PickBerriesOffline();
      // The record is empty of requests once the bench's thanks are given, so they are part of
      // this device's gain.
      Play().WaitUntil(
          "the thanks", [] { return Record().wumpleDecorRequests.empty(); }, 30);
      TakeVillagersCoins();
      Picture("harvest");
      gains.push_back(Wealth() - before);
      EXPECT_GT(gains.back(), 120);
      Kill();
      // The network returns only when the game is over, so the tablet harvests without having
      // heard of the phone.
      Device().isOnline = true;
      SetDate((Now() + TimeSpan::FromDays(daysApart)).Format(engine::kIsoPattern));
    }
    const char *first = isPhoneFirst ? "phone" : "tablet", *second = isPhoneFirst ? "tablet" : "phone";
    // The first comes twice, since it can't have heard of the second's harvest in its first turn.
    for (const char* device : {first, second, first}) {
      Take(device);
      Sync();
    }
    const int thanks = WumpleDatabase::Instance()->TryGetDecorationData("GardenBenchDecor")->coinRewardValue;
    // On the same day only the harvest of the device that syncs first stands. A week apart both
    // count, but the thanks were given on both and count once: gains of 150 and 150 with thanks of
    // 20 make 280.
    EXPECT_EQ(Wealth() - before, daysApart > 0  ? gains.front() + gains.back() - thanks
                                 : isPhoneFirst ? gains.front()
                                                : gains.back());
  }
}

// The phone learns the true time only after its harvest, and then syncs first.
TEST_F(TwoDevicesInTheVillageTest, AHarvestCountsForTheTimeItWasMadeWhateverTheClockSaid) {
  // How far the phone's clock is ahead at its harvest and again when it syncs, how many true days
  // later the tablet harvests, and whether the phone stays switched on in between.
  struct Case {
    int hoursAhead, hoursAheadLater, daysApart;
    bool staysOn;
  };
  AllowErrors("");
  for (const Case& one : {Case{0, 0, 0},
                          {0, 0, 1},
                          {14, 14, 1, true},
                          {30, 30, 0},
                          {30, 30, 1},
                          {30, 0, 0},
                          {-30, -30, 0},
                          {-30, -30, 1}}) {
    player = "wenla" + std::to_string(one.hoursAhead) + "x" + std::to_string(one.hoursAheadLater) + "x" +
             std::to_string(one.daysApart);
    SCOPED_TRACE(player);
    BeginOnPhone();
    FinishPlace();
    Sync();
    Sync();
    const int before = Wealth();
    Take("tablet");
    Quit();
    SetDate((Now() + TimeSpan::FromDays(3)).Format(engine::kIsoPattern));

    const auto harvest = [&](const std::string& device, int hoursAhead) {
      // Neither device may learn of the other's harvest before it has made its own.
      Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
      Take(device, TimeSpan::FromHours(hoursAhead));
      Visit();
      PickBerriesOffline();
      TakeVillagersCoins();
      const int gain = Wealth() - before;
      EXPECT_GT(gain, 120);
      Quit();
      Device().isOnline = true;
      Mend();
      return gain;
    };
    auto& settings = UseDevice("phone of " + player).settings;
    Device().staysOn = one.staysOn;
    // The phone harvests by its own clock, right or wrong. The hosts are set back only after that,
    // so it learns the true time at its next start.
    for (const char* host : kTimeHosts) settings[host] = "http://127.0.0.1:1/";
    const int first = harvest("phone", one.hoursAhead);
    for (const char* host : kTimeHosts) settings.erase(host);
    // Moves the true date, whatever the phone's clock says. The tablet's clock is right.
    SetDate((Now() + TimeSpan::FromDays(one.daysApart)).Format(engine::kIsoPattern));
    const int second = harvest("tablet", 0);

    Take("phone", TimeSpan::FromHours(one.hoursAheadLater));
    Sync();
    Take("tablet");
    Sync();
    // With 0 days apart both have picked the same berries, so the tablet's add nothing. With 1 day
    // apart both harvests count in full.
    EXPECT_EQ(Wealth() - before, first + one.daysApart * second);
  }
}

// Whoever tells the time answers only when the phone is about to sync, or never: then the cloud's own server
// is asked.
TEST_F(TwoDevicesInTheVillageTest, OtherDevicesHearOfAHarvestOnceItsTimeIsKnown) {
  // The phone's clock is one day off, either way. The phone may be started again before it syncs,
  // and the hosts may begin to tell the time shortly before.
  struct Case {
    int daysAhead;
    bool isRestarted, isTimeTold;
  };
  AllowErrors("");
  for (const Case& one :
       {Case{-1, false, true}, {-1, false, false}, {1, false, false}, {-1, true, false}, {1, true, false}}) {
    player = "wenla" + std::to_string(one.daysAhead) + (one.isRestarted ? "again" : "") +
             (one.isTimeTold ? "told" : "");
    SCOPED_TRACE(player);
    BeginOnPhone();
    Quit();
    SetDate((Now() + TimeSpan::FromDays(3)).Format(engine::kIsoPattern));
    for (const char* host : kTimeHosts) Device().settings[host] = "http://127.0.0.1:1/";
    Take("phone", TimeSpan::FromDays(one.daysAhead));
    // Taken from the phone's wrong clock, so it is the day before or after the true one. The two
    // grants that follow hold no goods, as only their marks are checked.
    const std::string day = ServerTime::BestGuess().ToLocal().Format("yyyy-MM-dd");
    { const OneGrant once(Record(), HarvestId(Record(), ServerTime::BestGuess())); }
    { const OneGrant once(Record(), "DailyGift:" + day); }
    if (one.isRestarted) Take("phone", TimeSpan::FromDays(one.daysAhead));
    if (one.isTimeTold)
      for (const char* host : kTimeHosts) engine::Settings::Set(host, "");
    Sync();
    Take("tablet");
    Sync();
    const std::string now = HarvestId(Record(), Now());
    // Compared by IsSameHarvest and not as text. Exactly one may be left that counts as today's:
    // none would allow a second harvest, and two would be the same one twice.
    EXPECT_EQ(std::ranges::count_if(Record().grantMarks,
                                    [&](const std::string& mark) { return IsSameHarvest(mark, now); }),
              1)
        << testing::PrintToString(Record().grantMarks);
    // The gift has to be marked with the true day, not with the one that the phone believed in.
    EXPECT_THAT(Record().grantMarks, testing::Contains("DailyGift:" + Now().ToLocal().Format("yyyy-MM-dd")));
  }
}

// The phone harvests on three days offline, the tablet on the last of them. The phone's clock is right again
// before it has a network. If it was also switched off, nobody can tell how long a clock that was behind had
// been so, and what the tablet took may count twice; but no more than that.
TEST_F(TwoDevicesInTheVillageTest, AClockThatWasPutRightIsOffByTheOtherDevicesHarvestAtMost) {
  constexpr int kBerries = 60, kBought = 500;
  const auto harvest = [&] {
    const OneGrant once(Record(), HarvestId(Record(), ServerTime::BestGuess()));
    WumpleInventory::AddBerries(kBerries, BerryEffector::BUSH, {}, true);
  };
  AllowErrors("");
  for (const auto& [daysAhead, staysOn] : {std::pair{30, false}, {30, true}, {-1, false}, {-1, true}}) {
    player = "wenla" + std::to_string(daysAhead) + (staysOn ? "on" : "");
    SCOPED_TRACE(player);
    BeginOnPhone();
    const int coins = Record().GetCoins(), berries = Record().GetWumpleBerries();
    Take("tablet");
    Quit();
    SetDate((Now() + TimeSpan::FromDays(3)).Format(engine::kIsoPattern));
    UseDevice("phone of " + player).isOnline = false;
    Device().staysOn = staysOn;
    Take("phone", TimeSpan::FromDays(daysAhead));
    // Something bought while the clock is wrong. Whatever becomes of the harvests, these coins
    // have to stay in full.
    RewardSystemService::UpdateInventory({BoosterType::CoinsSingle, kBought, {}}, RewardSequenceType::IAP,
                                         "coinpack", "coinpack");
    // Each round lets a day go by and then harvests. The tablet's single harvest follows on the
    // third day, so it is the same as the phone's last.
    for (int day = 0; day < 3; ++day) {
      Pass(TimeSpan::FromDays(1));
      harvest();
    }
    Take("tablet");
    harvest();
    Sync();
    UseDevice("phone of " + player).isOnline = true;
    for (const char* device : {"phone", "tablet"}) {
      Take(device);
      Sync();
    }
    EXPECT_EQ(Record().GetCoins() - coins, kBought);
    // Three harvests of 60 make 180. Only if the clock was behind and the phone was switched off
    // may the sum be off by one harvest, between 120 and 240; otherwise it must be exact.
    const int mayCountTwice = daysAhead < 0 && !staysOn ? kBerries : 0;
    EXPECT_NEAR(Record().GetWumpleBerries() - berries, 3 * kBerries, mayCountTwice);
  }
}

// Nobody but the cloud's own server tells the phone the time.
TEST_F(TwoDevicesInTheVillageTest, LivesBoughtOnBothLastAsLongWhateverTheClockSays) {
  AllowErrors("");
  // How many days the phone's clock is ahead, who syncs first, and how many hours of lives the
  // phone buys. The tablet buys 3 in each case.
  for (const auto& [daysAhead, isPhoneFirst, hoursOnPhone] : {std::tuple{5, true, 3},
                                                              {5, false, 3},
                                                              {-5, true, 3},
                                                              {-5, false, 3},
                                                              {5, false, 0},
                                                              {-5, false, 0}}) {
    player =
        "wenla" + std::to_string(daysAhead) + (isPhoneFirst ? "first" : "") + std::to_string(hoursOnPhone);
    SCOPED_TRACE(player);
    BeginOnPhone();
    Take("tablet");
    Quit();
    SetDate((Now() + TimeSpan::FromDays(9)).Format(engine::kIsoPattern));
    for (const char* host : kTimeHosts)
      UseDevice("phone of " + player).settings[host] = "http://127.0.0.1:1/";
    const std::pair<const char*, TimeSpan> phone{"phone", TimeSpan::FromDays(daysAhead)},
        tablet{"tablet", {}};
    for (const auto& [device, ahead] : {phone, tablet}) {
      // Both buy offline, so neither can know of the other's hours.
      UseDevice(device + (" of " + player)).isOnline = false;
      Take(device, ahead);
      // This compares pointers, not letters. It holds because device is a copy of the pointer in
      // that very pair.
      const int hours = device == tablet.first ? 3 : hoursOnPhone;
      online::Product lives;
      lives.id = "lives";
      // Different on each device, so that the two purchases aren't taken for one.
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
    for (const auto& [device, ahead] : {first, then, first}) {
      Take(device, ahead);
      Sync();
    }
    for (const auto& [device, ahead] : {first, then}) {
      Take(device, ahead);
      // The hours add up instead of running side by side: 6 if both have bought, 3 if only the
      // tablet has. No time left counts as zero, and 0.2 hours allow for what passes during the
      // test.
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
  // How far the phone's clock is ahead, and how many hours should be left of the tablet's 3. For 2
  // the date moves on by one hour. For 0 it moves on by four, so they are over.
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
    // Only now, with the game running, can the hosts answer. The phone has begun with its wrong
    // clock.
    for (const char* host : kTimeHosts) engine::Settings::Set(host, "");
    Play().WaitUntil("the time", [] { return ServerTime::isServerTimeFetched(); });
    EXPECT_NEAR(hoursLeft(), left, 0.1);
    grant();
    Sync();
    // New hours are added to what is truly left: 2 + 3 make 5, and where nothing is left there are
    // just the new 3.
    EXPECT_NEAR(hoursLeft(), left + 3, 0.1);
  }
}

TEST_F(TwoDevicesInTheVillageTest, ABeginnersHourOfLivesIsOneOnAllDevices) {
  AllowErrors("");
  for (const bool isOnline : {true, false}) {
    player = isOnline ? "wenla" : "orrin";
    SCOPED_TRACE(player);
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
      // Index -1 means that no level is won, so after the restart the game sees a beginner who is
      // due the hour.
      Record().highestLevelCompletedIndex = -1;
      Graph().Restart();
      Play().WaitUntil(
          "the hour", [this] { return Record().unlimitedHeartsEndTime.ToUtc() > Now(); }, 30);
      Play().Wait(3);
      if (isOnline) Sync();
      Quit();
      // The network returns only after the game has ended. In the offline round the tablet
      // therefore gets its hour without knowing of the phone's.
      Device().isOnline = true;
    }
    for (const char* device : {"phone", "tablet", "phone"}) {
      Take(device);
      Sync();
    }
    // Two hours that were added up would end later than this. Less than one is fine, as some of it
    // has passed.
    EXPECT_LE(Record().unlimitedHeartsEndTime.ToUtc() - Now(), TimeSpan::FromHours(1));
  }
}

// Berries take twelve hours to ripen. Until it syncs, a second device or an older save doesn't know that they
// were picked.
TEST_F(TwoDevicesInTheVillageTest, TheBushBearsForAllDevicesTogether) {
  // The hour counts from the first harvest, not from the one before. Whether it is due says if its
  // berries should count in the end.
  struct Harvest {
    const char* device;
    int hour;
    bool isDue = true;
  };
  struct Case {
    const char* first;
    std::vector<Harvest> harvests;
    bool isOlderSave = false;
    bool isLastTakenBack = false;
  };
  AllowErrors("");
  // An hour after the first nothing is ripe, although 23:30 and one hour cross midnight in UTC;
  // thirteen hours after it there is. In the fifth case the harvest at 9 doesn't count, so the one
  // at 13 is measured from 0 and is due.
  for (const Case& one :
       {Case{"2027-03-01T23:30:00Z", {{"phone", 0}, {"tablet", 1, false}}},
        {"2027-03-03T09:00:00Z", {{"phone", 0}, {"tablet", 13}}},
        {"2027-03-05T23:30:00Z", {{"phone", 0}, {"phone", 1, false}}, true},
        {"2027-03-07T09:00:00Z", {{"phone", 0}, {"phone", 13}}, true},
        // What doesn't count stands in no other's way.
        {"2027-03-09T09:00:00Z", {{"tablet", 0}, {"phone", 9, false}, {"tablet", 13}}},
        // An older version has taken the last one back for the second all the same.
        {"2027-03-11T09:00:00Z", {{"tablet", 0}, {"phone", 9, false}, {"tablet", 13}}, false, true}}) {
    // The first ten letters are the date, which differs from case to case.
    player = "wenla" + std::string(one.first, 10);
    SCOPED_TRACE(player);
    // Where the servers' day ends in the afternoon, so that no gift of the next day mixes in.
    for (const char* device : {"tablet", "phone"})
      UseDevice(device + (" of " + player)).SetZone("America/New_York");
    SetDate(one.first);
    BeginOnPhone();
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
    Record().wumpleberryFTUEShown = true;
    Sync();
    Sync();
    const int before = Record().GetWumpleBerries();
    const engine::DateTime begin = Now();
    // The phone comes last, so the path below is that of the phone's save, as it was before any
    // harvest.
    for (const char* device : {"tablet", "phone"}) Take(device);
    Quit();
    const std::string save = Device().Path("persistent/preferences.json");
    const auto older = engine::Files::ReadText(save);

    int due = 0;
    for (const Harvest& harvest : one.harvests) {
      const bool isFirst = &harvest == &one.harvests.front();
      // The phone gets its save from before the first harvest back, and so knows nothing of it
      // until it syncs.
      if (!isFirst && one.isOlderSave) ASSERT_TRUE(engine::Files::Write(save, older.value()));
      if (!isFirst) SetDate((begin + TimeSpan::FromHours(harvest.hour)).Format(engine::kIsoPattern));
      const int berries = HarvestAlone(harvest.device);
      if (harvest.isDue) due += berries;
      // Only the first harvest is told to the cloud at once. The later ones are made by devices
      // that haven't heard of each other, and meet in the rounds below.
      if (!isFirst) continue;
      Take(harvest.device);
      Sync();
      Quit();
    }
    for (const char* device : {"phone", "tablet", "phone"}) {
      Take(device);
      Sync();
    }
    if (one.isLastTakenBack) {
      std::map<std::string, GrantedGoods> harvests;
      for (const auto& [id, goods] : Record().copy.grants)
        if (IsHarvest(id)) harvests[id] = goods;
      // The map sorts by id, so its last entry is taken for the latest harvest.
      const auto& [id, goods] = *harvests.rbegin();
      // Writes the entry that takes those berries away again. The balance falls below what is due,
      // and the next sync has to bring it back.
      Record().wumpleBerryTransactions[EntryOfGrant(id, goods.run) + "_spent"] = -goods.berries;
      EXPECT_LT(Record().GetWumpleBerries() - before, due);
      Sync();
    }
    EXPECT_EQ(Record().GetWumpleBerries() - before, due);
  }
}

// The disk fills up before they sign in, so that is yet to happen at the next start.
TEST_F(TwoDevicesInTheVillageTest, AGuestBringsTheirGameIntoAnAccountOnce) {
  AllowErrors("");
  Take("phone");
  MakeVeteran(12);
  Record().boosterInventory.Add(BoosterType::SuperFill, 10);
  Record().StampBoosterInventory();
  Sync();
  Sync();
  const int boosters = Record().boosterInventory.GetQuantity(BoosterType::SuperFill);
  Quit();
  // The first start has a full disk, the other two have room.
  for (const bool isFull : {true, false, false}) {
    Device().settings["GAMES_PLATFORM_PLAYER"] = "wenla";
    Start();
    // The disk fills up after the start but before the sign-in, so what happens there can't be
    // stored. The game is killed before there is room again, and the next start begins from the
    // guest's save once more.
    if (isFull) Device().SetDiskFull(true);
    ReachPlay();
    Sync();
    // The guest's boosters must not be added again, however often the sign-in is repeated.
    EXPECT_EQ(Record().boosterInventory.GetQuantity(BoosterType::SuperFill), boosters);
    Kill();
    if (isFull) Device().SetDiskFull(false);
  }
}

// Of links, for connecting a social account, and for the lesson before a level.
TEST_F(TwoDevicesInTheVillageTest, WhatBothAreGivenOfflineCountsOnce) {
  levelsTeach = true;
  player = "wenla";
  BeginOnPhone();
  Record().dailyGiftLastTimeAwarded = Now().ToLocal();
  Record().highestLevelCompletedIndex = Record().lastLevelCompleted = 12;
  Record().levelIndexOfLastCollectedMissionReward = 12;
  const char* kAnnounced = "SUPERFILL_UNLOCK_POPUP_FTUE";
  // Marks the announcement as seen, so that it doesn't come between. Preferences belong to a
  // device, so each sets it again below.
  engine::Preferences::SetInt(kAnnounced, 1);
  Visit();
  auto& boosters = Record().boosterInventory;
  // None are left, and both devices learn that by the syncs below. What they have later was given
  // to them while they were apart.
  boosters.Remove(BoosterType::SuperFill, boosters.GetQuantity(BoosterType::SuperFill));
  Record().StampBoosterInventory();
  Sync();
  Sync();
  const Gains gains = PlayApart([&] {
    engine::Preferences::SetInt(kAnnounced, 1);
    Visit();
    for (const char* link : {"grantCoins-500", "grantBooster-moreBubbles-3",
                             R"(grantRewards-{"wumpleberries": 70, "rainbowBubble": 2})"}) {
      Deeplinks::Process(link);
      PlayThrough();
    }
    ConnectReward reward;
    reward.Open({});
    PlayThrough();
    EnterLevel();
    // The lesson has to be on show before the device is left, because what it gives is part of the
    // sum.
    Play().WaitUntil("the lesson", [] { return FtueManager::Instance()->ShownStep(); });
  });
  EXPECT_EQ(gains.phone, 1077);
  EXPECT_EQ(gains.tablet, 1077);
  // Each device was given all of it alone. Had both counted, it would be 2154.
  EXPECT_EQ(gains.both, 1077);
}

}  // namespace
}  // namespace game
