/*
 * Measures how much work single database statements do once the server holds thousands of players.
 * A listener on SQLite is registered before the server opens its database and notes each statement
 * that runs for too many steps. The crowd is written into the tables directly, after which
 * ordinary calls are made and the list of long statements has to stay empty. A second test fills
 * one player's list of friend requests beyond its limit.
 */
#include <sqlite3.h>

#include "engine/device/Settings.h"
#include "online/backend/service/Friends.h"
#include "online/server/Server.h"
#include "online/server/boards/Statistics.h"
#include "support/Crowd.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"

namespace online {
namespace {

using namespace engine;
using namespace testing;

// Collects the statements that take more than a fixed number of steps, in each database that is opened while
// it lives. A step is an instruction of the library's, so their number is the same on any machine.
class LongStatements {
 public:
  // Spread over the crowd's 5,000 players this is three steps for each, so a statement that visits
  // them all and does more than that with a row is caught.
  static constexpr int kMostSteps = 15'000;

  // Registration affects only connections opened from now on, so an instance has to exist before
  // the server opens its database. SQLite wants the function as one without parameters, hence the
  // cast, but calls it with the three that Watch takes.
  LongStatements() {
    found.clear();
    sqlite3_auto_extension(reinterpret_cast<void (*)()>(Watch));
  }
  ~LongStatements() { sqlite3_cancel_auto_extension(reinterpret_cast<void (*)()>(Watch)); }

  // Static because SQLite calls plain functions that are given no object here. The constructor
  // empties it, so nothing carries over from the test before.
  static inline std::vector<std::string> found;

 private:
  // The result goes back to SQLite, and anything but success would make the opening of the
  // database fail.
  static int Watch(sqlite3* file, char**, const sqlite3_api_routines*) {
    return sqlite3_trace_v2(file, SQLITE_TRACE_PROFILE, Note, nullptr);
  }
  static int Note(unsigned, void*, void* ended, void*) {
    // For a profile event SQLite passes the finished statement as the third argument.
    auto* statement = static_cast<sqlite3_stmt*>(ended);
    // The last argument resets the counter. Without it a prepared statement that is used again
    // would add up the steps of all its runs and pass the limit although each run is short.
    if (sqlite3_stmt_status(statement, SQLITE_STMTSTATUS_VM_STEP, 1) > kMostSteps)
      found.emplace_back(sqlite3_sql(statement));
    return 0;
  }
};

// All calls take turns, so none may go through what belongs to everybody, or through more of one player's
// than the server keeps.
class ManyPlayersTest : public WorldTest {
 protected:
  Json Ask(const std::string& call, Json::Object body, const std::string& ticket = {}) {
    return Json::Parse(server_
                           .Answer({.method = "POST",
                                    .path = "/backend/" + call,
                                    .headers = {{"Authorization", "Bearer " + ticket}},
                                    .body = Json::MakeObject(std::move(body)).Write()})
                           .body);
  }
  Json Run(const Crowd::Player& caller, const std::string& function, Json::Object parameter = {}) {
    return Ask("RunFunction", {{"name", function}, {"parameter", Json::MakeObject(std::move(parameter))}},
               caller.session.sessionTicket);
  }
  // Each id has a token of its own, as the server refuses one that stands for another id.
  Crowd::Player SignIn(const std::string& id) {
    const Json answer = Ask(
        "SignIn", {{"titleId", Settings::Get("BACKEND_TITLE_ID")},
                   {"createAccount", true},
                   {"credential", Json::MakeObject({{"value", id}, {"identityToken", id + "'s token"}})}});
    return {.id = answer["playerId"].AsText(), .session = FromJson<SessionContext>(answer["context"])};
  }

