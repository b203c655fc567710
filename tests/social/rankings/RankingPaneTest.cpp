/*
 * Plays the ranking pane against a real test server: the boards of players, weeks and teams, the
 * pinned own row, and the prize that follows a week. A crowd fills the boards on the server
 * directly, while the player enters through the village, so the game learns of changes as it reads
 * the boards. Opening a view also records its name, on which the helpers for rows depend. Weeks
 * end by moving the test's clock, and the prize is normally paid on the next visit to the village.
 */
#include <cmath>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Text.h"
#include "engine/device/Settings.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "social/rankings/WeeklyInfoPopup.h"
#include "social/rankings/WeeklyPlayerLeaderboardView.h"
#include "support/Crowd.h"
#include "support/VillageFlowTest.h"
#include "ui/popups/HudPopups.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

using engine::TimeSpan;
using online::Crowd;
using online::Fault;
using online::PlayerCall;
namespace statistics = online::statistics;

constexpr int kLevel = 60;
// The weekly board for players of the default level. Those who have grown past its bracket play on
// the one with the "Mid" key.
constexpr const char* kWeekly = PfConstants::WeeklyLeaderboardLowKey;

class RankingPaneTest : public VillageFlowTest {
 protected:
  // Through the village's welcome, which may have a prize.
  void Enter() {
    StartAsVeteran(level_);
    Visit();
    // Brings the player's level to the server, without which the boards couldn't place them.
    PfUserDataClass::SaveUserStatistics();
    Play().Frames(3);
  }

  void AwaitRows() {
    // The icon needs a moment to appear; without these frames the wait could end before the
    // reading has begun.
    Play().Frames(2);
    Play().WaitUntil(
        "the loading icon goes", [&] { return !Play().IsShown("RankingLoading"); }, 60);
    Play().Wait(0.4);
  }
  // Through the village's tab, and anew if the pane is open already.
  void Open(const std::string& view) {
    if (CollectionPanesController::Instance()->IsPaneOpen()) {
      Play().Tap("ClosePane");
      Play().Wait(0.5);
    }
    Play().Tap("RankingTab");
    Play().Wait(0.5);
    // Row, OwnRow and List build their paths from this. A test that taps a tab directly leaves it
    // at the view opened before.
    view_ = view;
    // The pane opens on the players' view, so that one needs no further tap.
    if (view != "PlayerRanking") Play().Tap(view == "WeeklyRanking" ? "WeeklyRankingTab" : "TeamsRankingTab");
    AwaitRows();
  }

  engine::RecyclingList& List() { return *Play().Find(view_ + "/Body/Rows").Get<engine::RecyclingList>(); }
  void ScrollToRank(int rank) {
    List().Reload(rank - 1);
    Play().Wait(0.3);
  }
  // Cells are named by their index from 0, so rank 1 is the object "0". A cell can be found only
  // while the list has it in use.
  std::string Row(int rank) { return view_ + "/Body/Rows/Window/Content/" + std::to_string(rank - 1); }
  std::string OwnRow() { return view_ + "/Body/Foot/OwnRow"; }
  // Takes the first text of that name, hidden ones included, and gives an empty string if there is
  // none.
  std::string TextIn(const std::string& object, const std::string& name) {
    for (engine::Text* text : Play().Find(object).GetAllInChildren<engine::Text>(engine::Inactive::Include))
      if (text->Object().Name() == name) return text->GetText();
    return {};
  }
  // 0 while no row is pinned.
  int PinnedRank() {
    // Being shown isn't enough: the row must also have reached the "Pinned" state of its animator.
    // The rank is then read as a number, so its text has to begin with one.
    if (!Play().IsShown(OwnRow()) || !Play().Find(OwnRow()).Get<engine::Animator>()->IsInState("Pinned"))
      return 0;
    return std::stoi(TextIn(OwnRow(), "Rank"));
  }

