/*
 * Plays the weekly and the area challenge through the real game and its servers, with one player
 * on several devices, several players on one, guests, lost networks and a second server. A test
 * takes a device as a player, joins the challenge, scores, quits and lets days pass, then takes
 * another device and looks at what is left there. Results are read in three places: the servers'
 * database, the player's record on the device in hand, and the popups and texts the village shows.
 * The fixture's steps act on whichever device was taken last, so the order of the visits is part
 * of each test. Points given to the record reach the servers with a sync, which is why most steps
 * end in one.
 */
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/machine/Files.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "foundation/services/ServerTime.h"
#include "online/GameServices.h"
#include "online/server/Database.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "playerdata/record/PaidPrize.h"
#include "progression/levels/MaxPlayableLevel.h"
#include "social/challenges/ChallengeRow.h"
#include "social/players/PfUserDataClass.h"
#include "support/Crowd.h"
#include "support/VillageFlowTest.h"

namespace game {
namespace {

using online::Fault;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// What differs between the two challenges, so that one test body can serve both. The tests reach
// the managers and the record through these pointers and name neither kind themselves.
struct Kind {
  const char* name;
  const char* button;
  const char* endPopup;
  int levelsWon;  // 0 for all.
  void (*score)(int points);
  // A pointer to member holds no value: `Record().*progress` reads the record of the device in
  // hand at that moment, so it stays right after a change of device.
  int VuvavedPlayerData::*progress;
  bool (*isRunning)();

  // GoogleTest finds this by argument-dependent lookup and prints the name in a failure, where it
  // would otherwise print the bytes of the struct.
  friend void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name; }
};

// As a won level does.
template <class Manager>
void AddPoints(int points) {
  // The state must be there, so a player has to have joined before points are given. Points are
  // added to what is saved, not put in its place: 5 after 3 makes 8.
  auto state = Manager::GetCurrentChallengeState().value();
  state.progress += points;
  Manager::SaveChallengeProgress(state);
}

// Whoever plays, and on whatever device: each player has one row on a board.
class ChallengeDevicesTest : public VillageFlowTest, public testing::WithParamInterface<Kind> {
 protected:
  ChallengeDevicesTest() { challengesRun = true; }

  // The account is set before the start, so that the game already runs as this player when it
  // first asks who plays.
  void Take(const std::string& device, const std::string& player) {
    UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = player;
    StartToPlay();
  }
  // Changes the record of the device in hand, so it has to follow Take.
  static void Reach(int levelsWon) {
    MakeVeteran(levelsWon);
    Record().lastLevelCompleted = levelsWon;
  }
  void Join() {
    const int levelsWon = GetParam().levelsWon;
    // Only a record without a won level is moved up, so a test that wants another level calls
    // Reach before Join, and a second Join keeps what was won. A new player gets 60 levels for the
    // area challenge; the weekly one has 0 here, which turns into the highest playable level.
    if (Record().highestLevelCompletedIndex < 0)
      Reach(levelsWon > 0 ? levelsWon : MaxPlayableLevel::MaxLevelNumber());
    EnterWithoutSales();
    PlayThrough();
  }
  // Ends with a sync, so the points have had their chance to arrive before the test quits or
  // changes the device.
  void Score(int points) {
    GetParam().score(points);
    Play().Wait(1);
    Sync();
  }
  void Sync() {
    const auto isIdle = [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; };
    // A sync that is already under way may have begun before the last change. It is waited out
    // first, so that the one started next carries the change and the second wait is for that one.
    Play().WaitUntil("no sync", isIdle, 60);
    VuvavedSaveService::Instance()->SyncPlayerData();
    Play().WaitUntil("the sync ends", isIdle, 60);
    Play().Wait(0.5);
  }
  void JoinOn(const std::string& device, const std::string& player) {
    Take(device, player);
    Join();
    Sync();
  }
  void ScoreOn(const std::string& device, const std::string& player, int points) {
    Take(device, player);
    Join();
    Score(points);
  }
  // They arrive once the device is used again.
  void ScoreOfflineAndQuit(int points) {
    // The order matters: the network goes before the points are given and returns only after the
    // game has quit, so this run has no chance to send them.
    Device().isOnline = false;
    GetParam().score(points);
    Quit();
    Device().isOnline = true;
  }

  // The tablet plays on first, and the phone's five points are yet to arrive.
  void LeaveAPrizeOnThePhone() {
    // Both join in the same week, the tablet first, which leaves the phone in hand for the offline
    // points. Seven days later the round is over, with nothing of the five on the servers.
    AllowErrors("");
    for (const char* device : {"tablet", "phone"}) JoinOn(device, "pia");
    ScoreOfflineAndQuit(5);
    Pass(engine::TimeSpan::FromDays(7));
  }
  // The player comes back after it, without a network.
  void MissTheEnd() {
    // These points do reach the servers before the round ends, as ScoreOn syncs. What is missed is
    // the end itself: the village opens offline and has nothing yet to tell it by.
    AllowErrors("");
    ScoreOn("phone", "pia", 5);
    Quit();
    Pass(engine::TimeSpan::FromDays(7));
    Device().isOnline = false;
    StartToPlay();
    Join();
  }

