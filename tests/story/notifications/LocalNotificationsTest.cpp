/*
 * Checks which local notifications wait while the player is away, when they are due and how one is
 * shown. Focus(false) makes the game schedule them and Focus(true) takes them back, so a test
 * changes the player's record first and then leaves again to get a new list. Pending turns that
 * list into short texts that can be compared. The clock starts at noon UTC on March 1, 2027,
 * unless a test moves it.
 */
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "engine/files/Files.h"
#include "events/challenges/ChallengeManager.h"
#include "foundation/texts/Localization.h"
#include "online/notifications/EmbeddedNotificationCenter.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/CoppaCompliance.h"
#include "story/notifications/LocalNotifications.h"
#include "support/GameTest.h"

namespace game {
namespace {

using engine::TimeSpan;
using namespace testing;
using Ids = LocalNotifications::Ids;

class LocalNotificationsTest : public GameTest {
 protected:
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }

  // "HeartRefill 1 13:00": day of the month and time, in UTC.
  static std::vector<std::string> Pending() {
    std::vector<std::string> pending;
    for (const auto& each :
         dynamic_cast<online::EmbeddedNotificationCenter&>(*online::NotificationCenter::Instance()).All())
      pending.push_back(engine::EnumName(Ids(each.id)) + each.fireTime.ToUtc().Format(" d HH:mm"));
    return pending;
  }

  // Coming back first drops the old list, so the result reflects the record as it is now.
  std::vector<std::string> LeaveAnew() {
    Focus(true);
    Focus(false);
    return Pending();
  }
  // What the story has to say, half an hour after noon.
  std::string StoryAfter(int levelIndex) {
    Record().highestLevelCompletedIndex = levelIndex;
    // Kinds are joined without a separator, so two of them at the same time give a text that
    // matches no expectation instead of passing unnoticed.
    std::string kinds;
    for (const std::string& each : LeaveAnew())
      if (const auto time = each.find(" 1 12:30"); time != each.npos) kinds += each.substr(0, time);
    return kinds;
  }