  // Without points the players get no weekly statistic at all, and so stand on the levels' board
  // but not on the week's.
  void AddPlayers(int count, int level, int points = 0) {
    for (int i = 0; i < count; ++i) {
      Crowd::PlayerPlan plan{.level = level};
      if (points) plan.statistics.push_back({.name = kWeekly, .value = points});
      crowd_.AddPlayer(plan);
    }
  }
  // Writes on the server behind the game's back, so the running game doesn't know the value until
  // it asks.
  void SetOwn(const char* statistic, int value) {
    const std::string id = PfUserDataClass::PlayerId();
    crowd_.As(id, [&](PlayerCall& call) { statistics::Set(call, id, statistic, value); });
  }
  // Reads what the server holds, not what the screen shows; tests compare the two.
  int Own(const char* statistic) {
    const std::string id = PfUserDataClass::PlayerId();
    int value = 0;
    crowd_.As(id, [&](PlayerCall& call) { value = statistics::Get(call, id, statistic); });
    return value;
  }

  static int Coins() { return VuvavedSaveService::Record()->GetCoins(); }
  // Of each kind that is in the first prize of a week.
  static std::vector<int> Belongings() {
    const VuvavedPlayerData& record = *VuvavedSaveService::Record();
    // Rounded to whole hours, since a little of the unlimited time has run off by the time it is
    // read: 3.99 still counts as 4.
    return {record.GetCoins(), record.GetWumpleBerries(),
            static_cast<int>(std::lround(UnlimitedLeft(record).TotalHours())),
            record.boosterInventory.GetQuantity(BoosterType::ColorClear)};
  }
  static void AddFirstPrize(std::vector<int>& belongings) {
    // In the same order as Belongings: coins, berries, hours of unlimited lives, boosters.
    const int prize[] = {600, 400, 4, 3};
    for (std::size_t i = 0; i < belongings.size(); ++i) belongings[i] += prize[i];
  }
  // The game is closed while the weeks pass, so their end is noticed at the next entry. That entry
  // also collects a prize that is due.
  void PassWeeks(int weeks) {
    Quit();
    Pass(TimeSpan::FromDays(7 * weeks));
    Enter();
  }
  Crowd crowd_{Servers()};
  int level_ = kLevel;
  std::string view_;
};

TEST_F(RankingPaneTest, TheOwnRowIsPinnedExactlyWhileItIsOutOfSight) {
  Enter();
  // Fifty players below the own level put the player first. With the own row that makes 51, at
  // indices 0 to 50, and the newcomer of level 0 would have been index 51.
  AddPlayers(50, kLevel - 10);
  crowd_.AddPlayer({.name = "Newcomer", .level = 0});
  Open("PlayerRanking");
  EXPECT_EQ(PinnedRank(), 0);
  Picture("ranking-first");
  Play().Tap(Row(1));
  EXPECT_FALSE(Play().IsShown("SelectedPlayerPopup(Clone)"));
  ScrollToRank(51);
  EXPECT_EQ(PinnedRank(), 1);
  EXPECT_TRUE(List().CellAt(50));
  EXPECT_FALSE(List().CellAt(51)) << "who has won no level is not listed";

  // Now 49 stand above, so the own rank is 50. It is pinned at the top of the list and let go once
  // the rows from 48 onwards bring it into view.
  AddPlayers(49, kLevel + 10);
  Open("PlayerRanking");
  EXPECT_EQ(PinnedRank(), 50);
  Picture("ranking-pinned");
  ScrollToRank(48);
  EXPECT_EQ(PinnedRank(), 0);

  // 200 more above make the rank 200 + 49 + 1 = 250. None of the three places scrolled to shows
  // that row, so it stays pinned throughout.
  AddPlayers(200, kLevel + 20);
  Open("PlayerRanking");
  for (int rank : {1, 50, 100}) {
    ScrollToRank(rank);
    EXPECT_EQ(PinnedRank(), 250) << rank;
  }
  Picture("ranking-outside");

  // A row that has shown many players opens the card of the last.
  const std::string name = Play().TextOf(Row(99) + "/Name");
  Play().Tap(Row(99));
  Play().Wait(0.5);
  EXPECT_EQ(TextIn("SelectedPlayerPopup(Clone)", "Name"), name);
}

