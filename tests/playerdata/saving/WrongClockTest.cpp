/*
 * Grants something lasting while the device's clock is days off, lets time pass, puts things right
 * and measures what is left. Most tests go through LeftOf(), which plays this course for each
 * case, and supply only the grant and the measurement. The others set the device's clock, network
 * and restarts themselves, to cover kills, phones that were switched off and marks of gifts and
 * harvests. What is left is compared with the time that truly passed, or with what can be known of
 * it. Each case uses a device of its own where an earlier one would leave traces.
 */
#include "content/records/SpecialSaleData.h"
#include "engine/objects/World.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/record/Harvests.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/AdLimits.h"
#include "services/ads/Advertising.h"
#include "support/GameTest.h"
#include "village/hud/CollectionLocationHelper.h"

namespace game {
namespace {

using engine::TimeSpan;

// What is granted while the clock is wrong, and what is left of it once it is right.
class WrongClockTest : public GameTest {
 protected:
  // The cases combine the direction of the error, the presence of a network and a restart. isNew
  // is left out in most of them and is false then.
  struct Case {
    const char* name;
    int daysAhead;
    bool isOnline;
    bool isRestarted;  // Between the grant and the clock's being put right.
    // The device meets its first network in the second run, and the clock is still wrong then.
    bool isNew;
  };
  static constexpr Case kCases[] = {{"ahead", 30, false, false},
                                    {"ahead, until the next start", 30, false, true},
                                    {"ahead, with a network", 30, true, true},
                                    {"behind", -30, false, false},
                                    {"behind, until the next start", -30, false, true},
                                    {"behind, with a network", -30, true, true},
                                    {"ahead on a new device", 30, false, true, true},
                                    {"behind on a new device", -30, false, true, true}};