  // Each player's in each round, from the best down, however late they came.
  std::vector<int> Points() {
    std::vector<int> points;
    Servers().GetDatabase().Transact([&](online::Transaction& db) {
      // Points are stored negated, so the smallest is the best: rows of -5 and -8 for one holder,
      // board and version give 8. Grouping by version keeps the rounds apart, so a player of two
      // weeks stands here twice, while rows of kinds 3 and 4 in one round become one number.
      for (const online::Row& row : db.All("SELECT -min(negated) AS points FROM scores WHERE kind IN (3, 4) "
                                           "GROUP BY holder, board, version ORDER BY points DESC"))
        points.push_back(static_cast<int>(row.Int(0)));
    });
    return points;
  }
  // Of others, who have won nothing.
  std::string JoinTeam() {
    // With no points among the other members, whatever PointsOf finds later can only have come
    // from the player who joins here.
    online::Crowd crowd(Servers());
    const std::string team = crowd.AddTeam({.members = 2}).id;
    crowd.Join(team, PfUserDataClass::PlayerId());
    return team;
  }
  int PointsOf(const std::string& team) {
    int points = 0;
    // Asks the servers and not the game, so it shows what has arrived for the team, whatever the
    // device believes.
    online::Crowd(Servers()).As("", [&](online::PlayerCall& call) {
      points = online::statistics::GetOfTeam(call, team, online::statistics::kMemberGroupScore);
    });
    return points;
  }
  // Each row's rank and points, the player's own with a star.
  Names BoardInVillage() {
    Play().Tap(GetParam().button);
    // Asked anew at each step, because the popup on top can change. Without a popup the list is
    // empty, and the loop goes on waiting.
    const auto rows = [] {
      const IPopup* popup = NewPopupService::Instance()->ActivePopup();
      return popup ? popup->GetGameObject().GetAllInChildren<ChallengeRow>() : std::vector<ChallengeRow*>();
    };
    // Gives the rows about 20 seconds. The area challenge may put a popup with advice in front of
    // the board, and its leaderboard answer leads on to the rows.
    for (int step = 0; step < 20 && rows().empty(); ++step) {
      Play().Wait(1);
      if (Play().IsShown("AreaChallengeAdvisePopup(Clone)")) Play().Tap("Answers/Leaderboard");
    }
    Names shown;
    for (const ChallengeRow* row : rows()) {
      std::string& words = shown.emplace_back(row->IsActivePlayer() ? "*" : "");
      words += std::to_string(row->playerRank);
    }
    // The star is left out of the comparison, so "*1" comes before "2" and "1" before "*2". Ranks
    // are compared as text, which suits these small boards: "10" would come before "2".
    std::ranges::sort(shown, {},
                      [](const std::string& row) { return row.substr(row.find_first_not_of('*')); });
    if (std::getenv("VALLEY_PICTURES"))
      Picture(std::string(GetParam().name) + " board " + std::to_string(++pictures_));
    Play().Back();
    PlayThrough();
    return shown;
  }
  // But for the day's gift.
  static int PrizesIn(const Names& shown) {
    const auto count = [&](const char* key) { return static_cast<int>(std::ranges::count(shown, key)); };
    // The day's gift opens a reward popup of its own. Three reward popups and one gift calendar
    // make two prizes.
    return count("RewardSequencePopup") - count("DailyGiftCalendar7Popup");
  }
  // Returns with the end popup still open, so that the caller can collect through PlayThrough or a
  // tap. "none" means that no end was told.
  std::string RankAtTheEnd() {
    EnterWithoutSales();
    const IPopupService& popups = *NewPopupService::Instance();
    const auto isOpen = [&] { return Play().IsShown(GetParam().endPopup + std::string("(Clone)")); };
    // Up to 60 steps of 0.4 seconds, 24 seconds in all. Popups that come before the end are tapped
    // away one by one, except a ClosePopup, which is backed out of; with no popup open the step
    // just waits.
    for (int step = 0; step < 60 && !isOpen(); ++step) {
      if (dynamic_cast<ClosePopup*>(popups.ActivePopup()))
        Play().Back();
      else if (popups.ActivePopup())
        Play().TapAt({270, 480});
      Play().Wait(0.4);
    }
    if (!isOpen()) return "none";
    // Lets the popup settle before its rank is read.
    Play().Wait(1.5);
    if (std::getenv("VALLEY_PICTURES"))
      Picture(std::string(GetParam().name) + " end " + std::to_string(++pictures_));
    return Play().TextOf("Result/Rank");
  }

