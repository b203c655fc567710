/*
 * Overwrites or cuts off parts of a real database file and checks what can be rescued. SetUp fills
 * a server, closes it and keeps the bytes of the database and its outline. Damage writes those
 * bytes back with one page replaced, so each trial starts from the same state. Some tests call
 * SalvageDatabase directly, others start a server on the damaged file and sign the players in
 * again. The server has to be closed before its file is changed.
 */
#include <sys/resource.h>

#include <csignal>
#include <fstream>
#include <random>

#include "engine/machine/Settings.h"
#include "online/server/DatabaseFile.h"
#include "online/server/DatabaseSalvage.h"
#include "online/server/Server.h"
#include "support/Crowd.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"

namespace online {
namespace {

using namespace engine;

// Has to equal the page size of the database, since Damage finds a page by multiplying with it.
constexpr std::size_t kPage = 4096;
constexpr int kPlayers = 60;

// A server with players, whose database loses one page.
class DamagedPagesTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    Start();
    Crowd crowd(*server_);
    for (int i = 0; i < kPlayers; ++i) {
      const std::string id = "player " + std::to_string(i);
      // The server chooses the player id, and the map keeps it for comparison after the damage.
      players_[id] = SignIn(id);
      server_->GetDatabase().Transact([&](Transaction& db) {
        // Long rows spread the data over many pages, so that losing one page costs only a small
        // share.
        db.Run("INSERT INTO table_rows VALUES ('PlayerData', '', ?, 0, ?)", id, std::string(600, 'x'));
        db.Run("INSERT INTO passwords VALUES (?, 'hash', ?)", id, players_[id]);
        db.Run("INSERT INTO friends (player, other, tag) VALUES (?, ?, 'Accept')", players_[id],
               players_["player 0"]);
      });
    }
    crowd.AddTeams(5);
    // Closing the server first lets the files be read while nothing writes to them.
    server_.reset();
    whole_ = *Files::ReadText(file_);
    outline_ = *Files::ReadText(file_ + ".outline");
  }

  void Start() { server_.emplace(ServerOptions{.folder = folder_.Path("server")}); }
  // Sign-in creates missing accounts, so a player who was lost would get a new id instead of an
  // error. Only comparing ids reveals the loss.
  std::string SignIn(const std::string& id) {
    const Json body = Json::MakeObject(
        {{"titleId", Settings::Get("BACKEND_TITLE_ID")},
         {"createAccount", true},
         {"credential", Json::MakeObject({{"value", id}, {"identityToken", "token of " + id}})}});
    const HttpAnswer answer =
        server_->Answer({.method = "POST", .path = "/backend/SignIn", .body = body.Write()});
    return Json::Parse(answer.body)["playerId"].AsText();
  }
  // Pages count from 0 here, while SQLite counts from 1. The replacement must be exactly one page
  // long, or everything behind it would shift.
  void Damage(std::size_t page, const std::string& with) {
    std::string damaged = whole_;
    damaged.replace(page * kPage, kPage, with);
    // Without waiting for the disk, as Files does.
    std::ofstream(file_, std::ios::binary) << damaged;
    // A server started in between may have changed the outline, and one test deletes it, so it is
    // put back as well.
    std::ofstream(file_ + ".outline", std::ios::binary) << outline_;
  }

  TestFolder folder_;
  const std::string file_ = folder_.Path("server/server.db");
  std::optional<Server> server_;
  std::map<std::string, std::string> players_;
  std::string whole_, outline_;
};

TEST_F(DamagedPagesTest, TakesNothingOfWhoTheyAreAndLittleElse) {
  constexpr Sql kWhoTheyAre =
      "SELECT (SELECT count(*) FROM players) + (SELECT count(*) FROM credentials) + (SELECT count(*) FROM "
      "passwords) + "
      "(SELECT count(*) FROM password_salt) + (SELECT count(*) FROM identity_tokens) + (SELECT count(*) FROM "
      "friends) + "
      "(SELECT count(*) FROM teams) + (SELECT count(*) FROM team_members) + (SELECT count(*) FROM scores)";
  std::mt19937 random(1);
  std::string noise(kPage, '\0');
  for (char& byte : noise) byte = static_cast<char>(random());
  const std::string rescued = folder_.Path("rescued.db");
  const auto countWho = [&] { return DatabaseFile(rescued).Run(kWhoTheyAre).at(0).Int(0); };
  // The undamaged file gives the yardstick for every damaged one.
  const int all = SalvageDatabase(file_, rescued);
  const std::int64_t who = countWho();
  // Sixty players with more than five rows each on average make over 300, so the later comparison
  // cannot pass on empty tables.
  EXPECT_GT(who, 5 * kPlayers);
  for (std::size_t page = 0; page < whole_.size() / kPage; ++page) {
    // Even pages become noise and odd ones zeros, as unreadable and blank pages can fail in
    // different ways.
    Damage(page, page % 2 == 0 ? noise : std::string(kPage, '\0'));
    Files::Delete(rescued);
    EXPECT_GT(SalvageDatabase(file_, rescued), all * 0.9) << page;
    EXPECT_EQ(countWho(), who) << page;
  }
}

