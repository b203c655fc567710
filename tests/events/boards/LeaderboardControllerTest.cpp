/*
 * Plays the score boards of the game against servers in the same process. The controller is tested
 * with both of its providers, chosen by the remote settings that StartWith serves before the game
 * starts: the tests with parameters run once for each, the others mostly with "VEZ". Await lets
 * the game run until a task is done and passes its result or failure on. Faults are switched on
 * with Spoil and off with Mend. Later tests deal with team points and kicks, and the last two with
 * helpers for retries and dates.
 */
#include "account/players/PfUserDataClass.h"
#include "account/teams/IGroupService.h"
#include "events/boards/LeaderboardController.h"
#include "events/boards/Utils.h"
#include "events/boards/VezLeaderboard.h"
#include "foundation/services/ServiceLocator.h"
#include "online/GameServices.h"
#include "online/backend/client/Backend.h"
#include "online/scores/ScoreBoards.h"
#include "online/server/Database.h"
#include "online/server/Server.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/challenges/ChallengeService.h"
#include "social/challenges/RankedChallenge.h"
#include "support/Crowd.h"
#include "support/GameTest.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Json;
using online::Crowd;
using online::Fault;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr char kBoard[] = "AreaChallenge_Village";
// The path under which the game asks for its settings. Serving it and refusing it must name the
// same one.
constexpr char kConfiguration[] = "RemoteConfig/production.json";

DateTime Utc(const char* text) {
  return *DateTime::Parse(text, engine::Zone::Utc);
}

// Reduces rows to their ranks, so that a test can state a window of the board as a list of
// numbers.
std::vector<int> RanksOf(const LeaderboardController::Rows& rows) {
  std::vector<int> ranks;
  for (const PlayerLeaderboardEntry& row : rows) ranks.push_back(row.rank);
  return ranks;
}

class ChallengeBoardsTest : public GameTest {
 protected:
  void StartWith(const std::string& provider, bool isOn = true) {
    // Has to happen before the start, as the provider is chosen from these settings.
    Serve(kConfiguration,
          Json::MakeObject({{"EnableNewLeaderboards", isOn},
                            {"ConfigData", Json::MakeObject({{"leaderboardProvider", provider}})}})
              .Write());
    StartToPlay();
  }
  template <class T>
  T Await(engine::Task<T> task) {
    Play().WaitUntil(
        "the answer", [&] { return task.IsDone(); }, 30);
    // Result() throws what the task failed with, which is why the tests can expect exceptions from
    // Await.
    return task.Result();
  }
  static LeaderboardController& Controller() { return *LeaderboardController::Instance(); }
  static ILeaderboardProvider& Provider() { return *Controller().LeaderboardProvider; }

  // The HTTP status of a score that is sent to the game services.
  int Post(const std::string& token, Json::Object changes) {
    // A valid score to begin with. The changes replace or add single fields, so a case names just
    // what is wrong with it.
    Json body = Json::MakeObject({{"environment", "production"}, {"board", kBoard}, {"score", 1}});
    for (auto& [name, value] : changes) body.Set(name, value);
    engine::HttpRequest request{.method = "POST", .path = "/scores/AddPlayerScore", .body = body.Write()};
    // The token is the player's id and a secret with a colon between them, as in "a:secret".
    request.headers.Add("Authorization", "Bearer " + token);
    // Asks the server directly, past the game's client, so that requests can be sent which the
    // game never would.
    return Servers().Answer(request).status;
  }
};

class ControllerOfEitherProviderTest : public ChallengeBoardsTest,
                                       public testing::WithParamInterface<const char*> {
 protected:
  void SetUp() override {
    AllowErrors("PfLeaderboard");
    StartWith(GetParam());
  }
  // The comparison with a std::string compares the text. Two char pointers would compare
  // addresses.
  bool IsGameServices() const { return GetParam() == std::string("VEZ"); }
  // With 100, 200 and so on.
  void AddRivals(int count) {
    // Rival 1 gets 100 points and rival 110 gets 11,000, so the last one added leads the board.
    // The scores go in by the way that the current provider reads.
    for (int i = 1; i <= count; ++i) {
      const std::string name = "Rival" + std::to_string(i);
      if (IsGameServices())
        ASSERT_EQ(Post(name + ":secret", {{"score", 100 * i}, {"playerName", name}}), 200);
      else
        Crowd(Servers()).AddPlayer({.name = name, .statistics = {{kBoard, 100 * i}}});
    }
  }
};
INSTANTIATE_TEST_SUITE_P(, ControllerOfEitherProviderTest, testing::Values("VEZ", "PlayFab"));

