/*
 * Runs the game services against an HTTP server that answers from a folder, and checks what
 * outlasts a run of the game. Each Run builds the services anew, so a player or configuration that
 * returns has come from storage or from the server. SetUp points the host setting at the test's
 * server before the first run, and TearDown reloads the settings.
 */
#include "engine/device/Settings.h"
#include "engine/web/HttpServer.h"
#include "online/EmbeddedGameServices.h"
#include "online/server/ContentFolder.h"
#include "support/RunUntil.h"
#include "support/TestFolder.h"
#include "support/WorldTest.h"

namespace online {
namespace {

class EmbeddedGameServicesTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    engine::Settings::Set("GAME_SERVICES_HOST", server_->Address());
  }
  void TearDown() override {
    engine::Settings::Reload();
    WorldTest::TearDown();
  }

  template <class T>
  static T Await(engine::Task<T> task) {
    RunUntil([&] { return task.IsDone(); });
    return task.Result();
  }
  void Serve(const std::string& name, std::string_view text) {
    ASSERT_TRUE(engine::Files::Write(folder_.Path("server/RemoteConfig/" + name), text));
  }
  // What a new run of the game finds: its player and its configuration.
  std::pair<std::string, GameServices::Fetched> Run(const char* environment) {
    services_.emplace();
    Await(services_->Initialize(environment));
    // Even a stored account shows no player until the sign-in is through.
    EXPECT_EQ(services_->PlayerId(), "");
    Await(services_->SignInAnonymously());
    return {services_->PlayerId(), Await(services_->FetchConfiguration())};
  }

  // The order matters: the server's handler uses the content, which reads the folder, and members
  // are destroyed in reverse.
  engine::TestFolder folder_;
  ContentFolder content_{folder_.Path("server")};
  std::unique_ptr<engine::HttpServer> server_ = std::make_unique<engine::HttpServer>(
      [this](const engine::HttpRequest& request) { return content_.Answer(request); });
  std::optional<EmbeddedGameServices> services_;
};

TEST_F(EmbeddedGameServicesTest, KeepTheAccountAndTheLastConfiguration) {
  Serve("production.json", R"({"limit": 5 /* for now */})");
  auto [player, fetched] = Run("production");
  EXPECT_NE(player, "");
  EXPECT_TRUE(fetched.isFromServer);
  EXPECT_EQ(services_->Configuration()["limit"].AsInt(), 5);

  // An answer that isn't JSON leaves the last good configuration in use and counts as no failure.
  Serve("production.json", "<html>");
  auto [samePlayer, kept] = Run("production");
  EXPECT_EQ(samePlayer, player);
  EXPECT_FALSE(kept.isFromServer);
  EXPECT_EQ(kept.failure, "");
  EXPECT_EQ(services_->Configuration()["limit"].AsInt(), 5);

  // Each environment has its own account, and with no earlier configuration the failure is
  // reported.
  auto [otherPlayer, missing] = Run("staging");
  EXPECT_NE(otherPlayer, player);
  EXPECT_EQ(missing.failure, "HTTP status 404");
  EXPECT_EQ(services_->Configuration().Size(), 0u);

  services_.reset();
  ASSERT_TRUE(engine::Files::Write(folder_.Path("persistent/GameServices/staging.json"), "{\"playerId\": "));
  EXPECT_NE(Run("staging").first, otherPlayer);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("set aside")));
  EXPECT_TRUE(engine::Files::Exists(folder_.Path("persistent/GameServices/staging.json.broken")));

  Run("production");
  services_->ClearSessionToken();
  EXPECT_EQ(services_->PlayerId(), "");
  // Without a server, production lives on its kept configuration, while staging has none to fall
  // back on.
  server_.reset();
  auto [newPlayer, unreachable] = Run("production");
  EXPECT_NE(newPlayer, player);
  EXPECT_EQ(unreachable.failure, "");
  EXPECT_EQ(Run("staging").second.failure, "The server does not answer") << "hosts stay out of the log";
}

}  // namespace
}  // namespace online