 private:
  int pictures_ = 0;
};

const Kind kWeekly{"Weekly",
                   "WeeklyChallengeButton",
                   "ChallengeEndPopup",
                   0,
                   AddPoints<ChallengeManager>,
                   &VuvavedPlayerData::challengeProgress,
                   ChallengeManager::challengeIsInProgress};
const Kind kArea{"Area",
                 "AreaChallengeButton",
                 "AreaChallengeEndPopup",
                 60,
                 AddPoints<AreaChallengeManager>,
                 &VuvavedPlayerData::areaChallengeProgress,
                 AreaChallengeManager::challengeIsInProgress};

// The prefix is empty and the generator returns the kind's name, so the tests end in "/Weekly" and
// "/Area". GoogleTest takes only letters, digits and underscores there.
INSTANTIATE_TEST_SUITE_P(, ChallengeDevicesTest, testing::Values(kWeekly, kArea),
                         [](const auto& test) { return test.param.name; });

// Pia's 5 and 3 make 8 against Frida's 6. The star is at rank 1 because the tablet, the last
// device taken, is hers.
TEST_P(ChallengeDevicesTest, PointsOfAllDevicesAddUpAheadOfAFriend) {
  ScoreOn("friend's", "frida", 6);
  ScoreOn("phone", "pia", 5);
  ScoreOn("tablet", "pia", 3);
  EXPECT_THAT(Points(), ElementsAre(8, 6));
  EXPECT_THAT(BoardInVillage(), ElementsAre("*1", "2"));
  Quit();
  Pass(engine::TimeSpan::FromDays(2));
  Take("phone", "pia");
  EXPECT_EQ(RankAtTheEnd(), "1");
  EXPECT_THAT(PlayThrough(), Contains("RewardSequencePopup"));
  Take("tablet", "pia");
  Join();
  Take("friend's", "frida");
  EXPECT_EQ(RankAtTheEnd(), "2");
}

// It was left before the player had reached the challenge.
TEST_P(ChallengeDevicesTest, ADeviceThatIsBehindGoesOnInThePhonesRound) {
  // Both passes share the servers. Ada's round is over before Pia starts, so her 5 stays in Points
  // beside Pia's 5 + 3 = 8.
  for (const bool isOver : {true, false}) {
    SCOPED_TRACE(isOver);
    const std::string player = isOver ? "ada" : "pia", tablet = player + "'s tablet";
    Take(tablet, player);
    Reach(12);
    EnterWithoutSales();
    PlayThrough();
    Sync();
    Take(player, player);
    // Called outright, as Join moves up only a record without a won level, and this one may have
    // come with the tablet's 12.
    Reach(GetParam().levelsWon > 0 ? GetParam().levelsWon : MaxPlayableLevel::MaxLevelNumber());
    Join();
    Score(5);
    Quit();
    if (isOver) Pass(engine::TimeSpan::FromDays(7));
    Take(tablet, player);
    if (isOver) {
      EXPECT_EQ(RankAtTheEnd(), "1");
      EXPECT_THAT(PlayThrough(), Contains("RewardSequencePopup"));
    } else {
      Join();
      Score(3);
      EXPECT_THAT(Points(), ElementsAre(8, 5));
    }
  }
}

// Perhaps in the same week's challenge of another area, or kind.
TEST_P(ChallengeDevicesTest, NoChestOpensOnceASyncTellsThatItsPrizeWasCollectedElsewhere) {
  // The prize is marked as paid after the end popup has opened and before it is collected, which
  // is when a sync could bring such news.
  for (const bool isSame : {true, false}) {
    SCOPED_TRACE(isSame);
    const std::string player = isSame ? "pia" : "ada";
    ScoreOn(player, player, 5);
    Quit();
    Pass(engine::TimeSpan::FromDays(7));
    StartToPlay();
    EXPECT_EQ(RankAtTheEnd(), "1");
    // The ids are copied, since the second pass alters them while the record has to keep its own.
    for (std::string id : {Record().activeChallengeId, Record().activeAreaChallengeId}) {
      const std::size_t kind = id.find('_') + 1;
      // Swaps the part between the first two underscores and keeps the rest, so
      // "AreaChallenge_Beach_" and its date become "AreaChallenge_Another_" and the same date. An
      // empty id has no such part and is left alone.
      if (!isSame && !id.empty()) id.replace(kind, id.find('_', kind) - kind, "Another");
      MarkPaid(Record(), id);
    }
    EXPECT_THAT(PlayThrough(), Not(Contains("RewardSequencePopup")));
  }
}

// The tablet comes back first and joined that round too, but without points. Its visit must not
// use up the end that the phone's five points are still to win.
TEST_P(ChallengeDevicesTest, ADeviceThatHasTakenNoPartLeavesThePrizeToThePhone) {
  LeaveAPrizeOnThePhone();
  JoinOn("tablet", "pia");
  Take("phone", "pia");
  EXPECT_EQ(RankAtTheEnd(), "1");
  EXPECT_THAT(PlayThrough(), Contains("RewardSequencePopup"));
}

TEST_P(ChallengeDevicesTest, AnEndWithoutThePlayersPartIsToldOnOneDevice) {
  for (const char* device : {"tablet", "phone"}) JoinOn(device, "pia");
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  Take("tablet", "pia");
  // Looked at before Join enters the village: the tablet still holds the round that ended. Its
  // visit and sync then move the record on, which the phone finds right after its start.
  EXPECT_FALSE(GetParam().isRunning());
  Join();
  Sync();
  Take("phone", "pia");
  EXPECT_TRUE(GetParam().isRunning()) << "the next one, before the village could tell";
}

// The phone comes with last week's prize still due, and begins the next challenge after the tablet.
TEST_P(ChallengeDevicesTest, PointsOfTheNextChallengeAddUpThoughOneDeviceBeginsItLater) {
  LeaveAPrizeOnThePhone();
  ScoreOn("tablet", "pia", 3);
  ScoreOn("phone", "pia", 2);
  // Read on the phone, which scored 2 itself; the other 3 came from the tablet. Another point on
  // each makes 7, and last week's 5 stays a round of its own.
  EXPECT_EQ(Record().*GetParam().progress, 5);
  ScoreOn("tablet", "pia", 1);
  ScoreOn("phone", "pia", 1);
  EXPECT_EQ(Record().*GetParam().progress, 7);
  EXPECT_THAT(Points(), ElementsAre(7, 5));
}

TEST_P(ChallengeDevicesTest, PrizesOfTwoWeeksAreBothWonOnOneDeviceThoughTheOtherIsNeverOpenedAgain) {
  LeaveAPrizeOnThePhone();
  ScoreOn("tablet", "pia", 3);
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  Take("phone", "pia");
  EXPECT_EQ(RankAtTheEnd(), "1");
  // One prize is for the phone's own 5 of the first week, the other for the tablet's 3 of the
  // second, which the phone learns of without the tablet being opened again.
  EXPECT_EQ(PrizesIn(PlayThrough()), 2);
  Score(1);
  // The point after both ends counts from zero, so the three rounds stand apart as 5, 3 and 1.
  EXPECT_EQ(Record().*GetParam().progress, 1);
  EXPECT_THAT(Points(), ElementsAre(5, 3, 1));
}

TEST_P(ChallengeDevicesTest, ANetworkThatGoesBetweenTwoPrizesDelaysTheSecond) {
  LeaveAPrizeOnThePhone();
  ScoreOn("tablet", "pia", 3);
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  Take("phone", "pia");
  EXPECT_EQ(RankAtTheEnd(), "1");
  // The first prize is collected while there is a network, which goes before the second is told.
  // That one must neither appear offline nor be lost: it comes after the network has been back for
  // 15 seconds.
  Play().Tap("Collect");
  Device().isOnline = false;
  EXPECT_EQ(PrizesIn(PlayThrough()), 1);
  Device().isOnline = true;
  Play().Wait(15);
  EXPECT_EQ(PrizesIn(PlayThrough()), 1);
}

// Unlike the game services' own.
TEST_P(ChallengeDevicesTest, BoardsThatTakeNoLatePointsTellOfThatPrizeOnce) {
  Serve("RemoteConfig/production.json",
        R"({"EnableNewLeaderboards": true, "EnableSavePlayerDataToAzure": true,
      "ReadPlayerDataFromAzure310": true, "ConfigData": {"leaderboardProvider": "PlayFab"}})");
  AllowErrors("");
  JoinOn("phone", "pia");
  ScoreOfflineAndQuit(5);
  Pass(engine::TimeSpan::FromDays(7));
  JoinOn("phone", "pia");
  // Started a second time without entering the village. If the first visit had left the end of
  // that round open, the record would not be in the next one yet.
  Take("phone", "pia");
  EXPECT_TRUE(GetParam().isRunning()) << "the next one";
}