TEST_F(DamagedPagesTest, AFileThatWasCutShortKeepsWhatIsLeftOfIt) {
  const std::string rescued = folder_.Path("rescued.db");
  const int all = SalvageDatabase(file_, rescued);
  // The cut at six tenths need not fall on a page boundary.
  std::ofstream(file_, std::ios::binary) << whole_.substr(0, whole_.size() * 6 / 10);
  Files::Delete(rescued);
  EXPECT_GT(SalvageDatabase(file_, rescued), all / 5);
}

TEST_F(DamagedPagesTest, WithoutRoomForARescueTheDiskIsLeftToTheSaves) {
  Damage(0, std::string(kPage, '\0'));
  // Writing past the file size limit raises this signal, which would end the test program.
  // Ignored, it lets the write fail with an error instead.
  const auto old = signal(SIGXFSZ, SIG_IGN);
  rlimit usual;
  getrlimit(RLIMIT_FSIZE, &usual);
  // Half the size of the database leaves too little room for a full copy. Only the soft limit
  // drops, because an ordinary process could not raise the hard one again.
  const rlimit small{whole_.size() / 2, usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  EXPECT_THROW(Database(file_).Transact([](Transaction&) {}), DatabaseError);
  setrlimit(RLIMIT_FSIZE, &usual);
  signal(SIGXFSZ, old);
  EXPECT_THAT(Files::List(folder_.Path("server")),
              testing::Each(testing::Not(testing::HasSubstr("rescued"))));
}

TEST_F(DamagedPagesTest, TheServerStartsWithoutTheOutlineToo) {
  constexpr Sql kVersions = "SELECT rootpage FROM sqlite_schema WHERE name = 'schemas'";
  // Has to be read while the file is still whole. SQLite numbers root pages from 1, hence the page
  // - 1 below.
  const std::int64_t versions = DatabaseFile(file_).Run(kVersions).at(0).Int(0);
  for (const std::int64_t page : {std::int64_t{1}, versions}) {
    Damage(page - 1, std::string(kPage, '\0'));
    Files::Delete(file_ + ".outline");
    Start();
    // Any id will do here: without the outline, the test asks only that sign-in works, not that
    // the player is the same.
    EXPECT_NE(SignIn("player 1"), "") << page;
    server_.reset();
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("set aside")));
  }
}

TEST_F(DamagedPagesTest, LeavesThePlayersWhoTheyAre) {
  Start();
  std::vector<Row> roots;
  server_->GetDatabase().Transact([&](Transaction& db) {
    roots = db.All(
        "SELECT 1 UNION SELECT rootpage FROM sqlite_schema WHERE name IN "
        "('schemas', 'players', 'credentials', 'identity_users', 'identity_tokens', 'password_salt')");
  });
  // Page 1 and the roots of six tables make seven. Fewer would mean that a table name no longer
  // matches.
  ASSERT_EQ(roots.size(), 7u);
  for (const Row& root : roots) {
    server_.reset();
    Damage(root.Int(0) - 1, std::string(kPage, '\0'));
    Start();
    // The check reads through the whole file, and the error thrown by hand reports damage from
    // inside a transaction even if the reading itself did not fail. The sign-ins that follow must
    // still return the old ids.
    EXPECT_THROW(server_->GetDatabase().Transact([](Transaction& db) {
      db.All("PRAGMA integrity_check");
      throw DatabaseError(DatabaseError::Kind::Damaged, "seen");
    }),
                 DatabaseError);
    for (const auto& [id, player] : players_) EXPECT_EQ(SignIn(id), player) << root.Int(0);
    // An empty list passes too, so the damage need not be logged, but whatever is logged must
    // speak of data carried over.
    EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("carried over")));
  }
}

}  // namespace
}  // namespace online