TEST_P(ControllerOfEitherProviderTest, ScoresAddUpAndAreReadAroundThePlayer) {
  AddRivals(110);
  EXPECT_EQ(Await(Controller().GetLeaderboard(kBoard))->size(), 20u) << "The top, for who has no score";
  // A player without a score has no rank, and that is reported as a failure, not as a number.
  EXPECT_THROW(Await(Provider().GetPlayerRank(kBoard)), std::runtime_error);

  // 300 and 250 add up to 550. The 105 rivals from 600 upwards are ahead, so the player is at rank
  // 106, with three rows on either side: 103 to 109.
  Await(Controller().AddScore(kBoard, 300));
  Await(Controller().AddScore(kBoard, 250));
  ASSERT_TRUE(Await(Controller().LoadLeaderboardScores(kBoard)));
  EXPECT_THAT(RanksOf(*Await(Controller().GetLeaderboard(kBoard))),
              ElementsAre(103, 104, 105, 106, 107, 108, 109));
  // Index 3 is the middle of the seven rows, which is the player's own. Index 7 lies just past the
  // end and gives nothing.
  const PlayerLeaderboardEntry own = *Controller().GetEntryAroundPlayer(3);
  EXPECT_EQ(own.score, 550);
  EXPECT_NE(own.playerName, "");
  EXPECT_EQ(Await(Controller().GetPlayerNameScore()), own.playerName);
  EXPECT_FALSE(Controller().GetEntryAroundPlayer(7));

  // The total becomes 10,950, behind rival 110 with 11,000 and ahead of rival 109 with 10,900. At
  // rank 2 there is one row above, so the window goes down to rank 7 to have seven again, and the
  // player is at index 1.
  Await(Controller().AddScore(kBoard, 10'400));
  Await(Controller().RefreshBrunkoChallengeAroundPlayer(kBoard));
  EXPECT_EQ(Controller().GetEntryAroundPlayer(1)->score, 10'950);
  EXPECT_EQ(Controller().GetEntryAroundPlayer(6)->rank, 7) << "Near the top, more rows come from below";
  Await(Controller().RefreshPodium());
  EXPECT_THAT(RanksOf(Controller().GetPodiumEntries()), ElementsAre(1, 2, 3));
  EXPECT_EQ(Controller().GetPodiumEntry(0)->playerName, "Rival110");

  // Leaves out the first 109 of 111 rows, so two are left although 20 were asked for. The total is
  // the whole board's with one provider and the number of rows returned with the other.
  const PlayerLeaderboardScoresPage last = Await(Provider().GetScores(kBoard, 109, 20));
  EXPECT_THAT(RanksOf(last.entries), ElementsAre(110, 111));
  EXPECT_EQ(last.total, IsGameServices() ? 111 : 2);
}

TEST_P(ControllerOfEitherProviderTest, AResetEmptiesTheBoardAndKeepsTheFinalRank) {
  AddRivals(2);
  // 150 lies between the rivals' 100 and 200, which makes rank 2. This is the rank to be found
  // again after the reset.
  Await(Controller().AddScore(kBoard, 150));
  const std::string version = *Await(Controller().GetChallengeLeaderboardVersion(kBoard));
  const DateTime reset = Await(Controller().GetLeaderboardReset(kBoard));
  EXPECT_EQ(reset, Utc("2027-03-02T21:15:00Z"));
  // The id holds the board, the time of its reset and its version. The brackets make a std::string
  // first, since two C strings can't be added.
  const std::string id = kBoard + ("_" + reset.Format(engine::kRoundTripPattern)) + "_V" + version;
  VuvavedSaveService::Instance()->playerData.activeAreaChallengeId = id;
  // At level 500 the zone would be another one. The board must still be that of the challenge the
  // player has joined, as told by the id.
  VuvavedSaveService::Instance()->playerData.lastLevelCompleted = 500;
  EXPECT_EQ(Controller().AreaBoardKey(), kBoard);
  EXPECT_EQ(Controller().GetAreaChallengeZoneByPlayerLevel(), "AreaChallenge_Theater");

  Quit();
  // Nine days take in two of the weekly resets, so the version rises by two, say from 4 to 6.
  Pass(engine::TimeSpan::FromDays(9));
  StartToPlay();
  EXPECT_EQ(Await(Controller().GetChallengeLeaderboardVersion(kBoard)),
            std::to_string(std::stoi(version) + 2));
  EXPECT_THAT(Await(Provider().GetScores(kBoard)).entries, IsEmpty());
  EXPECT_FALSE(Await(Provider().GetPlayerScore(kBoard)));
  // The current board is empty, but the old version can still be asked for. The id kept in the
  // save tells which one that was.
  EXPECT_EQ(Await(Provider().GetPlayerRank(kBoard, LeaderboardController::VersionOf(id))), 2);
}

TEST_P(ControllerOfEitherProviderTest, AFailedCallIsNeverTakenForNoScore) {
  Await(Controller().AddScore(kBoard, 5));
  for (Fault fault : {Fault::Refuse, Fault::Garble}) {
    // One fault refuses the calls, the other garbles the answers. Neither may look like a player
    // without a score.
    Spoil(fault);
    EXPECT_THROW(Await(Provider().GetPlayerScore(kBoard)), std::runtime_error);
    // Adds 0, so that the final check for 5 holds even if the call had an effect before it failed.
    EXPECT_THROW(Await(Controller().AddScore(kBoard, 0)), std::runtime_error);
    EXPECT_THAT(
        Await(Provider().GetLeaderboardAroundPlayer(kBoard)).value_or(PlayerLeaderboardScores()).entries,
        IsEmpty());
    EXPECT_FALSE(Await(Controller().GetChallengeLeaderboardVersion(kBoard)));
    EXPECT_FALSE(Await(Controller().GetLeaderboardReset(kBoard)));
    EXPECT_FALSE(Await(Controller().GetPlayerNameScore()));
    Mend();
  }
  EXPECT_EQ(Await(Provider().GetPlayerScore(kBoard))->score, 5);
}

TEST_P(ControllerOfEitherProviderTest, AFailedReadKeepsTheRowsOfTheLastOne) {
  AddRivals(5);
  using Refresh = engine::Task<> (LeaderboardController::*)(std::string);
  // Pointers to the two refresh methods let the same check run for either board's window.
  const Refresh brunkos = &LeaderboardController::RefreshBrunkoChallengeAroundPlayer;
  const auto expectRowsAfterFailure = [&](Refresh refresh, const std::string& call, int after) {
    // A good read comes first, so that there are rows which the failed one could lose.
    Await((Controller().*refresh)(kBoard));
    Await(Controller().RefreshPodium());
    const std::vector<int> rows = RanksOf(*Await(Controller().GetLeaderboard(kBoard)));
    ASSERT_THAT(rows, testing::Contains(5));
    // The fault hits the named call after letting the given number of them through. With 1, the
    // first read succeeds and the second one fails.
    Spoil(Fault::Refuse, {.call = call, .after = after});
    try {
      Await((Controller().*refresh)(kBoard));
      Await(Controller().RefreshPodium());
    } catch (const std::runtime_error&) {
      // One of the providers tells, the other doesn't.
    }
    Mend();
    EXPECT_EQ(RanksOf(Await(Controller().GetLeaderboard(kBoard)).value_or(LeaderboardController::Rows())),
              rows)
        << call;
    EXPECT_THAT(RanksOf(Controller().GetPodiumEntries()), ElementsAre(1, 2, 3)) << call;
  };
  // Without a score the player sees the top of the board, which is read by another call than the
  // window around a player.
  expectRowsAfterFailure(brunkos, IsGameServices() ? "GetScores" : "GetLeaderboard", 0);
  // With 250 the player stands at rank 4 among the rivals' 100 to 500, so rows 1 to 6 exist and
  // rank 5 is in the window again.
  Await(Controller().AddScore(kBoard, 250));
  // The player's own row is read by the same call, before its neighbours.
  const std::string around = IsGameServices() ? "GetPlayerRange" : "GetLeaderboardAroundPlayer";
  expectRowsAfterFailure(brunkos, around, 1);
  expectRowsAfterFailure(&LeaderboardController::RefreshAreaChallengeAroundPlayer, around, 1);
}

TEST_F(ChallengeBoardsTest, EveryZoneHasABoardWithTheGameServices) {
  StartWith("VEZ");
  ASSERT_EQ(Controller().areaChallengeList->Items.size(), 8u);
  // A zone without a board would show up here as a missing reset, with its name in the message.
  for (const AreaChallengeData& area : Controller().areaChallengeList->Items)
    EXPECT_TRUE(Await(Controller().GetLeaderboardReset(area.zone))) << area.zone;
  EXPECT_TRUE(Await(Controller().GetLeaderboardReset("BrunkosChallenge")));
  EXPECT_NE(Controller().GetBrunkoChallengeZoneByPlayerLevel(), "");
}

TEST_F(ChallengeBoardsTest, PortraitsTravelWithScoresAndBadOnesSpoilNothing) {
  StartWith("VEZ");
  const auto post = [this](const char* player, int score, const char* metadata) {
    Post(player + std::string(":secret"), {{"score", score}, {"metadata", Json::Parse(metadata)}});
  };
  // Shield 2, frame 1 and avatar 5 give 215 in the rows below, and the id in the metadata, B1,
  // replaces the sender's. The next two can't be read as portraits and count as none, under the
  // sender's own id. The last has only an avatar, and its empty id is passed over.
  post("a", 40,
       R"({"PlayerBaseShield": "2", "PlayerBaseAvatar": "5", "PlayerFrameShield": "1", "PlayerId": "B1"})");
  post("b", 30, R"({"PlayerBaseShield": "2", "PlayerBaseAvatar": "five", "PlayerId": "B2"})");
  post("c", 20, "[7]");
  post("d", 10, R"({"PlayerBaseAvatar": "3", "PlayerId": ""})");
  // emplace() creates an empty dictionary first, and the entry is then added to it. B1 is the id
  // from the metadata, so the row is recognised as a friend's only if that id was taken over.
  PfUserDataClass::AcceptedFriendDictionary->emplace().emplace("B1", PfFriendInfo());
  // The player's row ends up as 647: background 6, frame 4 and avatar 7.
  PfUserDataClass::SetPlayerAvatar(7, 4, 6);

  // The first read fails, which puts the player on the board.
  Spoil(Fault::Refuse, {.service = "scores", .times = 1});
  engine::Task<PlayerLeaderboardScoresPage> page = Provider().GetScores(kBoard);
  std::vector<std::string> rows;
  // Packs the three indices into one number and adds the two marks, so that a whole row can be
  // compared as one string.
  for (const PlayerLeaderboardEntry& row : Await(page).entries)
    rows.push_back(row.playerID + " " +
                   std::to_string(row.backgroundIndex * 100 + row.frameIndex * 10 + row.avatarIndex) +
                   (row.isFromFriendView ? " friend" : "") + (row.isPlayer ? " own" : ""));
  EXPECT_THAT(rows,
              ElementsAre("B1 215 friend", "b 0", "c 0", "d 3", PfUserDataClass::PlayerId() + " 647 own"));

  // No score is added after the change, and still the next read must show the new avatar. The
  // player has the lowest score and therefore the last row.
  PfUserDataClass::SetPlayerAvatar(8, 4, 6);
  EXPECT_EQ(Await(Provider().GetScores(kBoard)).entries.back().avatarIndex, 8);
}

TEST_F(ChallengeBoardsTest, TheGameServicesTakeOnlyAPlayersOwnScore) {
  StartWith("VEZ");
  Await(Controller().AddScore(kBoard, 5));
  const std::string player = online::GameServices::Instance().PlayerId();
  // A wrong secret, an empty one and a token without a colon are all refused with 401, before the
  // score matters.
  EXPECT_EQ(Post(player + ":guessed", {}), 401);
  EXPECT_EQ(Post(player + ":", {}), 401);
  EXPECT_EQ(Post(player, {}), 401);
  // From here on the token is fine and the content isn't: an unknown board gives 404, while an
  // unknown environment, a score that is no number and metadata of 2000 characters give 400.
  EXPECT_EQ(Post("a:secret", {{"board", "PlayerLevel"}}), 404);
  EXPECT_EQ(Post("a:secret", {{"environment", "mine"}}), 400);
  EXPECT_EQ(Post("a:secret", {{"score", "many"}}), 400);
  EXPECT_EQ(Post("a:secret", {{"metadata", std::string(2000, 'x')}}), 400);
  EXPECT_EQ(Post("a:secret", {{"environment", "staging"}}), 200);
  EXPECT_EQ(Post("a:secret", {{"session", "guessed"}}), 401);
  // Eve's session is real, but it belongs to her. Naming the player among the others is accepted
  // as a request and must take nothing from the player's row, as the check at the end shows.
  const std::string eve = Crowd(Servers()).AddPlayer({"eve"}).session.sessionTicket;
  EXPECT_EQ(Post("a:secret", {{"session", eve}, {"others", Json::MakeArray({player})}}), 200);

  // The game signs in again by itself.
  Servers().GetDatabase().Transact([](online::Transaction& db) { db.Run("DELETE FROM sessions"); });
  const PlayerLeaderboardScoresPage page = Await(Provider().GetScores(kBoard));
  ASSERT_EQ(page.total, 2);
  EXPECT_EQ(page.entries[0].score, 5);
  EXPECT_TRUE(page.entries[0].isPlayer);
}

TEST_F(ChallengeBoardsTest, WithoutAProviderNothingIsSent) {
  // Expects that no provider is running, that the calls still end properly, and that none of them
  // reaches a server of scores. The requests of the start are taken away first, so that only those
  // of the calls are examined.
  const auto expectSilence = [this] {
    EXPECT_FALSE(Controller().Initialized);
    TakeRequests();
    Await(Controller().AddScore(kBoard, 5));
    Await(Controller().RefreshPodium());
    Await(Controller().RefreshBrunkoChallengeAroundPlayer(kBoard));
    EXPECT_FALSE(Await(Controller().GetLeaderboard(kBoard)));
    EXPECT_THROW(Await(RankedChallenge::Brunko().LookUpPlayer({})), std::runtime_error);
    EXPECT_THAT(TakeRequests(),
                testing::Not(testing::Contains(testing::ContainsRegex("scores|Statistics|Leaderboard"))));
    Quit();
  };
  // There are three ways to be without a provider: the new boards are switched off, the provider's
  // name is unknown, or the settings can't be loaded.
  StartWith("VEZ", false);
  expectSilence();
  StartWith("Firebase");
  expectSilence();

  // Another device, so that settings kept from the starts before can't stand in for the refused
  // ones.
  UseDevice("tablet");
  AllowErrors("Error loading remote settings");
  Spoil(Fault::Refuse, {.service = "content", .call = kConfiguration});
  StartToPlay();
  expectSilence();
}

TEST_F(ChallengeBoardsTest, PointsCountForTheTeamUntilThePlayerLeaves) {
  StartWith("VEZ");
  // Looks the service up at each use, since the game is restarted in between and a kept pointer
  // would belong to the earlier run.
  const auto service = [] {
    return &static_cast<ChallengeService&>(ServiceLocator::Instance().GetService<IChallengeService>());
  };
  // These points come before there is a team. They must not turn up in it later, which is why the
  // member has 9 at the end and not 12.
  service()->UpdateGroupScore(3);
  service()->UpdateMemberScore(3);
  Crowd crowd(Servers());
  const Crowd::Team team = crowd.AddTeam({.name = "Foxes"});
  crowd.Join(team.id, PfUserDataClass::PlayerId());
  Quit();
  StartToPlay();
  Play().Wait(1);
  const auto pointsOf = [&](const std::string& player) {
    // The updates are sent without a task to wait for, so the game runs for a moment before the
    // points are read.
    Play().Wait(0.5);
    return Await(service()->GetGroupMemberScore(player));
  };
  // The team's points are read from its first member. The value is raised to at least 0, as a
  // member without points may be reported with a negative number.
  const int before = std::max(0, pointsOf(team.members[0].id));

  // Points won count for the team and points lost aren't taken off: 20 from the board and 2 from
  // the direct update make 22, not 17.
  Await(Controller().AddScore(kBoard, 20));
  Await(Controller().AddScore(kBoard, -5));
  service()->UpdateGroupScore(2);
  service()->UpdateMemberScore(4);
  service()->UpdateMemberScore(5);
  EXPECT_EQ(pointsOf(team.members[0].id), before + 22);
  EXPECT_EQ(pointsOf(PfUserDataClass::PlayerId()), 9);

  ServiceLocator::Instance().GetService<IGroupService>().LeaveClan(
      team.id, [](const LeaveClanResult& result) { EXPECT_TRUE(result.IsSuccess) << result.Error.Message; });
  Play().Wait(2);
  // Leaving must clear the player's own copy of team and members, so that the update below finds
  // no team to count for.
  EXPECT_EQ(*PfUserDataClass::ClanData, ClanData());
  EXPECT_EQ(*PfUserDataClass::ClanMembers, std::vector<ClanMember>());
  TakeRequests();
  service()->UpdateGroupScore(2);
  EXPECT_THAT(Await(service()->GetGroupLeaderboard()), IsEmpty());
  Play().Wait(0.5);
  EXPECT_THAT(TakeRequests(), testing::Not(testing::Contains(testing::HasSubstr("backend"))));
}

TEST_F(ChallengeBoardsTest, TheTeamsOwnersAreReadWithTheirPointsAndOnlyAnAnswerClearsTheRows) {
  StartWith("VEZ");
  Crowd crowd(Servers());
  // GroupIndex decides who is listed: Owner and Rival have one above 0, while Loner has 0 and is
  // missing below despite 90 points.
  const Crowd::Player owner = crowd.AddPlayer({.name = "Owner", .statistics = {{"GroupIndex", 1}}});
  const std::string team = crowd.AddTeam({.name = "Foxes"}).id;
  crowd.Join(team, owner.id, 2);
  crowd.Join(team, PfUserDataClass::PlayerId());
  crowd.AddPlayer({.name = "Rival", .statistics = {{"GroupIndex", 2}, {"MemberGroupScore", 70}}});
  crowd.AddPlayer({.name = "Loner", .statistics = {{"GroupIndex", 0}, {"MemberGroupScore", 90}}});
  Quit();
  StartToPlay();
  Play().Wait(1);
  auto& service = static_cast<ChallengeService&>(ServiceLocator::Instance().GetService<IChallengeService>());
  service.UpdateGroupScore(3);
  Play().Wait(0.5);
  // Collected by name, so that the check doesn't depend on the order. The player's 3 points for
  // the team appear in the owner's row.
  std::map<std::string, int> points;
  for (const PlayerLeaderboardEntry& row : Await(service.GetGroupLeaderboard()))
    points[row.playerName] = row.score;
  EXPECT_EQ(points, (std::map<std::string, int>{{"Owner", 3}, {"Rival", 70}}));

  // A row left from an earlier read. A refused read must keep it, and the first real answer must
  // remove it.
  service.playerEntries.emplace_back();
  Spoil(Fault::Refuse);
  Await(service.FetchAndInstantiateClanEntries({}));
  EXPECT_EQ(service.playerEntries.size(), 1u);
  Mend();
  Await(service.FetchAndInstantiateClanEntries({}));
  EXPECT_THAT(service.playerEntries, IsEmpty());
  service.playerEntries.emplace_back();
  Await(service.FetchAndInstantiateClanMemberEntries({}));
  EXPECT_THAT(service.playerEntries, IsEmpty());
}

TEST_F(ChallengeBoardsTest, AKickStopsWhenTheMemberIsNotOut) {
  StartWith("VEZ");
  Crowd crowd(Servers());
  const Crowd::Team team = crowd.AddTeam({.name = "Foxes"});
  crowd.Join(team.id, PfUserDataClass::PlayerId(), static_cast<int>(ClanRole::Admin));
  IGroupService& groups = ServiceLocator::Instance().GetService<IGroupService>();
  AllowErrors("");
  // Collects each report of the callback in a list, so that a missing or doubled one fails the
  // test just like a wrong one.
  const auto kick = [&](const Crowd::Player& member) {
    std::vector<bool> reports;
    groups.KickPlayerFromClan(team.id, member.entity.id, member.id,
                              [&](bool isOut) { reports.push_back(isOut); });
    Play().Wait(2);
    return reports;
  };

  Play().Wait(1);
  TakeRequests();
  // The first member can't be removed by this player. Exactly one request to the backend shows
  // that nothing more is tried after the refusal.
  EXPECT_THAT(kick(team.members[0]), ElementsAre(false));
  EXPECT_THAT(TakeRequests(), testing::Contains(testing::HasSubstr("backend")).Times(1));
  EXPECT_THAT(kick(team.members[2]), ElementsAre(true));
  std::size_t members = 0;
  groups.GetClanMembers(team.id,
                        [&](const GetClanMembershipsResult& result) { members = result.Members.size(); });
  Play().Wait(1);
  // The one who was refused is still in, the other is out, and the player makes up the third.
  EXPECT_EQ(members, 3u);
}

TEST_F(ChallengeBoardsTest, ARateLimitOfUpToAMinuteIsWaitedOutOnce) {
  Start("");
  int tries = 0;
  bool fails = false;
  // The job answers at once and counts its calls, so the test can tell waiting from trying.
  const auto retry = [&](int seconds) {
    return Utils::RetryEconomyFunction<int>(
        [&] {
          engine::TaskSource<int> answer;
          ++tries;
          fails ? answer.Fail(std::make_exception_ptr(std::runtime_error("still busy"))) : answer.Set(7);
          return answer.GetTask();
        },
        seconds);
  };
  // 61 seconds are too long to wait for. The result is 0 and the job isn't run at all, as the
  // count of 0 below confirms.
  EXPECT_EQ(Await(retry(61)), 0);
  const DateTime start = DateTime::Now();
  const engine::Task<int> patient = retry(60);
  // After 37.2 of the 60 seconds nothing has been tried yet. The elapsed time is reported in steps
  // of ten, so 37 falls into 30 to 40. A start that lies in the future gives "N/A".
  Play().Wait(37.2);
  EXPECT_EQ(tries, 0);
  EXPECT_EQ(Utils::GetElapsedTimeRange(start), "[30, 40) seconds");
  EXPECT_EQ(Utils::GetElapsedTimeRange(start + engine::TimeSpan::FromHours(1)), "N/A");
  EXPECT_EQ(Await(patient), 7);
  fails = true;
  // The try after the wait fails and isn't repeated: the count goes from 1 to 2, the result is 0
  // and the error is logged.
  EXPECT_EQ(Await(retry(1)), 0);
  EXPECT_EQ(tries, 2);
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("still busy")));
}

TEST(BrunkosChallengeKind, ChangesOnTuesdayNightsAndWithTheMonth) {
  // January 2, 2024 is a Tuesday, and the kind changes between 22:14 and 22:15. February 1 is a
  // Thursday, so the change at its first minute comes from the month alone. The last rows check
  // dates late in the year.
  const std::pair<const char*, const char*> kKinds[] = {
      {"2024-01-01T23:00:00", "GreenBubbles"},  {"2024-01-02T22:14:00", "GreenBubbles"},
      {"2024-01-02T22:15:00", "PurpleBubbles"}, {"2024-01-02T23:05:00", "PurpleBubbles"},
      {"2024-01-31T12:00:00", "OrangeBubbles"}, {"2024-02-01T00:00:00", "PurpleBubbles"},
      {"2024-10-01T08:00:00", "PurpleBubbles"}, {"2024-12-31T23:59:00", "GreenBubbles"}};
  for (const auto& [date, kind] : kKinds)
    EXPECT_EQ(BrunkoChallengeListWrapper::GetBrunkoChallengeByDate(Utc(date)),
              std::string("BrunkosChallenge_") + kind)
        << date;
}

}  // namespace
}  // namespace game
