/*
 * Runs the game's statistics, leaderboards and teams against a server that the tests can also
 * reach directly. Players and teams are made there through crowd_, the game earns and sends points
 * through Cache, and OnServer shows what was really stored. Points wait in the game until a save
 * sends them, so many tests disturb that sending with Spoil, a restart or a new week and then
 * check that each point counted exactly once. Others compare the rows of a board, written out by
 * Lines, with the expected text.
 */
#include "../backend/SignedInTest.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "account/cloud/PlayerDeletion.h"
#include "account/players/PfUserDataClass.h"
#include "account/players/SentRequests.h"
#include "account/statistics/FabLeaderboard.h"
#include "account/statistics/ILeaderboard.h"
#include "account/statistics/PfLeaderboards.h"
#include "account/statistics/PfProgressions.h"
#include "account/statistics/PlayerLeaderboardEntry.h"
#include "engine/files/Preferences.h"
#include "foundation/services/ServiceLocator.h"
#include "online/backend/service/Friends.h"
#include "online/server/Database.h"
#include "online/server/Server.h"
#include "online/server/boards/StatisticDefinitions.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/shooter/WeeklyScoresData.h"
#include "support/CannedBackend.h"
#include "support/Crowd.h"

namespace game {
namespace {

using namespace testing;
using online::Crowd;
using online::Fault;
using online::PlayerCall;
using Cache = PfUserDataClass;
using Scores = PlayerLeaderboardScores;
namespace statistics = online::statistics;

// The lowest of the three weekly brackets. Ann is at level 30 in most tests, so her points land
// here.
constexpr char kWeek[] = "WeeklyLeaderboard_0_to_500";
constexpr char kTeams[] = "GroupLevelScores";

// "1 Ann 30", and a star for the player's own.
std::vector<std::string> Lines(const Scores& scores) {
  // Checked here so that a failed call can't pass for an empty board.
  EXPECT_TRUE(scores.isSuccess) << scores.error;
  std::vector<std::string> lines;
  for (const PlayerLeaderboardEntry& row : scores.entries)
    lines.push_back(std::to_string(row.rank) + " " + row.playerName + " " + std::to_string(row.score) +
                    (row.isPlayer ? "*" : ""));
  return lines;
}

// Has no star, and prints a missing name as nothing, which leaves two spaces as in "1  30".
std::vector<std::string> Lines(const GetLeaderboardResult& result) {
  EXPECT_TRUE(result.IsSuccess) << result.Error.Message;
  std::vector<std::string> lines;
  for (const auto& row : result.Rankings)
    lines.push_back(std::to_string(row.rank) + " " + row.displayName + " " + row.scores.at(0));
  return lines;
}

class StatisticsTest : public SignedInTest {
 protected:
  // Ann is put on the server before the game starts, so that the login finds an account which
  // already has level 30.
  void SignInAsAnn() {
    ann_ = crowd_.AddPlayer({"Ann", 30}).id;
    CutOffIdentityService();
    StartConfigured();
    Login("Ann");
  }

  static PfLeaderboards& Boards() { return PfModule::Get<PfLeaderboards>(); }
  static PfProgressions& Teams() { return PfModule::Get<PfProgressions>(); }