  // "P1" to "P5000".
  void AddCrowd() {
    crowd_.As("", [](PlayerCall& call) {
      // The recursive query counts from 1 to 5000 and makes a player of each number.
      call.db.Run(
          "WITH n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 5000) "
          "INSERT INTO players (id, entity_id, created, last_login) SELECT 'P' || i, 'E' || i, 0, 0 FROM n");
      // All get the same value, so a ranking cannot narrow the crowd down by score.
      call.db.Run(
          "INSERT INTO scores (kind, board, version, holder, negated, reached) "
          "SELECT 0, 'PlayerLevel', 1, id, -30, 0 FROM players WHERE id LIKE 'P%'");
      // The tag's length shifts the partner, so the two tags lead to different players: for P1,
      // "Accept" with six letters gives (1 + 6) % 5000 + 1 = P8, and "Request" with seven gives
      // P9. P4994 wraps around to P1, and nobody is paired with himself.
      for (const char* tag : {"Accept", "Request"})
        call.db.Run(
            "INSERT INTO friends (player, other, tag) SELECT id, 'P' || ((substr(id, 2) + length(?1)) % 5000 "
            "+ 1), ?1 "
            "FROM players WHERE id LIKE 'P%'",
            tag);
      call.db.Run(
          "INSERT INTO friend_lives (player, sender, sent) SELECT player, other, 0 FROM friends "
          "WHERE tag = 'Accept'");
    });
  }

  // Declared before the server, so that it already listens when the server's database is opened.
  LongStatements long_;
  TestFolder folder_;
  Server server_{{.folder = folder_.Path("server")}};
  Crowd crowd_{server_};
};

TEST_F(ManyPlayersTest, NoCallGoesThroughAllOfThem) {
  const Crowd::Player ann = SignIn("ann"), bob = SignIn("bob"), guest = SignIn("guest");
  AddCrowd();
  // Filling the tables takes long statements of its own, which must not count against the calls
  // below.
  LongStatements::found.clear();
  for (const Crowd::Player& asker : {guest, ann}) {
    Run(asker, "SendFriendRequest", {{"friendID", bob.id}});
    Run(bob, "AcceptFriend", {{"friendID", asker.id}});
    Run(bob, "SendLifeToFriend", {{"friendID", asker.id}});
    Run(asker, "SendLifeToFriend", {{"friendID", bob.id}});
  }
  // P7 belongs to the crowd and already has rows in the friends table.
  Run(guest, "SendFriendRequest", {{"friendID", "P7"}});
  EXPECT_EQ(Run(ann, "GetFriendsList")["result"]["FriendList"]["Friends"].Size(), 1u);
  EXPECT_EQ(Run(ann, "GetInboxMessages")["result"].Size(), 1u);
  const std::string team =
      Run(ann, "CreateClanFunction", {{"Name", "Foxes"}, {"CustomData", "{}"}})["result"].AsText();
  EXPECT_NE(team, "");
  Run(ann, "RemoveClan", {{"ClanID", team}});
  Run(ann, "BlockUser", {{"friendID", bob.id}});
  // The answers are dropped, as only the statements behind these calls matter.
  for (const char* call :
       {"GetStatistics", "GetLeaderboard", "GetLeaderboardAroundPlayer", "GetFriendLeaderboard"})
    Ask(call, {{"statistic", "PlayerLevel"}, {"count", 10}}, ann.session.sessionTicket);
  // On failure this prints the SQL of each statement that ran too long.
  EXPECT_THAT(LongStatements::found, IsEmpty());
}

TEST_F(ManyPlayersTest, OfACrowdThatAsksOneOfThemTheLastAreHeard) {
  AddCrowd();
  const Crowd::Player ann = SignIn("ann");
  // Sixty requests against a limit of fifty: the list ends with P60, so the newest request is kept
  // and earlier ones make way.
  for (int i = 1; i <= 60; ++i)
    crowd_.As("P" + std::to_string(i), [&](PlayerCall& call) {
      friends::SendRequest(call, Json::MakeObject({{"friendID", ann.id}}));
    });
  const Json requests = Run(ann, "GetFriendsList")["result"]["FriendList"]["Friends"];
  // Has to stop the test on failure, because the next line reads the fiftieth entry.
  ASSERT_EQ(requests.Size(), 50u);
  EXPECT_EQ(requests.At(49)["FriendPlayFabId"], "P60");
}

}  // namespace
}  // namespace online