  void LeaveWithThreeLives() {
    Record().highestLevelCompletedIndex = 12;
    Record().hearts = 3;
    // The wait for lives begins now, which puts the reminder an hour ahead: 13:00 for a player who
    // leaves at noon.
    Record().heartReplenishStartTime = Now();
    Focus(false);
  }
};

TEST_F(LocalNotificationsTest, AreRightEastAndWestOfGreenwichAndOutlastARestart) {
  // At noon in UTC it is the next day in Auckland, and 4 in the morning in Los Angeles.
  for (auto [zone, coins] : {std::pair("Pacific/Auckland", "CollectCoins 2 21:00"),
                             {"America/Los_Angeles", "CollectCoins 2 18:00"}}) {
    // Both names have eight characters up to and including the slash, so the devices are called
    // "Auckland" and "Los_Angeles".
    UseDevice(zone + 8).SetZone(zone);
    Start("EmptyScene");
    Record().playerLocations = {{.locationId = "a"}, {.locationId = "b", .isRequested = true}};
    Record().wumpleBerriesLastCollectedTime = engine::DateTime::Now() - TimeSpan::FromHours(2);
    LeaveWithThreeLives();
    // The coins are due at ten in the morning of the next local day: 21:00 UTC is 10:00 on the 3rd
    // in Auckland, 18:00 UTC is 10:00 on the 2nd in Los Angeles. Berries were collected at 10:00
    // UTC and are due twelve hours later. The retention notices count whole days from leaving.
    const auto all =
        ElementsAre("HeartRefill 1 13:00", "WumpleBerryCollect 1 22:00", "Retention1D 2 12:00",
                    "Retention7D 8 12:00", "Retention14D 15 12:00", "Retention30D 31 12:00", coins);
    EXPECT_THAT(Pending(), all);
    EXPECT_TRUE(LocalNotifications::IsValidDateTime(Now() + TimeSpan::FromHours(1)));
    EXPECT_FALSE(LocalNotifications::IsValidDateTime(Now() - TimeSpan::FromHours(1)));
    Restart("EmptyScene");
    EXPECT_THAT(Pending(), all);
    Focus(true);
    EXPECT_THAT(Pending(), IsEmpty());
  }
}

TEST_F(LocalNotificationsTest, FollowTheStoryAndTheLives) {
  Start("EmptyScene");
  // Who has been freed isn't waiting for it any more.
  for (auto [index, kind] : {std::pair(-2, "UnlockZinnetta"),
                             {-1, "BeatMorvath"},
                             {7, "BeatMorvath"},
                             {8, "UnlockBrunko"},
                             {9, ""},
                             {18, "UnlockQuillo"},
                             {19, ""},
                             {23, "UnlockTumbo"},
                             {24, ""}})
    EXPECT_EQ(StoryAfter(index), kind) << index;
  // Five lives or more leave nothing to announce, and one extra heart silences the reminder even
  // with two lives.
  for (auto [hearts, extra] : {std::pair(5, 0), {7, 0}, {2, 1}}) {
    Record().hearts = hearts;
    Record().extraHearts = extra;
    EXPECT_THAT(LeaveAnew(), Not(Contains(StartsWith("HeartRefill"))));
  }
  // The key may differ from call to call, so each period is asked many times to reach its rarer
  // texts too.
  for (Ids period : {Ids::Retention1D, Ids::Retention7D, Ids::Retention14D, Ids::Retention30D})
    for (int draw = 0; draw < 50; ++draw)
      ASSERT_TRUE(Localization::HasTextId(LocalNotifications::GetRetentionLocalizedKey(period)));
}

TEST_F(LocalNotificationsTest, AnnounceTheComingEventsThatThePlayerMayJoin) {
  eventsRun = true;
  Device().SetZone("America/Los_Angeles");
  SetDate("2027-03-01T22:00:00Z");  // Monday's seasonal goal has run for two hours.
  StartToPlay();
  const auto atLevel = [&](int level) {
    // The index counts from zero and names the last level won: a player who is at level 25 has won
    // 24, so the index is 23.
    Record().highestLevelCompletedIndex = level - 2;
    return LeaveAnew();
  };
  EXPECT_THAT(atLevel(24), Not(Contains(StartsWith("LevelChallenge"))));
  EXPECT_THAT(atLevel(25), Contains("LevelChallenge 5 20:00"));
  EXPECT_THAT(atLevel(34), Not(Contains(StartsWith("StreakEvent"))));
  EXPECT_THAT(atLevel(35), IsSupersetOf({"StreakEvent 2 20:00", "LevelChallenge 5 20:00"}));
  // The texts carry no month. On March 1 it is already 22:00, so "1 19:00" belongs to a later
  // month.
  EXPECT_THAT(Pending(), IsSupersetOf({"BerryHill 2 19:00", "Castle 1 19:00"}));  // In summer time.

  // Maps ask for levels that are won.
  EXPECT_THAT(atLevel(30), Not(Contains(AnyOf(StartsWith("BerryHill"), StartsWith("Castle")))));
  EXPECT_THAT(atLevel(31), IsSupersetOf({"BerryHill 2 19:00", "Castle 1 19:00"}));

  // While a streak runs, the next one is to come.
  Pass(TimeSpan::FromDays(2));
  // It is March 3 now. The streak that began on the 2nd at 20:00 is running, so the one a week
  // later is announced.
  EXPECT_THAT(atLevel(35), Contains("StreakEvent 9 20:00"));
}

TEST_F(LocalNotificationsTest, WarnTwoHoursBeforeBrunkosChallengeEnds) {
  challengesRun = true;
  StartToPlay();
  EXPECT_THAT(LeaveAnew(), Not(Contains(StartsWith("BrunkoEnding"))));
  Focus(true);
  MakeVeteran(MaxPlayableLevel::MaxLevelNumber());
  ChallengeManager::CheckWhichChallengeIsActive();
  Play().WaitUntil("the challenge", [] { return ChallengeManager::challengeIsInProgress(); });
  const engine::DateTime end = ActiveChallengeData::endTime().value();
  EXPECT_THAT(LeaveAnew(),
              Contains("BrunkoEnding" + (end - TimeSpan::FromHours(2)).ToUtc().Format(" d HH:mm")));

  // With 90 minutes left, the moment two hours before the end is half an hour gone. The challenge
  // still runs, but there must be no late warning.
  Pass(end - TimeSpan::FromMinutes(90) - Now());
  ASSERT_TRUE(ChallengeManager::challengeIsInProgress());
  EXPECT_THAT(LeaveAnew(), Not(Contains(StartsWith("BrunkoEnding"))));
}

TEST_F(LocalNotificationsTest, OneShowsWhenDueIfThePlayerHasAllowedItWhoIsAskedOnce) {
  for (const std::string answer : {"Allow", "Deny"}) {
    UseDevice(answer).settings["NOTIFICATION_PERMISSION"] = "";
    CoppaCompliance::SetAge(30);
    Start("EmptyScene");
    Play().Wait(5.5);
    Picture("NotificationSheet");
    Play().Tap("NotificationSheet/Panel/Answers/" + answer);
    Play().Frames(3);
    Restart("EmptyScene");
    // The same wait as on the first start, so that a second question would have had time to
    // appear.
    Play().Wait(5.5);
    EXPECT_FALSE(Play().IsShown("NotificationSheet"));

    LeaveWithThreeLives();
    // One minute short of the hour after which the lives are full. The two minutes added below
    // step past it.
    Pass(TimeSpan::FromMinutes(59));
    Play().Frames(2);
    EXPECT_FALSE(Play().IsShown("NotificationStrip"));
    Pass(TimeSpan::FromMinutes(2));
    Play().Frames(2);
    ASSERT_EQ(Play().IsShown("NotificationStrip"), answer == "Allow");
    if (answer == "Allow") {
      EXPECT_EQ(Play().TextOf("NotificationStrip/Plate/Message"),
                Localization::GetText("LPUSH_HeartsFilled"));
      Picture("NotificationStrip");
    }
    Focus(true);
    Play().Frames(2);
    EXPECT_FALSE(Play().IsShown("NotificationStrip"));
  }
}

TEST_F(LocalNotificationsTest, NeitherADamagedFileNorARefusedOneStopsTheOthers) {
  AllowErrors("Notifications.json");
  // Written before the start, so that the game meets the broken JSON when it reads its stored
  // notifications.
  ASSERT_TRUE(engine::Files::Write(Device().Path("persistent/Notifications.json"), std::string("{\"notif")));
  Start("EmptyScene");
  // Both calls are refused, each with an error of its own. Neither may leave a Castle entry behind
  // or keep the retention notices from being scheduled on leaving.
  LocalNotifications::Instance()->ScheduleNotification({}, Ids::Castle, "NO_KEY");
  LocalNotifications::Instance()->ScheduleNotification({}, Ids::Castle, "");
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("Type: Castle"), HasSubstr("ScheduleNotification exception :")));
  Focus(false);
  EXPECT_THAT(Pending(), AllOf(Contains(StartsWith("Retention1D")), Not(Contains(StartsWith("Castle")))));
}

}  // namespace
}  // namespace game
