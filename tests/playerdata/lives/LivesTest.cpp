/*
 * Runs the game on a simulated device and clock and checks the player's lives by what the bar on
 * the screen reads. Open starts the game and then builds the bar, which sets lives and hands it to
 * the counter. Quit, Pass and Open in turn act out a time away from the game. Shown puts the bar
 * into one text of count, timer and plus sign, so an expectation covers the service and its
 * display together.
 */
#include "engine/canvas/Text.h"
#include "engine/resources/Template.h"
#include "playerdata/lives/HeartCounter.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"

namespace game {
namespace {

using engine::TimeSpan;

class LivesTest : public GameTest {
 protected:
  void SetUp() override { Open(); }

  void Open() {
    Start("");
    ShowBar();
  }
  // Stands apart from Open so that a test can let time go by between the start and the first bar.
  void ShowBar() {
    const auto bar = engine::Json::Parse(R"({"name": "Bar", "Canvas": {}, "HeartService": {}, "children": [
      {"name": "HeartCounter", "template": "UI/HeartCounter"}]})");
    lives = engine::Instantiate(engine::BuildTemplate(bar, "test")).Get<HeartService>();
    // The counter comes from a template and is given the service of this very bar. Each new bar
    // replaces lives as well.
    Counter().m_heartService = lives;
  }
  HeartCounter& Counter() { return *Play().Find("HeartCounter").Get<HeartCounter>(); }
  // Each removal has to succeed, so count may exceed the hearts at hand only while unlimited ones
  // run.
  void Lose(int count) {
    for (int i = 0; i < count; ++i) EXPECT_TRUE(lives->RemoveHeart());
  }
  // "4 29:59 +"
  std::string Shown(const std::string& picture = {}) {
    // These frames let the counter catch up. They also take a moment, which is why a wait of 30
    // minutes reads 29:59.
    Play().Frames(3);
    if (!picture.empty()) Picture(picture);
    return (Play().IsShown("Unlimited") ? "endless" : "") + Play().TextOf("Count") + " " +
           Play().TextOf("Timer") + (Play().IsShown("PlusButton") ? " +" : "");
  }

  engine::Ref<HeartService> lives;
};

TEST_F(LivesTest, OneIsLostAndComesBack) {
  int taps = 0;
  Counter().PlusClickEvent.Add([&] { ++taps; });
  EXPECT_EQ(Shown("lives-full"), "5 Full");
  Lose(1);
  EXPECT_EQ(Shown("lives-lost"), "4 29:59 +");
  // The plus button only raises its event: the count is still 4 afterwards.
  Play().Tap("PlusButton");
  EXPECT_EQ(taps, 1);
  Pass(TimeSpan::FromMinutes(29));
  EXPECT_EQ(Shown(), "4 00:59 +");
  Pass(TimeSpan::FromMinutes(1));
  EXPECT_EQ(Shown(), "5 Full");
}

TEST_F(LivesTest, TheyComeBackWhileThePlayerIsAway) {
  Lose(5);
  EXPECT_FALSE(lives->HasHearts());
  EXPECT_FALSE(lives->RemoveHeart());
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("the player had no hearts")));
  Quit();
  // At 30 minutes a life, 65 minutes bring two and leave 5 on the way to the third, so 25 minutes
  // remain, less a moment.
  Pass(TimeSpan::FromMinutes(65));
  Open();
  EXPECT_EQ(Shown(), "2 24:59 +");
  EXPECT_EQ(SavedRecord()["hearts"].AsInt(), 2);
  Pass(TimeSpan::FromHours(10));
  EXPECT_EQ(Shown(), "5 Full");
}

TEST_F(LivesTest, ExtraLivesFillUpFirstAndGoFirst) {
  std::vector<int> totals;
  lives->HeartCountChanged.Add([&](int total) { totals.push_back(total); });
  Lose(1);
  // One of the three fills the gap from 4 to 5 and two stay on top, which makes 7. The next loss
  // takes an extra one, so the record still holds 5.
  lives->AddExtraHeart(3);
  Lose(1);
  EXPECT_EQ(VuvavedSaveService::Record()->hearts, 5);
  // 6 and 12 would be 18, but the total stops at 15.
  lives->AddExtraHeart(12);
  EXPECT_THAT(totals, testing::ElementsAre(4, 7, 6, 15));
  EXPECT_EQ(Shown("lives-extra"), "15 Full");
}