// The record must change with the account. Had Frida gone on from Pia's 5, she would stand at 11
// and not at 6; with one more point each they have 7 and 6.
TEST_P(ChallengeDevicesTest, AFriendWhoPlaysOnThePhoneWinsForThemselves) {
  ScoreOn("phone", "pia", 5);
  ScoreOn("phone", "frida", 6);
  EXPECT_THAT(BoardInVillage(), ElementsAre("*1", "2"));
  Take("phone", "pia");
  Join();
  EXPECT_THAT(BoardInVillage(), ElementsAre("1", "*2"));
  EXPECT_THAT(Points(), ElementsAre(6, 5));
  ScoreOn("phone", "frida", 1);
  ScoreOn("phone", "pia", 1);
  EXPECT_THAT(Points(), ElementsAre(7, 6));
}

// Who has joined meanwhile, and who has been away, play in the same round. It lasts until its date by the
// wrong clock, unless nobody would wait for that.
TEST_P(ChallengeDevicesTest, ARoundEndsForAllAtOnceThoughTheServersClockRanAhead) {
  // With the clock 60 days ahead nobody would wait for the date, and the round ends after one
  // week. With 10 days it lasts until its date: a round of a week begun then is over by day 17,
  // and the three weeks played here make 21. The names carry the number of weeks, so each pass has
  // players of its own.
  for (const auto& [daysAhead, weeks] : {std::pair(60, 1), {10, 3}}) {
    SCOPED_TRACE(daysAhead);
    const std::string devices[] = {"phone" + std::to_string(weeks), "friend's" + std::to_string(weeks)};
    ScoreOn(devices[1], devices[1], 1);
    Quit();
    // The lambda asks Now() at each call, so the wrong clock moves along with Pass and stays ahead
    // by the same days.
    Servers().SetClock([this, ahead = daysAhead] { return Now() + engine::TimeSpan::FromDays(ahead); });
    ScoreOn(devices[0], devices[0], 3);
    Quit();
    Servers().SetClock([this] { return Now(); });
    for (int week = 0; week < weeks; ++week) {
      // With 3 points a visit against 2, the first device leads in whichever round these visits
      // fall.
      ScoreOn(devices[0], devices[0], 3);
      ScoreOn(devices[1], devices[1], 2);
      Quit();
      Pass(engine::TimeSpan::FromDays(7));
    }
    for (const auto& [device, rank] : {std::pair(devices[0], "1"), {devices[1], "2"}}) {
      Take(device, device);
      EXPECT_EQ(RankAtTheEnd(), rank) << device;
      PlayThrough();
    }
    Quit();
  }
}

// Each server counts its rounds from its own first one.
TEST_P(ChallengeDevicesTest, ARoundGoesOnAmongFriendsOnAnotherServer) {
  for (const int number : {2, 1}) {
    SCOPED_TRACE(number);
    const std::string player = "player" + std::to_string(number);
    online::Server friends{
        {.folder = Device().Path("friends"), .services = online::AllServicesWithTestAccounts()}};
    friends.SetClock([this] { return Now(); });
    // The server's address is set before Take, which starts the game.
    const auto take = [&](const std::string& device, const online::Server& server) {
      UseDevice(player + device).settings["SERVER_HOST"] = server.Address();
      Take(player + device, player);
      Join();
    };
    for (const char* device : {"phone", "tablet"}) take(device, Servers());
    UseDevice("olga's").settings["SERVER_HOST"] = friends.Address();
    Take("olga's", "olga");
    Quit();
    // An UPDATE changes only rows that are there, so Olga has called on this server first. Its
    // count is set to 2 in one pass and 1 in the other, so that going on cannot depend on both
    // servers counting alike.
    friends.GetDatabase().Transact(
        [&](online::Transaction& db) { db.Run("UPDATE board_rounds SET version = ?", number); });
    Pass(engine::TimeSpan::FromDays(7));

    int all = 0;
    // Five visits of one point each, spread over both devices and both servers. The record has to
    // reach 5, although neither server was given all of them.
    for (const auto& [device, server] :
         std::initializer_list<std::pair<const char*, online::Server*>>{{"phone", &Servers()},
                                                                        {"tablet", &friends},
                                                                        {"phone", &friends},
                                                                        {"phone", &Servers()},
                                                                        {"tablet", &Servers()}}) {
      take(device, *server);
      Score(1);
      ++all;
    }
    EXPECT_EQ(Record().*GetParam().progress, all);
    Quit();
    Pass(engine::TimeSpan::FromDays(7));
    UseDevice(player + "phone").settings["SERVER_HOST"] = friends.Address();
    StartToPlay();
    EXPECT_EQ(RankAtTheEnd(), "1");
    PlayThrough();
    Sync();
    // The end was told and synced on the friends' server. Back on the first one, the same round
    // must not be told again.
    UseDevice(player + "phone").settings["SERVER_HOST"] = Servers().Address();
    StartToPlay();
    EXPECT_THAT(Visit(), Not(Contains(GetParam().endPopup)));
  }
}