  Scores Await(engine::Task<Scores> task) {
    Play().WaitUntil(
        "the rows come", [&] { return task.IsDone(); }, 40);
    return task.Result();
  }
  // Asks the server's own statistics and not the game's cache, so it shows what has arrived. Needs
  // ann_ to be set.
  int OnServer(const std::string& name) {
    int value = 0;
    crowd_.As(ann_, [&](PlayerCall& call) { value = statistics::Get(call, ann_, name); });
    return value;
  }
  // The eight frames give the batch time to go out and be answered. A test that wants it still on
  // its way calls SaveUserStatistics by itself.
  void Save() {
    Cache::SaveUserStatistics();
    Play().Frames(8);
  }
  Crowd::Team AddTeam(const std::string& name, int level) {
    Crowd::Team team = crowd_.AddTeam({.name = name, .members = 1});
    crowd_.As("", [&](PlayerCall& call) {
      // The server call adds to the score, and a new team may already have one from its member, so
      // only the difference is given. A team that stands at 4 and should have 10 gets 6.
      statistics::AddToTeam(call, team.id, "GroupLevel",
                            level - statistics::GetOfTeam(call, team.id, "GroupLevel"));
    });
    return team;
  }
  ClanLookup LookUp(const std::string& name) {
    return Answer<ClanLookup>([&](auto done) { Cache::GetClanData(name, done); });
  }
  // Done on the server for both sides: the other player asks, then Ann accepts. The game takes no
  // part in it.
  void Befriend(const std::string& other) {
    auto about = [](const std::string& id) { return engine::Json::MakeObject({{"friendID", id}}); };
    crowd_.As(other, [&](PlayerCall& call) { online::friends::SendRequest(call, about(ann_)); });
    crowd_.As(ann_, [&](PlayerCall& call) { online::friends::Accept(call, about(other)); });
  }