TEST_F(LivesTest, UnlimitedLivesAddUpAndEndOnTime) {
  auto color = [&] { return Play().Find("Timer").Get<engine::Text>()->GetColor(); };
  Lose(2);
  // An empty grant and an event that ended an hour ago both leave the ordinary count in place.
  lives->GrantUnlimitedHeartsBooster(TimeSpan());
  lives->SetUnlimitedHeartsEvent(Now() - TimeSpan::FromHours(2), TimeSpan::FromHours(1));
  EXPECT_EQ(Shown(), "3 29:59 +");
  const engine::Color regular = color();

  // The booster's 2 hours and the 2 that are left of the event's 3 are added up to 4.
  lives->GrantUnlimitedHeartsBooster(TimeSpan::FromHours(2));
  lives->SetUnlimitedHeartsEvent(Now() - TimeSpan::FromHours(1), TimeSpan::FromHours(3));
  // Six can go although only 3 are there, because none is used up while unlimited ones run.
  Lose(6);
  EXPECT_EQ(Shown("lives-unlimited"), "endless 3:59:59 +");
  EXPECT_NE(color(), regular);
  Pass(TimeSpan::FromHours(4));
  EXPECT_EQ(Shown(), "5 Full");
  EXPECT_EQ(color(), regular);
}

TEST_F(LivesTest, AnotherZoneOrAWrongClockGivesNoLifeAndKeepsNoneBack) {
  AllowErrors("Failed to fetch manifest");
  Lose(1);
  Quit();
  Device().SetZone("Asia/Tokyo");
  Open();
  EXPECT_EQ(Shown(), "4 29:59 +");
  // The clock is first 2 hours behind and then 2 ahead, yet only the 10 minutes passed in each
  // round count: 30 falls to 20, then to 10.
  for (const int hoursAhead : {-2, 2}) {
    Device().clockAhead = TimeSpan::FromHours(hoursAhead);
    Pass(TimeSpan::FromMinutes(10));
    EXPECT_EQ(Shown().substr(0, 4), hoursAhead < 0 ? "4 19" : "4 09");
  }

  Quit();
  Device().clockAhead = TimeSpan::FromDays(30);
  Device().isOnline = false;
  Open();
  EXPECT_EQ(Shown(), "5 Full");
  // These are lost at a date 30 days ahead. Once the clock is right again, the wait has to start
  // from a full 30 minutes and not from that date.
  Lose(5);
  Quit();
  Device().clockAhead = {};
  Device().isOnline = true;
  Open();
  EXPECT_EQ(Shown(), "0 29:59 +");
  Quit();
  Pass(TimeSpan::FromMinutes(20));
  Open();
  EXPECT_EQ(Shown(), "0 09:59 +");
}

// After a night switched off, the phone finds its network only in the title, or nobody tells it the time for
// as long as the title waits.
TEST_F(LivesTest, ThoseThatAreDueAreThereWhenTheTitleIsOver) {
  AllowErrors("");
  const struct {
    const char* name;
    bool isOnline;
    double titleLasts;
  } cases[] = {{"no network", false, 1}, {"no answer", true, 7.5}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    UseDevice(each.name);
    Open();
    Lose(5);
    Quit();
    Pass(TimeSpan::FromHours(9));
    Device().isOnline = each.isOnline;
    if (each.isOnline) Spoil(online::Fault::Stall);
    // Start without ShowBar stands for the title. All five were due after 2.5 of the 9 hours, and
    // the bar has half a second to show them.
    Start("");
    Play().Wait(each.titleLasts);
    Device().isOnline = true;
    ShowBar();
    Play().Wait(0.5);
    EXPECT_EQ(Shown(), "5 Full");
    Mend();
  }
}

TEST_F(LivesTest, UnlimitedOnesLastAsLongAsTheyWereGrantedWhateverTheClockIsSetTo) {
  const auto hours = [](double count) { return TimeSpan::FromHours(count); };
  const struct {
    const char* name;
    TimeSpan off;  // When they are granted.
    bool isOnline, restarts;
    TimeSpan offLater;
  } cases[] = {{"a year ahead", hours(365 * 24), true, true},
               {"a year ahead, offline", hours(365 * 24), false, true},
               {"a year ahead, without a restart", hours(365 * 24), true, false},
               {"a day behind", hours(-24), true, true},
               {"behind from the next start on", hours(0), true, true, hours(-6)}};
  AllowErrors("The server does not answer");
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    UseDevice(each.name).clockAhead = each.off;
    Device().isOnline = each.isOnline;
    Open();
    Play().Wait(1);
    lives->GrantUnlimitedHeartsBooster(hours(2));
    VuvavedSaveService::Instance()->Save(false);
    EXPECT_EQ(Shown(), "endless 1:59:59 +");
    if (each.restarts) Quit();
    // Without a restart the clock jumps while the game runs. Cases that name no offLater go back
    // to the right time.
    Device().clockAhead = each.offLater;
    if (each.restarts) Open();
    Device().isOnline = true;
    Play().Wait(6);
    // Some seconds have gone by, so only hours and minutes are compared.
    EXPECT_EQ(Shown().substr(0, 12), "endless 1:59");
    Pass(hours(2));
    EXPECT_EQ(Shown(), "5 Full");
  }
}

}  // namespace
}  // namespace game