// The phone's has counted one round more.
TEST_P(ChallengeDevicesTest, APrizeThatIsCollectedOnTwoServersCountsOnce) {
  online::Server friends{
      {.folder = Device().Path("friends"), .services = online::AllServicesWithTestAccounts()}};
  friends.SetClock([this] { return Now(); });
  for (const char* device : {"phone", "tablet"}) Take(device, "pia");
  // Lets a week pass and then runs the same steps on each device with its own server: the phone
  // with the first, the tablet with the friends'.
  const auto onBoth = [&](const std::function<void()>& play) {
    Quit();
    Pass(engine::TimeSpan::FromDays(7));
    for (const auto& [device, server] : {std::pair("phone", &Servers()), {"tablet", &friends}}) {
      UseDevice(device).settings["SERVER_HOST"] = server->Address();
      Take(device, "pia");
      play();
    }
  };
  onBoth([&] {
    Join();
    Score(1);
  });
  std::vector<int> owned;
  onBoth([&] {
    EXPECT_EQ(RankAtTheEnd(), "1");
    // Taken while the end popup is open and nothing is collected yet, so the difference is what
    // the prize and the rest of the visit bring.
    const int before = Wealth();
    PlayThrough();
    Sync();
    EXPECT_GT(Wealth(), before);
    owned.push_back(Wealth());
  });
  UseDevice("tablet").settings["SERVER_HOST"] = Servers().Address();
  Take("tablet", "pia");
  Sync();
  // What each device owned after collecting, and what the tablet owns once it meets the first
  // server's record, must be the same. A prize counted twice would make the last one larger.
  EXPECT_THAT(owned, testing::Each(Wealth()));
}