TEST_F(RankingPaneTest, TheOwnTeamIsPinnedWhereverItStands) {
  const Crowd::Team own = crowd_.AddTeam({.name = "Our Own", .members = 1});
  const std::vector<Crowd::Team> teams = crowd_.AddTeams(119);
  // Team levels are won by a member, so the call is made as the first one. The team must have at
  // least one.
  const auto raise = [&](const Crowd::Team& team, int levels) {
    crowd_.As(team.members[0].id, [&](PlayerCall& call) {
      statistics::AddToTeam(call, team.id, statistics::kGroupLevel, levels);
    });
  };
  for (const Crowd::Team& team : teams) raise(team, 1000);
  Enter();
  Open("TeamRanking");
  EXPECT_EQ(PinnedRank(), 0);

  crowd_.Join(own.id, PfUserDataClass::PlayerId());
  // The joining took place on the server alone; the game learns of its team when it starts again.
  // Then 119 teams stand above it, which makes it 120th.
  Quit();
  Enter();
  Open("TeamRanking");
  EXPECT_EQ(PinnedRank(), 120);
  EXPECT_EQ(Play().TextOf(OwnRow() + "/Name"), "Our Own");
  Picture("ranking-teams");

  raise(own, 900'000);
  Open("TeamRanking");
  EXPECT_EQ(PinnedRank(), 0);
  EXPECT_EQ(Play().TextOf(Row(1) + "/Name"), "Our Own");
  ScrollToRank(50);
  EXPECT_EQ(PinnedRank(), 1);
  Play().Tap(Row(51));
  Play().Wait(0.5);
  EXPECT_TRUE(Play().IsShown("SelectedGroupPopup(Clone)"));
}

TEST_F(RankingPaneTest, AServerThatFailsLeavesAWordAndNoLoadingIcon) {
  Enter();
  Spoil(Fault::Refuse, {.service = "backend"});
  for (const char* view : {"PlayerRanking", "WeeklyRanking", "TeamRanking"}) {
    Open(view);
    EXPECT_TRUE(Play().IsShown(view_ + "/Body/Failed")) << view;
  }
  Picture("ranking-failed");
  Mend();
  Open("TeamRanking");
  EXPECT_FALSE(Play().IsShown("TeamRanking/Body/Failed"));
  // A board that was read but has no teams says so, which is different from one that couldn't be
  // read.
  EXPECT_TRUE(Play().IsShown("TeamRanking/Body/Empty"));

  // Reads the rows once while the server answers, so that there are some to keep when the next
  // read stalls.
  Open("PlayerRanking");
  Spoil(Fault::Stall, {.service = "backend", .call = "GetLeaderboard"});
  Open("PlayerRanking");
  EXPECT_TRUE(Play().IsShown(Row(1))) << "the rows of the last read stay";
  Mend();
  for (int i = 0; i < 3; ++i) crowd_.AddTeam({.members = 1});
  // Lets the first lookup of a team pass and refuses the one after it. Of the three teams two rows
  // remain, and the second of them is ranked 2.
  Spoil(Fault::Refuse, {.service = "backend", .call = "GetGroup", .after = 1, .times = 1});
  Open("TeamRanking");
  EXPECT_EQ(TextIn(Row(2), "Rank"), "2");
  EXPECT_FALSE(Play().IsShown(Row(3))) << "one whose name can't be read is left out";

  // Without the own weekly score the pane closes; but not once the player has gone on to another view.
  const online::Faults::Target ownScore{
      .service = "backend", .call = "GetLeaderboardAroundPlayer", .times = 1};
  Spoil(Fault::Stall, ownScore);
  Play().Tap("WeeklyRankingTab");
  Play().Wait(0.3);
  Play().Tap("TeamsRankingTab");
  // Long enough for the stalled call to end while the teams are in view. Its failure must not
  // close a pane that has moved on.
  Play().Wait(40);
  EXPECT_TRUE(CollectionPanesController::Instance()->IsPaneOpen());
  // The same failure while the weekly view is still open closes the pane and tells of the lost
  // connection.
  Spoil(Fault::Refuse, ownScore);
  Play().Tap("WeeklyRankingTab");
  AwaitRows();
  EXPECT_FALSE(CollectionPanesController::Instance()->IsPaneOpen());
  EXPECT_TRUE(Play().IsShown("FbNoInternetPopup(Clone)"));
}

TEST_F(RankingPaneTest, TheWeekPaysByTheFinalRankAlsoWhoNeverLooksAtIt) {
  struct Week {
    int ahead, points, resets, coins;
  };
  Enter();
  // Rivals have 500 points against 10, so 44 ahead means rank 45, the last that is paid, and 45
  // ahead means 46. First place without points earns nothing, and after two resets the prize of
  // the earlier week is gone. The rivals of one case don't count in the next, because the board
  // has been reset by then.
  for (const Week week :
       {Week{0, 10, 1, 600}, {44, 10, 1, 100}, {45, 10, 1, 0}, {0, 0, 1, 0}, {0, 10, 2, 0}}) {
    SCOPED_TRACE(testing::Message() << week.ahead << " ahead, " << week.points << " points, " << week.resets
                                    << " resets");
    AddPlayers(week.ahead, kLevel, 500);
    SetOwn(kWeekly, week.points);
    const int coins = Coins();
    PassWeeks(week.resets);
    EXPECT_EQ(Coins() - coins, week.coins);
    Open("WeeklyRanking");
    EXPECT_TRUE(Play().IsShown(Row(1))) << "the player is on the new week's board";
  }
}

TEST_F(RankingPaneTest, WhoOutgrowsABracketDuringTheWeekIsPaidForItAndThenPlaysInTheNext) {
  constexpr const char* kNext = PfConstants::WeeklyLeaderboardMidKey;
  const auto win = [&](int points) {
    PfUserDataClass::AddWeeklyPoints(points);
    PfUserDataClass::SaveUserStatistics();
    Play().Frames(3);
  };
  level_ = 495;
  Enter();
  Open("WeeklyRanking");
  PassWeeks(1);
  win(40);
  // Both are needed: the record moves the running game past the bracket, and level_ makes the next
  // entry start there too.
  VuvavedSaveService::Record()->lastLevelCompleted = level_ = 505;
  Open("WeeklyRanking");
  EXPECT_EQ(PinnedRank(), 0);
  EXPECT_EQ(TextIn(Row(1), "Amount"), "40") << "the week's points stay in sight";
  // Points won after outgrowing the bracket still go to the board on which the week began, hence
  // 40 + 2 = 42.
  win(2);
  EXPECT_EQ(Own(kWeekly), 42);
  // If the player were paid by the next bracket, these fifty would push them to rank 51, where
  // there is no prize. The 600 coins show that the old board counted.
  for (int rival = 0; rival < 50; ++rival)
    crowd_.AddPlayer({.level = 900, .statistics = {{.name = kNext, .value = 500}}});

  const int coins = Coins();
  PassWeeks(1);
  EXPECT_EQ(Coins() - coins, 600);
  win(7);
  EXPECT_EQ(Own(kNext), 7);
  Open("WeeklyRanking");
  EXPECT_EQ(TextIn(Row(1), "Amount"), "7");
}

// Devices that were open when the week began still know the last one's bracket.
TEST_F(RankingPaneTest, ThePointsOfAWeekStandTogetherWhicheverBracketTheyWereWonIn) {
  constexpr const char* kNext = PfConstants::WeeklyLeaderboardMidKey;
  level_ = 495;
  Enter();
  Open("WeeklyRanking");
  VuvavedSaveService::Record()->lastLevelCompleted = 505;
  // The game stays open over the end of the week, unlike in PassWeeks, and so still holds the old
  // bracket when the points come in.
  Pass(TimeSpan::FromDays(7));
  AwaitVillage();
  const std::string id = PfUserDataClass::PlayerId();
  crowd_.As(id, [&](PlayerCall& call) { statistics::AddEarned(call, id, kNext, 20, "tablet"); });
  PfUserDataClass::AddWeeklyPoints(10);
  // 20 from the tablet and 10 from here. Opening the view without a win must leave the sum alone,
  // so the four rounds show 30, 30, 33 and 33.
  int all = 30;
  for (int won : {0, 0, 3, 0}) {
    if (won > 0) PfUserDataClass::AddWeeklyPoints(won);
    Open("WeeklyRanking");
    EXPECT_EQ(TextIn(Row(1), "Amount"), std::to_string(all += won));
  }
  // The points have moved rather than been copied: nothing is left on the old board, and the next
  // one holds all 33.
  EXPECT_EQ(Own(kWeekly), 0);
  EXPECT_EQ(Own(kNext), all);
}

TEST_F(RankingPaneTest, TheWeeklyPrizeIsPaidOnceWhateverGoesWrong) {
  Enter();
  Open("WeeklyRanking");
  SetOwn(kWeekly, 40);
  const int coins = Coins();
  // By the device's clock the week would be over. Neither the prize nor the time left may follow
  // it.
  Device().clockAhead = TimeSpan::FromDays(8);
  Quit();
  Enter();
  EXPECT_EQ(Coins(), coins) << "the week ends by the server's clock";
  Open("WeeklyRanking");
  EXPECT_THAT(Play().TextOf("WeeklyRanking/Body/TimeLeft"), testing::StartsWith("06:"));
  Device().clockAhead = {};

  // The rank can't be looked up during this visit. The prize must stay due rather than be taken as
  // paid or lost.
  Spoil(Fault::Cut, {.service = "backend", .call = "GetLeaderboardAroundPlayer"});
  PassWeeks(1);
  EXPECT_EQ(Coins(), coins) << "the prize stays due";
  Mend();
  EXPECT_THAT(ComeHome(), testing::ElementsAre("RewardSequencePopup"));
  const engine::GameObject& chest = GetPopup<RewardSequencePopup>(RewardSequencePopup::kKey)->Object();
  EXPECT_EQ(chest.Find("Frame/Title")->Get<engine::Text>()->GetText(), "Weekly ranking: place 1");
  // Ends the game while the chest is still on the screen. The next start must show the 600 coins
  // once, neither missing nor doubled.
  Kill();
  Enter();
  EXPECT_EQ(Coins(), coins + 600);
}

TEST_F(RankingPaneTest, TwoDevicesGetOnePrizeForAWeek) {
  const auto take = [&](const char* device) {
    UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = "pia";
    Enter();
  };
  // The same account makes both devices one player. Each starts once before the prize, so each has
  // its own copy of the record, and the phone is the one in use afterwards.
  for (const char* device : {"tablet", "phone"}) take(device);
  std::vector<int> all = Belongings();
  SetOwn(kWeekly, 40);
  PassWeeks(1);
  // The other device can know of the payment only once this one's record has reached the server.
  Play().WaitUntil("the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; });
  AddFirstPrize(all);
  // The tablet comes twice, so that a second payment, made at its first visit or found at the
  // next, would show.
  for (const char* device : {"tablet", "phone", "tablet"}) {
    take(device);
    EXPECT_EQ(Belongings(), all) << device;
  }
}

TEST_F(RankingPaneTest, ThePrizeWaitsForAPlayerWhoLeavesForALevelDuringItsLookup) {
  levelsTeach = true;  // The fixed levels end before this one.
  Enter();
  SetOwn(kWeekly, 40);
  const int coins = Coins();
  Quit();
  Pass(TimeSpan::FromDays(7));
  // Only the first lookup hangs; the one made on coming home gets its answer.
  Spoil(Fault::Stall, {.service = "backend", .call = "GetLeaderboardAroundPlayer", .times = 1});
  // Not through Enter, because the test has to watch the village's graph while the lookup is still
  // under way.
  StartAsVeteran(level_);
  EnterWithoutSales();
  Play().WaitUntil("the ranking is asked", [] { return Graph().CurrentState() == "WeeklyPrize"; });
  // The village mustn't wait for the stalled answer: it has to be at rest within 4 seconds.
  Play().WaitUntil(
      "the village goes on", [] { return Graph().CurrentState() == "Rest"; }, 4);
  EnterLevel();
  // Lets the stalled lookup run out during the level. Coins must not arrive there, and the prize
  // must still be due at home.
  Pass(TimeSpan::FromMinutes(1));
  Play().Frames(3);
  EXPECT_EQ(Coins(), coins);
  ComeHome();
  EXPECT_EQ(Coins(), coins + 600);
}

TEST_F(RankingPaneTest, ANewWeekBeginsWithThePointsThatWereNeverSent) {
  Enter();
  Open("WeeklyRanking");
  PfUserDataClass::AddWeeklyPoints(40);
  PfUserDataClass::SaveUserStatistics();
  Play().Frames(3);
  Pass(TimeSpan::FromDays(14));
  AwaitVillage();
  // The 40 points were already sent for the earlier week. If the game sent its whole sum again,
  // the new board would show 45 instead of 5.
  PfUserDataClass::AddWeeklyPoints(5);
  Open("WeeklyRanking");
  EXPECT_EQ(Own(kWeekly), 5);
}

TEST_F(RankingPaneTest, TheWeeklyRankingShowsItsPrizesAndItsEnd) {
  Enter();
  AddPlayers(60, kLevel, 500);
  Open("WeeklyRanking");
  EXPECT_EQ(PinnedRank(), 61) << "the first look enters the player, without points";
  // Days, hours, minutes and seconds, as in "06:23:59:59". Less than a week is left at any time,
  // so the days go no higher than 06.
  EXPECT_THAT(Play().TextOf("WeeklyRanking/Body/TimeLeft"), testing::MatchesRegex("0[0-6](:[0-9][0-9]){3}"));
  Play().Tap(Row(4) + "/Chest");
  Play().Wait(0.4);
  EXPECT_EQ(Play().TextOf(Row(4) + "/Chest/Above/RewardChestTooltip(Clone)/Panel/Coins"), "x300");
  Picture("ranking-weekly");
  // Brings ranks 45 and 46 into view together, the last with a chest and the first without.
  ScrollToRank(43);
  EXPECT_TRUE(Play().IsShown(Row(45) + "/Chest"));
  EXPECT_FALSE(Play().IsShown(Row(46) + "/Chest"));

  Play().Tap("WeeklyInfo");
  Play().Wait(0.5);
  Picture("ranking-info");
  const auto& info = *engine::FindFirst<WeeklyInfoPopup>();
  EXPECT_TRUE(info.IsShown());
  // The back key belongs to the popup on top, so the pane below it stays open.
  Play().Back();
  Play().Wait(0.5);
  EXPECT_FALSE(info.IsShown());
  EXPECT_TRUE(CollectionPanesController::Instance()->IsPaneOpen());
}

TEST_F(RankingPaneTest, TheWeekEndsByTheServersClock) {
  const std::string timeLeft = "WeeklyRanking/Body/TimeLeft";
  // The device's clock is wrong, and the sources of the right time are all cut off below. The pane
  // must then show no time left rather than one worked out from the device.
  Device().clockAhead = -TimeSpan::FromDays(30);
  for (const char* host : {"SERVER_TIME_HOST_1", "SERVER_TIME_HOST_2"})
    Device().settings[host] = "http://127.0.0.1:9";
  Spoil(online::Fault::Refuse, {.call = "GetTime"});
  AllowErrors("127.0.0.1:9");
  Enter();
  Open("WeeklyRanking");
  EXPECT_FALSE(Play().IsShown(timeLeft)) << Play().TextOf(timeLeft);
  Picture("ranking-before-the-time-is-known");
  // Gives the running game one source that answers. The time must appear within the 6 seconds,
  // without opening the pane again.
  engine::Settings::Set("SERVER_TIME_HOST_1", Servers().Address());
  Play().Wait(6);
  EXPECT_THAT(Play().TextOf(timeLeft), testing::MatchesRegex("0[0-6](:[0-9][0-9]){3}"));
  EXPECT_TRUE(Play().IsShown(timeLeft));
}

}  // namespace
}  // namespace game