  // Works on the same servers that the game talks to.
  Crowd crowd_{Servers()};
  std::string ann_;
};

TEST_F(StatisticsTest, RowsComeRankedWithTheirPicturesAndTeam) {
  SignInAsAnn();
  const auto bob = crowd_.AddPlayer(
      {"Bob",
       50,
       {{"PlayerBaseShield", 1}, {"PlayerFrameShield", 2}, {"PlayerBaseAvatar", 3}, {"ClanFrameIndex", 4}}});
  const auto cleo = crowd_.AddPlayer({"Cleo", 30});
  const Scores page = Await(Boards().GetLeaderboard(false, "PlayerLevel", 0, 100));
  // Equal scores don't share a rank: Ann and Cleo both have 30 and come second and third.
  EXPECT_THAT(Lines(page), ElementsAre("1 Bob 50", "2 Ann 30*", "3 Cleo 30"));
  EXPECT_EQ(page.version, 1);
  EXPECT_FALSE(page.timeLeft);

  Befriend(cleo.id);
  // Only Cleo and her friend are on this board, so Bob is missing and the ranks are counted anew.
  // The star goes to the player asked about, although Ann is the one signed in.
  EXPECT_THAT(Lines(Answer<Scores>([&](auto done) {
                Boards().GetFriendLeaderboardAroundPlayer(cleo.id, "PlayerLevel", 1, done);
              })),
              ElementsAre("1 Ann 30", "2 Cleo 30*"));

  crowd_.Join(AddTeam("Foxes", 1).id, bob.id);
  auto looks = [](const Scores& scores) {
    const PlayerLeaderboardEntry& row = scores.entries.at(0);
    return std::tuple(row.backgroundIndex, row.frameIndex, row.avatarIndex, row.clanName);
  };
  EXPECT_THAT(looks(Answer<Scores>(
                  [&](auto done) { Boards().GetLeaderboardByPlayerID(bob.id, "PlayerLevel", 1, done); })),
              FieldsAre(1, 2, 3, "Foxes"));
  // With true the frame is 4, from Bob's ClanFrameIndex, in place of his own frame 2, and the
  // other two pictures stay 0.
  EXPECT_THAT(looks(Await(Boards().GetLeaderboard(true, "ClanFrameIndex", 0, 1))),
              FieldsAre(0, 4, 0, "Foxes"));
}

TEST_F(StatisticsTest, AFailureIsReportedAndIsNotTheSameAsNoScore) {
  SignInAsAnn();
  const std::string bob = crowd_.AddPlayer({"Bob"}).id;
  // Ann has no points this week. That is a success without rows, while the same question further
  // down must fail once the backend is cut off.
  EXPECT_THAT(Lines(Await(Boards().GetPlayerScore(ann_, kWeek, 1))), IsEmpty());
  // Ann is signed in but writes to Bob's level, which the server turns down with a reason.
  const auto refused = Answer<BaseResult>([&](auto done) {
    Boards().UpdateStatisticList(bob, {{"PlayerLevel", 1}}, done);
  });
  EXPECT_FALSE(refused.IsSuccess);
  EXPECT_THAT(refused.Error, HasSubstr("another player's"));

  Spoil(Fault::Cut, {.service = "backend"});
  EXPECT_FALSE(Await(Boards().GetPlayerScore(ann_, kWeek, 1)).isSuccess);
  EXPECT_FALSE(Await(Boards().GetLeaderboard(false, kWeek, 0, 100)).isSuccess);
  EXPECT_FALSE(Answer<Scores>([&](auto done) {
                 Boards().GetFriendLeaderboardAroundPlayer(ann_, kWeek, 1, done);
               }).isSuccess);
  EXPECT_FALSE(Answer<GetStatisticListResult>([](auto done) {
                 Boards().GetPlayerStatisticsList({"IsOnGroup"}, done);
               }).IsSuccess);
  EXPECT_FALSE(Answer<GetLeaderboardResult>([](auto done) {
                 Teams().GetGroupLeaderboard(kTeams, 1, 100, done);
               }).IsSuccess);
}

TEST_F(StatisticsTest, OnlyWhatChangedHereIsSentUntilItHasArrived) {
  SignInAsAnn();
  Cache::UpdateStatistic("PlayerBaseAvatar", 7);
  Save();
  EXPECT_EQ(OnServer("PlayerBaseAvatar"), 7);
  // Stands for another device that changes the picture to 9 while this game still remembers 7. If
  // later saves sent all values and not just the changed ones, the 7 would come back.
  crowd_.As(ann_, [&](PlayerCall& call) { statistics::Set(call, ann_, "PlayerBaseAvatar", 9); });

  // Only the first sending is refused, so the 5 points must stay due.
  Spoil(Fault::Refuse, {.call = "UpdateStatisticListByPlayerID", .times = 1});
  Cache::AddWeeklyPoints(5);
  Save();
  EXPECT_EQ(OnServer(kWeek), 0);
  // Sends the 5 again without waiting for the answer, so the next 2 points are earned while that
  // batch is out. The total of 7 shows that the answer to the first batch settled only what was in
  // it.
  Cache::SaveUserStatistics();
  Cache::AddWeeklyPoints(2);  // While the batch is on its way.
  Save();
  EXPECT_EQ(OnServer(kWeek), 7);
  EXPECT_EQ(OnServer("PlayerBaseAvatar"), 9);
}

// A back-end that knows nothing of versions and receipts takes it too.
TEST_F(StatisticsTest, APlainWriteIsNoMoreThanANameAndAValue) {
  auto canned = std::make_unique<online::CannedBackend>("{}");
  // The backend takes over ownership in the next line, so a reference is kept for reading the
  // request afterwards.
  const online::CannedBackend& backend = *canned;
  online::Backend::Use(std::move(canned));
  // Version, Earned and Receipt appear in the request only where they were set, while the value is
  // written even when it is 0.
  FabExecuter::Get<FabLeaderboard>().UpdateStatisticListByPlayerID(
      "B1",
      {{.StatisticName = "IsOnGroup"},
       {.StatisticName = "HeartsToAdd", .StatisticValue = -2, .Receipt = "R"},
       {.StatisticName = kWeek, .StatisticValue = 9, .Version = 3, .Earned = 5, .Receipt = "S"}},
      {}, {});
  EXPECT_EQ(backend.LastRequest()["parameter"]["Statistics"].AsText(),
            R"([{"StatisticName":"IsOnGroup","StatisticValue":0},)"
            R"({"StatisticName":"HeartsToAdd","StatisticValue":-2,"Receipt":"R"},)"
            R"({"StatisticName":"WeeklyLeaderboard_0_to_500","StatisticValue":9,"Version":3,"Earned":5,)"
            R"("Receipt":"S"}])");
}

TEST_F(StatisticsTest, LastWeeksPointsStayOnLastWeeksBoard) {
  SignInAsAnn();
  Cache::AddWeeklyPoints(50);
  Save();
  Pass(engine::TimeSpan::FromDays(7));
  Cache::AddWeeklyPoints(5);
  Save();
  // The count begins again with the week, so it is 5 and not 55.
  EXPECT_EQ(Cache::GetStatistic(kWeek), 5);
  EXPECT_THAT(Lines(Await(Boards().GetLeaderboard(false, kWeek, 0, 100))), ElementsAre("1 Ann 5*"));
  // The version goes up by one with each week, so the week before is one less than the current
  // one.
  const int lastWeek = online::StatisticDefinition::OfPlayers(kWeek).PeriodAt(Now()).version - 1;
  EXPECT_THAT(Lines(Await(Boards().GetPlayerScore(ann_, kWeek, lastWeek))), ElementsAre("1 Ann 50"));

  // A week that is begun anew here owes nothing to the old one.
  Pass(engine::TimeSpan::FromDays(7));
  // Here the week is opened by entering the board, before any points are won. The 5 of the week
  // before must not be carried along, so the server ends with 3 and not 8.
  Cache::EnterLeaderboard(kWeek);
  Cache::AddWeeklyPoints(3);
  Save();
  EXPECT_EQ(OnServer(kWeek), 3);
}

TEST_F(StatisticsTest, PointsWonBeforeALateSignInAreAddedToThePlayersBracket) {
  constexpr char kMiddle[] = "WeeklyLeaderboard_501_to_2000";
  // Level 600 puts Ann in the middle bracket, where she already has 40 points.
  ann_ = crowd_.AddPlayer({"Ann", 600, {{"WeeklyLevelIndex", 600}, {kMiddle, 40}}}).id;
  CutOffIdentityService();
  StartConfigured();
  // Nobody is signed in yet, so the game can't know her bracket. After the login the 5 points must
  // join the 40 there, and nothing may be left in the lowest bracket.
  Cache::AddWeeklyPoints(5);
  Save();
  Login("Ann");
  Save();
  EXPECT_EQ(OnServer(kMiddle), 45);
  EXPECT_EQ(OnServer(kWeek), 0);
}

TEST_F(StatisticsTest, PointsThatWereOnTheirWayWhenTheGameDiedCountOnce) {
  SignInAsAnn();
  int expected = 0;
  // The record and the preferences are written before the game is killed, so that what was still
  // due is there after the restart. Each return earns one more point before the sign-in, when the
  // server's score isn't known yet.
  const auto dieAndReturn = [&] {
    VuvavedSaveService::Instance()->Save(false);
    engine::Preferences::Save();
    Kill();
    StartConfigured();
    Cache::AddWeeklyPoints(1);  // Before the sign-in.
    Login("Ann");
    Save();
    EXPECT_EQ(OnServer(kWeek), ++expected);
  };
  // After Refuse the 5 points must be sent again, which makes 5 + 1 = 6. After Cut they had
  // already arrived and only the answer was lost, so sending them again must not count: 6 + 5 + 1
  // = 12.
  for (const auto fault : {Fault::Refuse, Fault::Cut}) {
    SCOPED_TRACE(static_cast<int>(fault));
    Spoil(fault, {.call = "UpdateStatisticListByPlayerID"});
    Cache::AddWeeklyPoints(5);
    expected += 5;
    Save();
    Mend();
    dieAndReturn();
  }
  // Once more with nothing left on its way, so only the one new point is added, making 13.
  dieAndReturn();
}

TEST_F(StatisticsTest, PointsOfTwoDevicesAddUpThoughAnswersAreLost) {
  SignInAsAnn();
  // Adds on the server directly, as another device would, without this game hearing of it.
  const auto winElsewhere = [&](int points) {
    crowd_.As(ann_, [&](PlayerCall& call) { statistics::Add(call, ann_, kWeek, points); });
  };
  int expected = 0;
  // With Refuse they never arrive, with Cut they do.
  for (const auto fault : {Fault::Refuse, Fault::Cut}) {
    for (const bool dies : {false, true}) {
      SCOPED_TRACE(testing::Message() << static_cast<int>(fault) << dies);
      Spoil(fault, {.call = "UpdateStatisticListByPlayerID"});
      Cache::AddWeeklyPoints(5);
      Save();
      winElsewhere(20);
      Mend();
      if (dies) {
        VuvavedSaveService::Instance()->Save(false);
        engine::Preferences::Save();
        Kill();
        StartConfigured();
        Login("Ann");
      }
      Save();
      EXPECT_EQ(OnServer(kWeek), expected += 25);
      // The game's own figure has to take in the other device's 20 as well, not only its own 5.
      EXPECT_EQ(Cache::GetStatistic(kWeek), expected);
    }
  }
  // Counted in the week that has ended, they don't count again in the next.
  Spoil(Fault::Cut, {.call = "UpdateStatisticListByPlayerID"});
  Cache::AddWeeklyPoints(5);
  Save();
  Mend();
  Pass(engine::TimeSpan::FromDays(7));
  Cache::AddWeeklyPoints(1);
  Save();
  EXPECT_EQ(OnServer(kWeek), 1);
}

TEST_F(StatisticsTest, AnotherPlayerInheritsNeitherTeamNorPoints) {
  SignInAsAnn();
  crowd_.Join(AddTeam("Foxes", 1).id, ann_);
  // Loads the team into the cache, as otherwise there would be nothing for the next player to
  // inherit.
  ASSERT_EQ(LookUp(""), ClanLookup::Found);
  // Left unsent on purpose, so that these points are still due when Bob signs in.
  Cache::AddWeeklyPoints(5);
  VuvavedSaveService::Instance()->ClearLocalPlayerData();  // Each has a game of their own.
  Login("Bob");
  EXPECT_FALSE(Cache::HasClan());
  EXPECT_EQ(Cache::GetStatistic(kWeek), 0);
}

TEST_F(StatisticsTest, DeletingAnAccountIsNotDoneUntilItsTeamIsLeft) {
  SignInAsAnn();
  crowd_.Join(AddTeam("Foxes", 1).id, ann_);
  ASSERT_EQ(LookUp(""), ClanLookup::Found);
  auto erase = [&] { return Answer<bool>([&](auto done) { DeletePlayerDataFromAzure(ann_, done); }); };
  // Only the first attempt at leaving the team is refused. Deletion must then report failure and
  // be repeatable, and the second call finishes it.
  Spoil(Fault::Refuse, {.call = "RemoveMembers", .times = 1});
  EXPECT_FALSE(erase());
  EXPECT_TRUE(erase());
  EXPECT_EQ(OnServer("IsOnGroup"), 0);
}

TEST_F(StatisticsTest, AWinEarnsByThePlayersLevelAndMoreAgainstABoss) {
  SignInAsAnn();
  WeeklyScoresData table;
  // Each row holds the highest level it applies to and its points. Level 100 still gets 5 and
  // level 101 gets 8, while 501 is beyond the last row and gets 0. The boss mode adds 3, so level
  // 101 earns 8 + 3 = 11.
  table.levelStats = {{100, 5}, {500, 8}};
  const std::tuple<int, const char*, int> wins[] = {
      {100, "PopBubbles", 5}, {101, "RescueWumple", 8}, {501, "PopBubbles", 0}, {101, "BossQuibb", 11}};
  for (const auto& [playerLevel, gameMode, points] : wins) {
    FlatLevelData level;
    level.gameMode = gameMode;
    EXPECT_EQ(table.GetScoreForPlayer(playerLevel, level), points) << playerLevel << " " << gameMode;
  }
}

TEST_F(StatisticsTest, TheBracketFollowsTheLevelAtWhichTheWeekBegan) {
  SignInAsAnn();
  // The levels on both sides of each border.
  const std::pair<int, std::string> brackets[] = {{500, kWeek},
                                                  {501, "WeeklyLeaderboard_501_to_2000"},
                                                  {2000, "WeeklyLeaderboard_501_to_2000"},
                                                  {2001, "WeeklyLeaderboard_2001_to_Max"}};
  for (const auto& [level, key] : brackets) {
    // With the index at 0 the next question for the key settles the bracket by the last level
    // completed.
    Cache::UpdateStatistic("WeeklyLevelIndex", 0);
    VuvavedSaveService::Record()->lastLevelCompleted = level;
    EXPECT_EQ(Cache::GetWeeklyLeaderboardKey(false), key);
    // A thousand levels later the key must be the same: a player who began the week at 500 stays
    // in the lowest bracket at 1500.
    VuvavedSaveService::Record()->lastLevelCompleted += 1000;
    EXPECT_EQ(Cache::GetWeeklyLeaderboardKey(false), key);
  }
}

TEST_F(StatisticsTest, TeamsAreRankedWithTheirNames) {
  SignInAsAnn();
  auto page = [&](int first, int count) {
    return Lines(Answer<GetLeaderboardResult>(
        [&](auto done) { Teams().GetGroupLeaderboard(kTeams, first, count, done); }));
  };
  // A board without teams is a success with no rows.
  EXPECT_THAT(page(1, 100), IsEmpty());
  const auto foxes = AddTeam("Foxes", 10), otters = AddTeam("Otters", 30), hares = AddTeam("Hares", 20);
  // The first number is the rank to start from, so Otters with 30 are left out and Hares keep rank
  // 2.
  EXPECT_THAT(page(2, 100), ElementsAre("2 Hares 20", "3 Foxes 10"));
  // One team's name can't be read. Its row must stay, with its rank and score but a blank name,
  // and the other names must still come.
  Spoil(Fault::Refuse, {.call = "GetGroup", .times = 1});
  EXPECT_THAT(page(1, 100), ElementsAre("1  30", "2 Hares 20", "3 Foxes 10"));

  // Rows asked for by id come without names and keep their rank on the whole board, so Foxes are
  // third although only two teams were asked for.
  EXPECT_THAT(Lines(Answer<GetLeaderboardResult>([&](auto done) {
                Teams().GetLeaderboardForEntities(kTeams, {foxes.id, otters.id}, done);
              })),
              ElementsAre("1  30", "3  10"));
  // A friend in Hares brings that team onto the friends' board beside Foxes. Ranks are counted
  // among these two, so Hares are first here and second on the whole board.
  Befriend(hares.members[0].id);
  EXPECT_THAT(Lines(Answer<GetLeaderboardResult>(
                  [&](auto done) { Teams().GetFriendLeaderboardForEntity(kTeams, foxes.entity, 1, done); })),
              ElementsAre("1  20", "2  10"));
}

TEST_F(StatisticsTest, ATeamsScoresAreWrittenByItsOwnPeopleAndKeepItsLogo) {
  SignInAsAnn();
  const auto foxes = AddTeam("Foxes", 10);
  // Adds to the team's level and offers a different logo each time, which must never replace the
  // team's own.
  auto add = [&](const std::string& score) {
    return Answer<bool>([&](auto done) {
      Teams().UpdateStatistics(foxes.entity, {{"GroupLevel", {score}, "another logo"}}, done);
    });
  };
  auto ownRows = [&] {
    return Answer<GetLeaderboardResult>(
               [&](auto done) { Teams().GetLeaderboardAroundEntity(kTeams, foxes.entity, 1, 1, done); })
        .Rankings;
  };
  const std::string logo = ownRows().at(0).metadata;
  EXPECT_TRUE(engine::Json::Parse(logo).Has("3"));
  // Ann isn't in the team yet, so the same kind of write that succeeds after the join is turned
  // down.
  EXPECT_FALSE(add("1"));
  crowd_.Join(foxes.id, ann_);
  // Text that isn't wholly a number is refused. Were it read as 1, the level below would be 43.
  EXPECT_FALSE(add("1x"));
  EXPECT_TRUE(add("2"));
  for (int points : {4, 5})
    Answer<BaseResult>([&](auto done) {
      // Ann may write this score for a teammate, unlike the level of another player. The values
      // are added up, so 4 and 5 make 9.
      Boards().UpdateStatisticList(foxes.members[0].id, {{"MemberGroupScore", points}}, done);
    });
  const auto stored =
      Answer<GetStatisticsResult>([&](auto done) { Teams().GetStatistics(foxes.entity, done); });
  // The team began at 10, Ann's joining brought her level of 30, and the accepted write added 2.
  EXPECT_EQ(stored.ScoreOf("GroupLevel"), 10 + 30 + 2);
  EXPECT_EQ(stored.ScoreOf("MemberGroupScore"), 9);

  crowd_.Join(foxes.id, ann_, 2);
  // This call sets the score instead of adding to it, so the row shows 99. The logo given along
  // with it is ignored again.
  EXPECT_TRUE(Answer<bool>([&](auto done) {
    Teams().UpdateLeaderboardEntries(kTeams, {{foxes.id, "another logo", {"99"}}}, done);
  }));
  EXPECT_THAT(ownRows().at(0).scores, ElementsAre("99"));
  EXPECT_EQ(ownRows().at(0).metadata, logo);
  Teams().DeleteEntriesErrorLog(kTeams, ownRows());
  // The deletion takes no callback to wait for, so a few frames are given to it.
  Play().Frames(5);
  EXPECT_THAT(ownRows(), IsEmpty());
}

TEST_F(StatisticsTest, ATeamThatIsNotThereIsToldFromOneThatCouldNotBeRead) {
  SignInAsAnn();
  const auto foxes = crowd_.AddTeam({.name = "Foxes", .members = 2});
  EXPECT_EQ(LookUp(""), ClanLookup::NoSuchClan);
  // Differs from the team's name in the case of its first letter only, and still finds nothing.
  EXPECT_EQ(LookUp("foxes"), ClanLookup::NoSuchClan);

  crowd_.Join(foxes.id, ann_);
  VuvavedSaveService& saves = *VuvavedSaveService::Instance();
  // A request to join another team that is still noted in the game. Finding her own team must
  // clear the list, which the last line of the test checks.
  saves.SaveToCache("ClanRequests", std::vector<ClanRequestFileData>{{"owls"}}, false);
  // The lookup depends on each of these calls, and they are refused one at a time. The answer must
  // be ReadFailed and not NoSuchClan, or a member would be taken for someone without a team.
  for (const char* call : {"GetProfile", "GetDataFromTableExact", "GetDataFromTable", "GetClanMembers"}) {
    Spoil(Fault::Refuse, {.call = call});
    EXPECT_EQ(LookUp(""), ClanLookup::ReadFailed) << call;
    Mend();
    CutOffIdentityService();
  }
  EXPECT_EQ(LookUp(""), ClanLookup::Found);
  EXPECT_EQ(Cache::ClanData->value().clanId, foxes.id);
  // The two members made with the team, and Ann.
  EXPECT_EQ(Cache::ClanMembers->value().size(), 3u);
  EXPECT_THAT(saves.LoadFromCache<std::vector<ClanRequestFileData>>("ClanRequests"), Optional(IsEmpty()));
}

TEST_F(StatisticsTest, MatesAreRankedHighestFirst) {
  SignInAsAnn();
  auto mates = [&] {
    return Answer<Scores>(
        [](auto done) { ServiceLocator::Instance().GetService<ILeaderboard>().GetGroupLeaderboard(done); });
  };
  const auto foxes = crowd_.AddTeam({.name = "Foxes", .members = 2});
  crowd_.Join(foxes.id, ann_);
  // The scores are set on the server before the lookup, because the ranking is made from the
  // members that LookUp brought into the cache.
  crowd_.As(ann_, [&](PlayerCall& call) {
    for (auto member : online::teams::MembersOf(call, foxes.id)) {
      member.score = member.playerId == ann_ ? 40 : 10;
      online::teams::Update(call, member);
    }
  });
  LookUp("Foxes");
  EXPECT_THAT(Lines(mates()), ElementsAre("1 Ann 40", "2 " + foxes.members[0].name + " 10",
                                          "3 " + foxes.members[1].name + " 10"));
  Cache::ResetClanPlayerStatistics();
  // With the cached team gone the ranking fails, and doesn't pass for a team without mates.
  EXPECT_FALSE(mates().isSuccess);
}

TEST_F(StatisticsTest, ThePlayersLevelNeverFallsWhicheverDeviceTheyOpen) {
  // Starts the same player on the device named. With 0 levels won the device keeps whatever
  // progress it has, which is how it comes to be behind.
  const auto take = [&](const std::string& device, int levelsWon) {
    UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = "ann";
    StartToPlay();
    if (levelsWon > 0) MakeVeteran(levelsWon);
    VuvavedSaveService::Instance()->SyncPlayerData();
    PfUserDataClass::AddWeeklyPoints(5);
    Play().Wait(3);
  };
  take("phone", 12);
  // From here on the database notes each new level written to the board. Looking only at the end
  // would miss a lower level that was soon overwritten. The table holds scores negated, so the
  // sign is turned back.
  Servers().GetDatabase().Transact([](online::Transaction& db) {
    db.Run("CREATE TABLE seen (level INTEGER)");
    db.Run(
        "CREATE TRIGGER see AFTER UPDATE ON scores WHEN new.board = 'PlayerLevel' "
        "BEGIN INSERT INTO seen VALUES (-new.negated); END");
  });
  // A device that has won nothing itself must not write its own lower level over the 12 from the
  // phone.
  take("tablet", 0);
  take("tablet", 60);
  take("phone", 0);  // Which is behind.
  std::vector<std::int64_t> levels;
  Servers().GetDatabase().Transact([&](online::Transaction& db) {
    for (const online::Row& row : db.All("SELECT level FROM seen")) levels.push_back(row.Int(0));
  });
  // The only level ever written is 60. The check for an empty list makes sure that the trigger
  // fired at all.
  EXPECT_THAT(levels, AllOf(Each(60), Not(IsEmpty())));
}

TEST_F(StatisticsTest, AWonLevelReachesTheLevelWeeklyAndTeamBoards) {
  StartInVillage(12);
  // This test doesn't go through SignInAsAnn, so OnServer needs the id of the player the village
  // was started with.
  ann_ = Cache::PlayerId();
  const auto foxes = AddTeam("Foxes", 10);
  crowd_.Join(foxes.id, ann_);
  ASSERT_EQ(LookUp(""), ClanLookup::Found);
  auto teamLevel = [&] {
    return Answer<GetStatisticsResult>([&](auto done) { Teams().GetStatistics(foxes.entity, done); })
        .ScoreOf("GroupLevel");
  };
  // Read after joining, since the join itself already changes the team's level.
  const int before = teamLevel();

  EnterLevel();
  Play().WaitUntil(
      "the level's popup", [&] { return Play().IsShown("LevelInfoPopup(Clone)"); }, 30);
  Play().Wait(2);
  Play().Tap("Play");
  // Looked up anew each time, as there is no shooter until the level has loaded.
  const auto shooter = [] { return engine::FindFirst<VuvavedBubbleShooter>(); };
  Play().WaitUntil(
      "the player's turn", [&] { return shooter() && shooter()->InputEnabled(); }, 40);
  Play().Wait(1);
  // Switched on before the tap, so that this one shot wins the level.
  shooter()->isWinCheatActivated = true;
  Play().TapAt({270, 300});
  // The win takes the player from level 12 to 13. It also earns 5 weekly points and raises the
  // team's level by one, checked below.
  Play().WaitUntil(
      "the level is on its board", [&] { return OnServer("PlayerLevel") == 13; }, 60);
  EXPECT_EQ(OnServer(kWeek), 5);
  EXPECT_EQ(teamLevel(), before + 1);
}

}  // namespace
}  // namespace game