TEST_P(ChallengeDevicesTest, PointsArriveOnceForPlayerAndTeamWhateverBecameOfTheFirstTry) {
  // The lost answer is the case that could count twice: the servers may have the points while the
  // game has to try again.
  const struct {
    const char* what;
    std::function<void()> begin;
  } cases[] = {
      {"offline", [&] { Device().isOnline = false; }},
      {"a lost answer", [&] { Spoil(Fault::Cut, {.service = "scores"}); }},
      {"killed", [] {}},
  };
  std::vector<int> expected;
  for (const auto& test : cases) {
    for (const bool isOver : {false, true}) {
      SCOPED_TRACE(std::string(test.what) + (isOver ? ", and the round ends" : ""));
      // The list of expected points grows by one in each pass, so its size makes a new player
      // every time. Earlier players stay in the database and in Points.
      const std::string player = "player" + std::to_string(expected.size());
      ScoreOn(player, player, 1);
      const std::string team = JoinTeam();
      AllowErrors("");
      test.begin();
      // What a train ride gives.
      for (int level = 0; level < 12; ++level) GetParam().score(150);
      // Five seconds let the first try go wrong; when the game is killed, 0.06 seconds leave it
      // hardly begun.
      Play().Wait(test.what == std::string("killed") ? 0.06 : 5);
      Kill();
      Mend();
      Device().isOnline = true;
      if (isOver) Pass(engine::TimeSpan::FromDays(7));
      StartToPlay();
      if (isOver)
        EXPECT_NE(RankAtTheEnd(), "none");
      else
        Join();
      // One point before joining the team and 12 times 150 after it make 1,801 for the player. The
      // team gets the 1,800 won as its member.
      expected.push_back(1'801);
      EXPECT_EQ(Points(), expected);
      EXPECT_EQ(PointsOf(team), 1'800);
      if (isOver) continue;
      Play().Tap("TeamTab");
      // The value is read only after the name is shown and the loading sign is gone, so that it is
      // not the text of a tab still loading.
      Play().WaitUntil("the team",
                       [&] { return Play().IsShown("TeamName") && !Play().IsShown("TeamLoading"); });
      EXPECT_EQ(Play().TextOf("Score/Value"), "1,800");
    }
  }
}

// Nor on its board, without a point. The network comes back while the village still welcomes them.
TEST_P(ChallengeDevicesTest, ARoundThatHasEndedMeanwhileIsNoMoreThePlayersAfterAStartWithoutANetwork) {
  AllowErrors("");
  Take("phone", "pia");
  Join();
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  Device().isOnline = false;
  StartToPlay();
  EnterWithoutSales();
  Play().WaitUntil("the day's gift", [&] { return Play().IsShown("DailyGiftCalendar7Popup(Clone)"); });
  Device().isOnline = true;
  Play().Wait(15);
  PlayThrough();
  EXPECT_FALSE(GetParam().isRunning());
  // Adds nothing, but saves and syncs, which would give a row to a player who still counted as
  // part of the old round. The board has to stay empty.
  Score(0);
  EXPECT_THAT(Points(), testing::IsEmpty());

  Play().Wait(10);
  PlayThrough();
  EXPECT_TRUE(GetParam().isRunning()) << "the next one";
  Score(5);
  EXPECT_THAT(Points(), ElementsAre(5));
  EXPECT_EQ(Record().*GetParam().progress, 5);
}

TEST_P(ChallengeDevicesTest, ANetworkThatGoesOnceMoreKeepsNoChallengeAway) {
  AllowErrors("");
  Take("phone", "pia");
  Join();
  Quit();
  Device().isOnline = false;
  StartToPlay();
  Join();
  Device().isOnline = true;
  // The network lasts just until the server's time is known. That alone must not bring the button
  // out, nor keep the next try from happening once the network is back.
  Play().WaitUntil("the server's time", ServerTime::isServerTimeFetched, 60);
  Device().isOnline = false;
  Play().Wait(10);
  EXPECT_FALSE(Play().IsShown(GetParam().button));
  Device().isOnline = true;
  Play().Wait(15);
  EXPECT_TRUE(Play().IsShown(GetParam().button));
}

// The points of an earlier run arrive with the first sync, and there is no final rank before.
TEST_P(ChallengeDevicesTest, AnOpenVillageTellsTheEndOnceTheNetworkIsBackAndTheGameSynced) {
  MissTheEnd();
  Device().isOnline = true;
  Play().Wait(15);
  const Names shown = PlayThrough();
  EXPECT_THAT(shown, Contains("RewardSequencePopup"));
  EXPECT_THAT(shown, Not(Contains("FbNoInternetPopup")));
}

TEST_P(ChallengeDevicesTest, AnOpenVillageTellsTheEndOnceTheServersAnswerThatFailedOnArrival) {
  AllowErrors("");
  // The service's name also serves as device and player, so each pass starts with a fresh one. One
  // service refuses at a time, and the village must tell nothing on the word of the other.
  for (const char* service : {"scores", "backend"}) {
    SCOPED_TRACE(service);
    ScoreOn(service, service, 5);
    Quit();
    Pass(engine::TimeSpan::FromDays(7));
    Spoil(Fault::Refuse, {.service = service});
    StartToPlay();
    Join();
    Play().Wait(10);
    EXPECT_THAT(PlayThrough(), testing::IsEmpty()) << "before they answer";
    Mend();
    Sync();
    Play().Wait(60);
    // The end is told once after the servers answer; ten seconds later nothing more may open.
    EXPECT_THAT(PlayThrough(), Contains(GetParam().endPopup));
    Play().Wait(10);
    EXPECT_THAT(PlayThrough(), testing::IsEmpty()) << "once";
  }
}

TEST_P(ChallengeDevicesTest, AnOpenVillageTellsNoEndWhileTheNetworkIsGoneAgain) {
  MissTheEnd();
  // The lengths differ so that the network goes at different stages of catching up. None of these
  // may leave a half-told end, and a lasting network must still bring it with its prize.
  for (const double seconds : {1, 2, 3, 4}) {
    Device().isOnline = true;
    Play().Wait(seconds);
    Device().isOnline = false;
    Play().Wait(12);
    EXPECT_THAT(PlayThrough(), testing::IsEmpty()) << "after a network for " << seconds << " s";
  }
  Device().isOnline = true;
  Play().Wait(15);
  EXPECT_THAT(PlayThrough(), Contains("RewardSequencePopup"));
}

TEST_P(ChallengeDevicesTest, BoardsThatAnswerLateKeepNoChallengeAwayAndAreNotPressed) {
  AllowErrors("");
  Take("phone", "pia");
  Join();
  for (const Fault fault : {Fault::Refuse, Fault::Stall}) {
    for (const bool isOnline : {true, false}) {
      SCOPED_TRACE(std::string(fault == Fault::Refuse ? "refused" : "stalled") +
                   (isOnline ? " at the title" : " as the network returns"));
      Quit();
      Spoil(fault, {.service = "scores"});
      Device().isOnline = isOnline;
      StartToPlay();
      Join();
      Device().isOnline = true;
      Play().Wait(5);
      // Drops the requests counted so far, so that the next call counts just the 60 seconds
      // between. Fewer than 15 means less than one every four seconds.
      TakeRequests();
      Play().Wait(60);
      EXPECT_THAT(TakeRequests(), testing::SizeIs(testing::Lt(15)));
      EXPECT_FALSE(Play().IsShown(GetParam().button));
      Mend();
      Play().Wait(60);
      EXPECT_TRUE(Play().IsShown(GetParam().button));
    }
  }
}

TEST_P(ChallengeDevicesTest, AnOpenVillageShowsWhatRunsOnceTheNetworkIsBackAndThePlayerAtRest) {
  AllowErrors("");
  eventsRun = true;
  Take("phone", "pia");
  Join();
  Quit();
  Device().isOnline = false;
  StartToPlay();
  Join();
  const Names buttons{GetParam().button, "MapButton", "SeasonalButton"};
  const auto shown = [&] {
    return std::ranges::count_if(buttons, [&](const std::string& name) { return Play().IsShown(name); });
  };
  // All three buttons must be missing at first, or the later counts would prove nothing about the
  // network's return.
  EXPECT_EQ(shown(), 0);
  Play().Tap("DecorationsTab");
  Device().isOnline = true;
  Play().Wait(15);
  EXPECT_EQ(shown(), 0) << "nothing moves while the player is busy";
  Play().Back();
  Play().Wait(5);
  if (std::getenv("VALLEY_PICTURES")) Picture(std::string(GetParam().name) + " what runs");
  // All three appear only after the player has left the decorations, although the network was back
  // long before.
  EXPECT_EQ(shown(), std::ssize(buttons));
  Score(5);
  EXPECT_THAT(BoardInVillage(), ElementsAre("*1"));
}

// At the end the boards have 6, 5 and 4. Afterwards come 4 for the phone and 3 for the tablet,
// which makes 9 and 7. Each is ranked against what the others had in time, so both are first, and
// Frida's 6 keeps the first place it had.
TEST_P(ChallengeDevicesTest, PointsThatArriveAfterTheEndPushNobodyDown) {
  ScoreOn("friend's", "frida", 6);
  ScoreOn("phone", "pia", 5);
  ScoreOn("tablet", "zoe", 4);
  for (const char* device : {"phone", "tablet"}) {
    UseDevice(device);
    StartToPlay();
    Join();
    Device().isOnline = false;
    GetParam().score(device == std::string("phone") ? 4 : 3);
    Play().Wait(5);
    Quit();
    Device().isOnline = true;
  }
  Pass(engine::TimeSpan::FromDays(7));
  // Nine points, seven, and six that were there in time.
  for (const auto& [device, rank] : {std::pair("phone", "1"), {"tablet", "1"}, {"friend's", "1"}}) {
    UseDevice(device);
    StartToPlay();
    EXPECT_EQ(RankAtTheEnd(), rank) << device;
  }
}

// Once each device had an account of its own there.
TEST_P(ChallengeDevicesTest, WhatADeviceScoredForItselfBecomesThePlayers) {
  for (const bool isOver : {false, true}) {
    SCOPED_TRACE(isOver);
    const std::string player = isOver ? "ada" : "pia";
    // The bool adds one, so Pia scores 5 and Ada 6, and the two can be told apart in Points.
    ScoreOn(player, player, 5 + isOver);
    const std::string file = Device().Path("persistent/GameServices/production.json");
    // Both ids are read while the game still runs. The row is changed only after Quit, so that the
    // running game cannot write its points again.
    const std::string device = engine::Json::Parse(*engine::Files::ReadText(file))["playerId"].AsText();
    const std::string own = online::GameServices::Instance().PlayerId();
    Quit();
    Servers().GetDatabase().Transact([&](online::Transaction& db) {
      // Moves the row from the player to the device's own id, as if it had been scored under that
      // account. Exactly one row must change, or the test would start from something else. After
      // the next start no row may be left under the device's id.
      EXPECT_EQ(db.Run("UPDATE scores SET holder = ? WHERE holder = 'player:' || ?", device, own), 1);
    });
    if (isOver) Pass(engine::TimeSpan::FromDays(7));
    StartToPlay();
    if (isOver)
      EXPECT_EQ(RankAtTheEnd(), "1");
    else
      Join();
    EXPECT_EQ(Points(), isOver ? std::vector({6, 5}) : std::vector({5}));
    Servers().GetDatabase().Transact([&](online::Transaction& db) {
      EXPECT_FALSE(db.One("SELECT 1 FROM scores WHERE holder = ?", device));
    });
  }
}

TEST_P(ChallengeDevicesTest, AGuestWhoTurnsOutToBeAPlayerStandsThereOnce) {
  std::vector<int> expected;
  for (const bool isOver : {false, true}) {
    SCOPED_TRACE(isOver);
    const std::string player = isOver ? "ada" : "pia", tablet = player + "'s tablet";
    ScoreOn(player + "'s phone", player, 5);
    Take(tablet, "");
    Join();
    Score(2);
    const std::string team = JoinTeam();
    Score(3);
    Quit();
    if (isOver) Pass(engine::TimeSpan::FromDays(7));
    Take(tablet, player);
    if (isOver)
      EXPECT_NE(RankAtTheEnd(), "none");
    else
      Join();
    Sync();
    // The account's 5 and the guest's 2 and 3 make 10 in one row, not two rows of 5.
    expected.push_back(10);
    EXPECT_EQ(Points(), expected);
    // The 2 came before the guest joined the team and the 5 belong to the phone, so neither counts
    // for it.
    EXPECT_EQ(PointsOf(team), 3) << "won as a member, and told once";
  }
}

// For cases in which a player's devices are in challenges of different areas, as the area depends
// on the levels won.
class TwoAreasTest : public ChallengeDevicesTest {
 protected:
  // Who plays as a guest on the tablet is further on, and comes back to the account.
  void PlayInTwoAreas(const std::string& player) {
    Take(player + "'s phone", player);
    Reach(60);
    Join();
    Score(5);
    Take(player + "'s tablet", "");
    Reach(200);
    Join();
    Score(3);
    Quit();
  }
  // How many prizes of challenges were won.
  int Visits(const std::string& device, const std::string& player) {
    // The device's name is made from the player's, so "tablet" and "pia" take "pia's tablet". The
    // sync at the end tells the other devices what was collected here.
    Take(player + "'s " + device, player);
    EnterWithoutSales();
    const int prizes = PrizesIn(PlayThrough());
    Sync();
    return prizes;
  }
};

// GoogleTest ties tests to the suite they are written for, so those of the base fixture are not
// run again. The weekly kind is left out, as it has no areas.
INSTANTIATE_TEST_SUITE_P(, TwoAreasTest, testing::Values(kArea));

TEST_P(TwoAreasTest, OnePlayerGoesOnInOneAndWinsOnePrize) {
  for (const char* first : {"tablet", "phone"}) {
    for (const bool isOver : {false, true}) {
      SCOPED_TRACE(std::string(first) + (isOver ? ", after the end" : ""));
      const std::string player = first + std::to_string(isOver);
      PlayInTwoAreas(player);
      if (isOver) Pass(engine::TimeSpan::FromDays(7));
      const std::string second = first == std::string("phone") ? "tablet" : "phone";
      // The first device is opened again after the second, so a prize that came back with the
      // second's sync would be counted too.
      const std::array<std::string, 3> devices = {first, second, first};
      int prizes = 0;
      for (const std::string& device : devices) prizes += Visits(device, player);
      if (!isOver) {
        EXPECT_EQ(prizes, 0);
        for (const std::string& device : devices) {
          Take(player + "'s " + device, player);
          Join();
          EXPECT_THAT(Record().activeAreaChallengeId, testing::StartsWith("AreaChallenge_Beach")) << device;
          Score(1);
        }
        // The guest's 3 and one point from each of the three visits. The phone's 5 were won in the
        // other area and are not added.
        EXPECT_EQ(Record().areaChallengeProgress, 6);
        Quit();
        Pass(engine::TimeSpan::FromDays(7));
        for (const std::string& device : devices) prizes += Visits(device, player);
      }
      EXPECT_EQ(prizes, 1);
    }
  }
}

// The guest, who has won every level since, gets no next challenge.
TEST_P(TwoAreasTest, AGuestWhoHasTakenNoPartLeavesThePrizeToThePhone) {
  AllowErrors("");
  JoinOn("pia's phone", "pia");
  ScoreOfflineAndQuit(5);
  Take("pia's tablet", "");
  Reach(200);
  Join();
  Record().highestLevelCompletedIndex = MaxPlayableLevel::MaxLevelNumber();
  // The record was changed directly, so it is saved before Quit; the next start has to find it.
  VuvavedSaveService::Instance()->Save(false);
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  // The tablet comes back as the guest first and then as the account. Neither visit may use up the
  // prize of the phone's offline points.
  for (const char* account : {"", "pia"}) JoinOn("pia's tablet", account);
  Take("pia's phone", "pia");
  EXPECT_EQ(RankAtTheEnd(), "1");
  EXPECT_THAT(PlayThrough(), Contains("RewardSequencePopup"));
}

// Who has won every level gets no next challenge in place of the one that was told of last.
TEST_P(TwoAreasTest, AnEndThatTheTabletHasToldIsNotToldAgainByAPhoneThatIsAWeekBehind) {
  for (const char* device : {"tablet", "phone"}) JoinOn(device, "pia");
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  JoinOn("tablet", "pia");
  Record().highestLevelCompletedIndex = MaxPlayableLevel::MaxLevelNumber();
  VuvavedSaveService::Instance()->Save(false);
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  // The tablet has now seen two rounds end, while the phone was last open in the first of them.
  // Asked right after its start, it must not find an end to tell.
  JoinOn("tablet", "pia");
  Take("phone", "pia");
  EXPECT_FALSE(AreaChallengeManager::ShouldRewardPlayerIfChallengeComplete());
}

// The tablet has won its way into another area since.
TEST_P(TwoAreasTest, ADeviceThatBeginsLaterGoesOnWhereTheOtherHasPoints) {
  LeaveAPrizeOnThePhone();
  ScoreOn("tablet", "pia", 3);
  Reach(200);
  Sync();
  // The levels won by now would lead to another area. The phone has to join where the tablet's 3
  // are, which makes 5 there beside last week's 5.
  ScoreOn("phone", "pia", 2);
  EXPECT_THAT(Record().activeAreaChallengeId, testing::StartsWith("AreaChallenge_Ice"));
  EXPECT_THAT(Points(), ElementsAre(5, 5));
}

// The account is further on, and plays the next challenge already.
TEST_P(TwoAreasTest, AGuestWhoSignsInBringsAPrizeThatIsDue) {
  Take("pia's phone", "pia");
  Reach(200);
  Join();
  Sync();
  ScoreOn("pia's tablet", "", 2);
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  ScoreOn("pia's phone", "pia", 4);
  // The prize is for the guest's 2 points of last week. Bringing it in must leave the account's
  // running 4 as they are, and the phone must not win it a second time.
  EXPECT_EQ(Visits("tablet", "pia"), 1);
  EXPECT_EQ(Record().areaChallengeProgress, 4);
  EXPECT_EQ(Visits("phone", "pia"), 0);
}

// The phone is opened last, if ever.
TEST_P(TwoAreasTest, PrizesOfTwoWeeksAreBothDueWhetherTheGuestsIsTheOlderOrNot) {
  for (const bool isGuestOlder : {true, false}) {
    SCOPED_TRACE(isGuestOlder);
    const std::string player = isGuestOlder ? "ada" : "pia";
    Take(player + "'s phone", player);
    Reach(200);
    Join();
    // The first turn plays the older week. The guest has it in one pass and the account in the
    // other, with 2 points each time.
    for (const bool isGuest : {isGuestOlder, !isGuestOlder}) {
      ScoreOn(player + (isGuest ? "'s tablet" : "'s phone"), isGuest ? "" : player, 2);
      Quit();
      Pass(engine::TimeSpan::FromDays(7));
    }
    EXPECT_EQ(Visits("tablet", player), 2);
    EXPECT_EQ(Visits("phone", player), 0);
  }
}

TEST_P(TwoAreasTest, APrizeThatArrivesInTheOpenVillageWaitsUntilTheRunningChallengeEnds) {
  JoinOn("phone", "pia");
  Pass(engine::TimeSpan::FromDays(7));
  Take("phone", "pia");
  Reach(200);
  Join();
  Score(3);
  const std::string running = Record().activeAreaChallengeId;
  // Put into the record by hand, in place of a sync that brings the points of another challenge
  // while one is running.
  Record().nextAreaChallengeProgress["AreaChallenge_Ice_2027-03-02T21:15:00.0000000"] = 5;
  // Loads the village again, which would be the moment to switch to the prize that has come in.
  // The running challenge must keep its place; after its end both prizes are told.
  shooter::LoadingScreen::LoadLevel("Collection");
  Play().Wait(3);
  PlayThrough();
  EXPECT_EQ(Record().activeAreaChallengeId, running);
  Pass(engine::TimeSpan::FromDays(7));
  shooter::LoadingScreen::LoadLevel("Collection");
  Play().Wait(3);
  EXPECT_EQ(PrizesIn(PlayThrough()), 2);
}

// The tablet was left before the player had reached a challenge. Who has won every level gets no next one.
TEST_P(TwoAreasTest, APrizeOfAnotherServerWaitsForItOnADeviceThatIsBehindToo) {
  AllowErrors("");
  Take("pia's tablet", "pia");
  Reach(12);
  EnterWithoutSales();
  PlayThrough();
  Sync();
  Take("pia's phone", "pia");
  Reach(60);
  Join();
  Score(3);
  Record().nextAreaChallengeProgress["AreaChallenge_Ice_2027-02-16T21:15:00.0000000"] = 5;
  Record().highestLevelCompletedIndex = MaxPlayableLevel::MaxLevelNumber();
  VuvavedSaveService::Instance()->Save(false);
  Quit();
  Pass(engine::TimeSpan::FromDays(7));
  // The one prize is for the 3 points scored here. The entry put in by hand has to wait, so the
  // tablet, which is behind, neither wins it nor drops it, and the record still holds it at the
  // end.
  EXPECT_EQ(Visits("phone", "pia"), 1);
  const std::string last = Record().activeAreaChallengeId;
  EXPECT_EQ(Visits("tablet", "pia"), 0);
  EXPECT_EQ(Record().activeAreaChallengeId, last);
  EXPECT_THAT(Record().nextAreaChallengeProgress, testing::SizeIs(1));
}

TEST_P(TwoAreasTest, PrizesThatBothHaveCollectedBeforeTheyMeetCountAsOne) {
  PlayInTwoAreas("pia");
  Pass(engine::TimeSpan::FromDays(7));
  int owned = 0, won = 0;
  for (const auto& [device, account] : {std::pair("pia's phone", "pia"), {"pia's tablet", ""}}) {
    Take(device, account);
    EXPECT_NE(RankAtTheEnd(), "none");
    const int before = Wealth();
    PlayThrough();
    Sync();
    // Both numbers are set anew in each turn, so what remains after the loop is what the tablet
    // owned and won.
    owned = Wealth();
    won = owned - before;
    EXPECT_GT(won, 0);
  }
  for (const char* device : {"pia's tablet", "pia's phone"}) {
    Take(device, "pia");
    Sync();
    // Had both prizes counted, the wealth would differ by about a whole prize. Half of one is the
    // limit, which leaves room for the day's gifts.
    EXPECT_LT(std::abs(Wealth() - owned), won / 2) << "but for the day's small gifts";
  }
}

}  // namespace
}  // namespace game