  // Answers how long it still lasts after a quarter of an hour.
  TimeSpan LeftOf(const Case& wrong, const std::function<void()>& grant,
                  const std::function<TimeSpan()>& timeLeft) {
    // Each case gets its own device, so that no time or grant is left over from the case before.
    UseDevice(wrong.name);
    AllowErrors("");
    // A known device has a first run with a network and the right clock behind it. A new one has
    // never heard the right time when the grant is made.
    if (!wrong.isNew) {
      Start("");
      Play().Wait(10);
      Quit();
    }
    Device().isOnline = wrong.isOnline;
    Device().clockAhead = TimeSpan::FromDays(wrong.daysAhead);
    Start("");
    Play().Wait(10);
    grant();
    // Saved at once, so that the time of the grant is stored as the wrong clock tells it.
    VuvavedSaveService::Instance()->Save(false);
    Pass(TimeSpan::FromMinutes(15));
    // The order matters: the game has to end under the wrong clock and start under the right one.
    // Without a restart the clock jumps while the game runs. A new device keeps its wrong clock
    // and gets a network instead, so only the servers can tell it the time.
    if (wrong.isRestarted) Quit();
    if (!wrong.isNew) Device().clockAhead = {};
    if (wrong.isRestarted) Start("");
    if (wrong.isNew) Device().isOnline = true;
    Play().Wait(10);
    return timeLeft();
  }
};

TEST_F(WrongClockTest, UnlimitedLivesLastAsLongAsGranted) {
  for (const Case& wrong : kCases) {
    SCOPED_TRACE(wrong.name);
    const TimeSpan left = LeftOf(
        wrong, [] { HeartService::Any().GrantUnlimitedHeartsBooster(TimeSpan::FromHours(2)); },
        [] { return HeartService::Any().UnlimitedHeartsTimeLeft().value_or(TimeSpan()); });
    // Two hours less a quarter of an hour are 105 minutes. The tolerance of 16 also accepts a
    // quarter that wasn't counted, which leaves 120, but by no means an error of days.
    EXPECT_NEAR(left.TotalMinutes(), 105, 16);
  }
}

TEST_F(WrongClockTest, AKillLosesNothingOfThem) {
  AllowErrors("");
  Start("");
  Play().Wait(10);
  Quit();
  Device().isOnline = false;
  // The clock stays a day behind in the second run as well, so the next start has to correct the
  // stored times with the network's help alone.
  Device().clockAhead = -TimeSpan::FromDays(1);
  Start("");
  HeartService::Any().GrantUnlimitedHeartsBooster(TimeSpan::FromHours(2));
  VuvavedSaveService::Instance()->Save(false);
  Play().Wait(1);
  // Comes a second after the save, without the orderly end that Quit gives.
  Kill();
  Device().isOnline = true;
  Start("");
  Play().Wait(10);
  EXPECT_NEAR(HeartService::Any().UnlimitedHeartsTimeLeft().value_or(TimeSpan()).TotalMinutes(), 120, 1);
}

// What the servers say of the same moment differs by a second.
TEST_F(WrongClockTest, HoursBoughtJustBeforeTheClockIsSetAheadStay) {
  AllowErrors("");
  // Both rounds use the same device. The first grants the two hours, and the second starts from
  // what was saved, with the clock a day ahead.
  for (int hoursAhead : {0, 24}) {
    Device().clockAhead = TimeSpan::FromHours(hoursAhead);
    Start("");
    Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
    if (hoursAhead == 0) {
      Play().Wait(0.4);
      HeartService::Any().GrantUnlimitedHeartsBooster(TimeSpan::FromHours(2));
    }
    VuvavedSaveService::Instance()->Save(false);
    Play().Frames(2);
    // Even in the second round all 120 minutes must be left, for the servers still tell the true
    // time and a day seen only on the device's clock doesn't count.
    EXPECT_NEAR(HeartService::Any().UnlimitedHeartsTimeLeft().value_or(TimeSpan()).TotalMinutes(), 120, 1);
    Quit();
  }
}

// Ten hours run when the device is switched off for four. Its clock is wrong when two more come offline, and
// says that the ten are over, or that none of them has passed.
TEST_F(WrongClockTest, ThoseThatRanBeforeAreNeitherLostNorLonger) {
  AllowErrors("");
  // 720 hours are 30 days. With three hours ahead the error is small enough to look like time that
  // passed: four hours off seem to be seven.
  for (const auto& [hoursAhead, isRestarted] :
       {std::pair{720, false}, {720, true}, {3, true}, {-720, false}, {-720, true}}) {
    SCOPED_TRACE(std::to_string(hoursAhead) + (isRestarted ? " until the next start" : ""));
    const auto grant = [](int hours) {
      HeartService::Any().GrantUnlimitedHeartsBooster(TimeSpan::FromHours(hours));
      VuvavedSaveService::Instance()->Save(false);
    };
    // The same number of hours occurs with and without a restart, so the name needs the addition
    // to give each case a fresh device.
    UseDevice(std::to_string(hoursAhead) + (isRestarted ? " again" : ""));
    Start("");
    Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
    grant(10);
    Kill();
    // Moves the true time on by four hours while the game isn't running. The clock's error is set
    // separately and comes on top.
    SetDate((Now() + TimeSpan::FromHours(4)).Format(engine::kIsoPattern));
    Device().isOnline = false;
    Device().clockAhead = TimeSpan::FromHours(hoursAhead);
    Start("");
    Play().Frames(5);
    grant(2);
    if (isRestarted) {
      Quit();
      Device().clockAhead = {};
      Start("");
    }
    Device().isOnline = true;
    Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
    // Of the ten hours four have passed, and two were added: 10 - 4 + 2 = 8.
    EXPECT_NEAR(HeartService::Any().UnlimitedHeartsTimeLeft().value_or(TimeSpan()).TotalHours(), 8, 0.1);
  }
}

// Ten hours come offline. The phone is switched off, and its clock is right when it starts again, still
// offline. Nobody can tell whether it was put right or the phone was off for so long.
TEST_F(WrongClockTest, OnlyWhatHasSurelyPassedCountsWhereNobodyToldTheTime) {
  AllowErrors("");
  const auto hoursLeft = [] {
    return HeartService::Any().UnlimitedHeartsTimeLeft().value_or(TimeSpan()).TotalHours();
  };
  // In truth four hours pass before the next start, one in the game and three after it. What
  // counts is the hour played and the time the phone has surely been on since. That gives 10 - 1 =
  // 9 if it was just switched on, 10 - 1 - 2 = 7 after two hours, and 10 - 1 - 3 = 6 if it never
  // went off. Whether the clock was wrong before makes no difference.
  const struct {
    int hoursAhead, hoursOnAgain;
    bool staysOn;
    double left;
  } cases[] = {{-24, 0, false, 9}, {-24, 2, false, 7}, {0, 2, false, 7}, {0, 0, true, 6}, {-24, 0, true, 6}};
  for (const auto& each : cases) {
    const std::string name =
        testing::PrintToString(std::tuple(each.hoursAhead, each.hoursOnAgain, each.staysOn));
    SCOPED_TRACE(name);
    UseDevice(name).staysOn = each.staysOn;
    Device().isOnline = false;
    Device().clockAhead = TimeSpan::FromHours(each.hoursAhead);
    Start("");
    HeartService::Any().GrantUnlimitedHeartsBooster(TimeSpan::FromHours(10));
    VuvavedSaveService::Instance()->Save(false);
    Pass(TimeSpan::FromHours(1));
    Quit();
    Pass(TimeSpan::FromHours(3));
    Device().clockAhead = {};
    Device().onBeforeStart = TimeSpan::FromHours(each.hoursOnAgain);
    // The first start ends in a kill and the second has to show the same figure, so the time
    // already deducted isn't taken off again.
    for (const bool isKilled : {true, false}) {
      Start("");
      Play().Frames(2);
      EXPECT_NEAR(hoursLeft(), each.left, 0.1);
      // The hours before the start belong to the first of the two only.
      Device().onBeforeStart = {};
      if (isKilled) Kill();
    }
    Device().isOnline = true;
    Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
    // Even when the servers tell the time at last, the player keeps what was shown offline.
    EXPECT_NEAR(hoursLeft(), each.left, 0.1);
  }
}

// It was made with the clock a day behind.
TEST_F(WrongClockTest, AKillDoesntLetAHarvestsTimeBeCorrectedTwice) {
  AllowErrors("");
  Start("");
  Play().Wait(10);
  Quit();
  SetDate("2027-03-04T12:00:00Z");
  Device().isOnline = false;
  Device().clockAhead = -TimeSpan::FromDays(1);
  Start("");
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // The ids of the harvests are made from the record, so the test gives it a fixed player.
  record.playerId = record.firebaseId = "wenla";
  { const OneGrant once(record, HarvestId(record, ServerTime::BestGuess())); }
  Play().Wait(1);
  // The true time arrives during the run, so the harvest's mark is corrected here for the first
  // time, and the save below stores it that way.
  Device().isOnline = true;
  Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
  VuvavedSaveService::Instance()->Save(false);
  Play().Wait(1);
  Kill();
  // The clock is still a day behind at this start. A day added again would carry the mark past 4
  // March, and it would no longer match the harvest compared below.
  Start("");
  Play().Wait(10);
  const VuvavedPlayerData& saved = *VuvavedSaveService::Record();
  ASSERT_FALSE(saved.grantMarks.empty());
  EXPECT_TRUE(IsSameHarvest(saved.grantMarks.back(), HarvestId(saved, Now()))) << saved.grantMarks.back();
}

// The minute in which it was made isn't over when the game starts again, with a clock that is ahead by then.
TEST_F(WrongClockTest, AHarvestOfThisMinuteKeepsItsTime) {
  AllowErrors("");
  Start("");
  Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.playerId = record.firebaseId = "wenla";
  const std::string id = HarvestId(record, ServerTime::BestGuess());
  { const OneGrant once(record, id); }
  VuvavedSaveService::Instance()->Save(false);
  // Set while the game still runs, after the harvest was marked and saved with the right time.
  Device().clockAhead = TimeSpan::FromDays(30);
  Kill();
  Start("");
  Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
  // The mark must be exactly the one that was made, neither moved by the 30 days nor joined by a
  // second one.
  EXPECT_THAT(VuvavedSaveService::Record()->grantMarks, testing::ElementsAre(id));
}

// Nobody tells the time until days after the clock was put right. Were they all of one day then, another
// device's gift of that day would take back the three.
TEST_F(WrongClockTest, GiftsAndHarvestsOfThreeDaysKeepTheirDays) {
  AllowErrors("");
  Start("");
  Play().Wait(10);
  Quit();
  Device().isOnline = false;
  Device().clockAhead = TimeSpan::FromDays(30);
  Start("");
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.playerId = record.firebaseId = "wenla";
  // Gives the three ids that belong to one moment: the harvest, the gift of that local day and the
  // villagers' coins.
  const auto idsOf = [&](engine::DateTime time) {
    return std::vector{HarvestId(record, time), "DailyGift:" + time.ToLocal().Format("yyyy-MM-dd"),
                       VillagersCoinsId(record, "gymLocation", 0, time.ToLocal())};
  };
  std::vector<std::string> expected;
  // Each day is marked by the game's own guess under a clock 30 days ahead, while the ids to
  // expect are taken from the true time.
  for (int day = 0; day < 3; ++day) {
    for (const std::string& id : idsOf(ServerTime::BestGuess())) const OneGrant once(record, id);
    std::ranges::copy(idsOf(Now()), std::back_inserter(expected));
    Pass(TimeSpan::FromDays(1));
  }
  Quit();
  Device().clockAhead = {};
  Start("");
  // The game runs with the right clock for two days before a network confirms it, so the distance
  // to the marked days has grown when they are corrected.
  Pass(TimeSpan::FromDays(2));
  Device().isOnline = true;
  Play().WaitUntil("the time is known", ServerTime::isServerTimeFetched);
  const std::vector<std::string>& marks = VuvavedSaveService::Record()->grantMarks;
  // Nine ids have to be found, three for each day. A harvest may also be matched by IsSameHarvest,
  // for its id needn't be the same to the letter.
  for (const std::string& id : expected)
    EXPECT_TRUE(IsMarked(marks, id) ||
                std::ranges::any_of(marks, [&](const std::string& mark) { return IsSameHarvest(mark, id); }))
        << id << " in " << testing::PrintToString(marks);
}

TEST_F(WrongClockTest, AnEventOfUnlimitedLivesLastsUntilItsEnd) {
  for (const Case& wrong : kCases) {
    // Nobody can know then that it runs.
    if (wrong.isNew || (wrong.daysAhead > 0 && !wrong.isOnline)) continue;
    SCOPED_TRACE(wrong.name);
    const TimeSpan left = LeftOf(
        wrong,
        [&] {
          // Given in true time: three hours that began an hour ago leave two, so the 105 minutes
          // below hold here too.
          HeartService::Any().SetUnlimitedHeartsEvent(Now() - TimeSpan::FromHours(1), TimeSpan::FromHours(3));
        },
        [] { return HeartService::Any().UnlimitedHeartsTimeLeft().value_or(TimeSpan()); });
    EXPECT_NEAR(left.TotalMinutes(), 105, 16);
  }
}

TEST_F(WrongClockTest, APurchaseKeepsAdsAwayAsLongAsGranted) {
  const std::string product = "anything";
  for (const Case& wrong : kCases) {
    SCOPED_TRACE(wrong.name);
    int days = 0;
    const TimeSpan left = LeftOf(
        wrong,
        [&] {
          // Read in the running game, right beside the grant, so that the test expects the number
          // of days this game uses.
          days = GameConstants::GetInterstitialGracePeriod(product);
          Advertising::UpdateInterstitialGracePeriod(product);
        },
        [&] {
          return VuvavedSaveService::Record()->interstitialGracePeriodEndDate - ServerTime::BestGuess();
        });
    EXPECT_GT(days, 0);
    // A tenth of a day is 2.4 hours, room enough for the quarter of an hour that passed.
    EXPECT_NEAR(left.TotalDays(), days, 0.1);
  }
}

TEST_F(WrongClockTest, AnOfferRunsAsLongAsPromised) {
  for (const Case& wrong : kCases) {
    SCOPED_TRACE(wrong.name);
    // Looks the offer up at each call, since the record may have been loaded anew after a restart.
    const auto offer = [] { return VuvavedSaveService::Record()->activeSpecialSales.at(0); };
    const TimeSpan left = LeftOf(
        wrong,
        [] {
          auto begun = std::make_shared<SpecialSaleData>();
          begun->offerId = "bargain";
          begun->isTimeOffer = true;
          begun->durationInMinutes = 120;
          VuvavedSaveService::Record()->AddSpecialSale(begun);
          // The offer has to count as running at once, although the clock is wrong when it begins.
          EXPECT_EQ(VuvavedSaveService::Record()->GetAllCurrentSpecialSales().size(), 1);
        },
        [&] { return offer()->End() - ServerTime::BestGuess(); });
    // 120 minutes were promised and 15 have passed.
    EXPECT_NEAR(left.TotalMinutes(), 105, 16);
  }
}

TEST_F(WrongClockTest, ANewPlacesSaleRunsAsLongAsPromised) {
  // The served value and the constant set below both say two hours, so the sale has the same
  // length whichever is asked.
  Serve("RemoteConfig/production.json", R"({"LOCATION_SALE_TIME": 2})");
  for (const Case& wrong : kCases) {
    SCOPED_TRACE(wrong.name);
    const TimeSpan left = LeftOf(
        wrong,
        [] {
          GameConstants::ints[GameConstantsKeys::LocationSaleIamHourLength] = 2;
          CollectionLocationHelper::StartLocationSaleIfNoneRunning("gymLocation",
                                                                   VuvavedSaveService::Instance());
        },
        [] {
          // The end is stored as a number of ticks, so it is subtracted as one and only the
          // difference becomes a time span.
          return TimeSpan(VuvavedSaveService::Record()->NewLocationSaleEndTime -
                          ServerTime::BestGuess().Ticks());
        });
    EXPECT_NEAR(left.TotalMinutes(), 105, 16);
  }
}

TEST_F(WrongClockTest, TheDaysVideosStaySeen) {
  AdRules rules;
  // With no demands on level, install time or a pause between videos, the limit of one view a day
  // is left as the reason to refuse.
  rules.rewarded.minimumLevel = -5;
  rules.rewarded.minHrsSinceInstallToView = rules.rewarded.sharedTimer = 0;
  rules.rewarded.sharedViewsPerDay = 1;
  // Made anew at each call, so that it judges the record as it is after the restarts.
  const auto isRefused = [&] {
    return AdLimits(rules, *VuvavedSaveService::Record())
        .AgainstVideo(AdLocation::PRERANDOMBOOSTER)
        .has_value();
  };
  for (const Case& wrong : kCases) {
    SCOPED_TRACE(wrong.name);
    // Used only for its course of wrong clock, restart and correction, so the time left is a
    // dummy.
    LeftOf(
        wrong,
        [&] {
          EXPECT_FALSE(isRefused());
          AdLimits(rules, *VuvavedSaveService::Record()).CountVideo(AdLocation::PRERANDOMBOOSTER);
        },
        [] { return TimeSpan(); });
    // The view counted under the wrong clock still uses up the day after the correction. A day
    // later it must no longer count, even if it was first dated 30 days ahead.
    EXPECT_TRUE(isRefused());
    Pass(TimeSpan::FromDays(1));
    EXPECT_FALSE(isRefused());
  }
}

}  // namespace
}  // namespace game
