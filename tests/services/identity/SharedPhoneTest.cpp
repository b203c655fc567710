#include <filesystem>

#include "engine/files/Files.h"
#include "online/identity/client/Identity.h"
#include "online/server/Database.h"
#include "online/server/Server.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/FirebaseManager.h"
#include "social/players/PfUserDataClass.h"
#include "social/players/SentRequests.h"
#include "support/GameTest.h"
#include "support/TestFolder.h"

namespace game {
namespace {

using online::Fault;

// Players who take turns on one phone. The games platform knows each by an account.
class SharedPhoneTest : public GameTest {
 protected:
  SharedPhoneTest() { AllowErrors(""); }

  // An evening, in which the player earns something. Answers how much they have then, which is -1 where coins
  // and boosters differ.
  int Spend(const std::string& player, int earned, bool isOnline = true) {
    Device().isOnline = isOnline;
    Device().settings["GAMES_PLATFORM_PLAYER"] = player;
    StartToPlay();
    VuvavedPlayerData& record = *VuvavedSaveService::Record();
    record.AddCoins(100 * earned);
    record.boosterInventory.Add(BoosterType::SuperFill, earned);
    record.StampBoosterInventory();
    VuvavedSaveService::Instance()->Save(true);
    Play().WaitUntil(
        "the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; }, 60);
    user_ = online::Identity::Instance()->CurrentUserId();
    name_ = *PfUserDataClass::PlayerName;
    const int boosters = record.boosterInventory.GetQuantity(BoosterType::SuperFill);
    const bool isEven = record.GetCoins() == 100 * boosters;
    Quit();
    return isEven ? boosters : -1;
  }

  // By the back-end's names.
  std::set<std::string> RankedPlayers() { return RankedPlayers(Servers()); }
  static std::set<std::string> RankedPlayers(online::Server& server) {
    std::set<std::string> players;
    server.GetDatabase().Transact([&](online::Transaction& db) {
      for (const online::Row& row : db.All("SELECT holder FROM scores WHERE kind = 0"))
        players.insert(row.Text(0));
    });
    return players;
  }

  std::string user_, name_;  // Of the last evening.
};

TEST_F(SharedPhoneTest, ANewcomersFirstEveningWithoutANetworkLeavesEachPlayerTheirOwnGame) {
  for (const bool isOwnerOnline : {true, false}) {
    const std::string name = isOwnerOnline ? "1" : "2", pia = "pia" + name, eve = "eve" + name;
    SCOPED_TRACE(name);
    UseDevice(name);
    EXPECT_EQ(Spend(pia, 1, isOwnerOnline), 1);
    EXPECT_EQ(Spend(eve, 10, false), 10);
    EXPECT_EQ(Spend(pia, 1, !isOwnerOnline), 2);
    for (const char* device : {"", "'s tablet"}) {
      UseDevice(name + device);
      EXPECT_EQ(Spend(eve, 0), 10) << device;
      EXPECT_EQ(Spend(pia, 0), 2) << device;
    }
  }
}

TEST_F(SharedPhoneTest, AnEveningOnAnothersPhoneWithoutANetworkIsAddedToThePlayersOwnGame) {
  EXPECT_EQ(Spend("eve", 10), 10);
  UseDevice("pia's phone");
  EXPECT_EQ(Spend("pia", 1), 1);
  EXPECT_EQ(Spend("eve", 5, false), 5);
  EXPECT_EQ(Spend("pia", 1, false), 2);
  EXPECT_EQ(Spend("eve", 5), 20);
  EXPECT_EQ(Spend("pia", 1), 3);
  UseDevice("phone");
  EXPECT_EQ(Spend("eve", 0), 20);
}

TEST_F(SharedPhoneTest, SuchAnEveningIsNotLostWhenTheGameIsKilledWhileItIsAdded) {
  Spend("eve", 10);
  bool wasKilled = true;
  for (int save = 1; wasKilled; ++save) {
    UseDevice("phone of another " + std::to_string(save));
    for (const char* player : {"pia", "eve", "pia"}) Spend(player, 1, false);
    Device().settings["GAMES_PLATFORM_PLAYER"] = "eve";
    Device().isOnline = true;
    const auto signIn = [this] {
      Start();
      Play().WaitUntil(
          "the player is signed in", [] { return FirebaseManager::Instance()->isLoggedIn; }, 20);
      Play().Frames(3);
    };
    wasKilled = KillAtSave(save, signIn, Moment::Before);
    if (!wasKilled) Quit();
    EXPECT_EQ(Spend("eve", 0), 10 + save) << save;
  }
}

TEST_F(SharedPhoneTest, ASignInWhoseAnswersWereAllLostIsAskedAgainUnderTheSameName) {
  for (const char* owner : {"", "pia"}) {
    const std::string eve = std::string("eve") + owner;
    SCOPED_TRACE(eve);
    UseDevice(eve);
    if (*owner) EXPECT_EQ(Spend(owner, 1), 1);
    Spoil(Fault::Cut, {.call = "SignInWithCredential"});
    Device().settings["GAMES_PLATFORM_PLAYER"] = eve;
    Start();
    Play().Wait(2);
    Kill();
    EXPECT_EQ(Spend(eve, 10), 10);
    const std::string user = user_;
    Mend();
    EXPECT_EQ(Spend(eve, 10), 20);
    EXPECT_EQ(user_, user);
    UseDevice(eve + "'s tablet");
    EXPECT_EQ(Spend(eve, 0), 20);
  }
  EXPECT_THAT(Log(), testing::Not(testing::HasSubstr("set aside")));
}

TEST_F(SharedPhoneTest, WhoHasConnectedASocialAccountComesBackToAllThatTheyHaveWonSince) {
  EXPECT_EQ(Spend("pia", 1), 1);
  StartToPlay();
  VuvavedSaveService::Instance()->SetFacebookUser("social-Robin");
  VuvavedSaveService::Instance()->Save(false);
  Quit();
  EXPECT_EQ(Spend("pia", 2, false), 3);
  EXPECT_EQ(Spend("eve", 10, false), 10);
  EXPECT_EQ(Spend("pia", 1, false), 4);
  EXPECT_EQ(Spend("eve", 0), 10);
}

TEST_F(SharedPhoneTest, ALostListOfWhoHasPlayedLeavesTheGameToItsPlayer) {
  const engine::TestFolder folder;
  online::Server withoutAccounts{{.folder = folder.Path("")}};
  withoutAccounts.SetClock([this] { return Now(); });
  int phones = 0;
  for (const online::Server* server : {&Servers(), &withoutAccounts})
    for (const bool isOnline : {false, true}) {
      const std::string phone = std::to_string(++phones), pia = "pia" + phone, eve = "eve" + phone;
      SCOPED_TRACE(phone);
      UseDevice(phone).settings["SERVER_HOST"] = server->Address();
      EXPECT_EQ(Spend(pia, 1), 1);
      engine::Files::Delete(Device().Path("persistent/Identity/user.json"));
      EXPECT_EQ(Spend(pia, 1, isOnline), 2);
      EXPECT_EQ(Spend(pia, 1), 3);
      EXPECT_EQ(Spend(eve, 10, isOnline), 10);
      EXPECT_EQ(Spend(pia, 1, isOnline), 4);
    }
}

TEST_F(SharedPhoneTest, WeeklyPointsAndRequestsStayThoseOfWhoWonAndSentThem) {
  Spend("pia", 1);
  for (const auto& [player, isOnline, earned] : {std::tuple("pia", false, 7),
                                                 {"eve", false, 30},
                                                 {"pia", false, 0},
                                                 {"eve", true, 0},
                                                 {"pia", true, 0}}) {
    SCOPED_TRACE(testing::Message() << player << (isOnline ? " online" : ""));
    const int all = player == std::string("pia") ? 7 : 30;
    Device().isOnline = isOnline;
    Device().settings["GAMES_PLATFORM_PLAYER"] = player;
    StartToPlay();
    if (earned > 0) {
      EXPECT_FALSE(kSentFriendRequests.Contains("pia's friend"));
      kSentFriendRequests.Set(player + std::string("'s friend"), true);
      PfUserDataClass::AddWeeklyPoints(earned);
    }
    Play().Wait(1);
    if (isOnline) EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey), all);
    EXPECT_TRUE(kSentFriendRequests.Contains(player + std::string("'s friend")));
    Quit();
  }
}

TEST_F(SharedPhoneTest, PointsWonOnANewPhoneBeforeTheAccountIsFoundCountForIt) {
  Spend("pia", 1);
  const std::string pia = user_;
  UseDevice("new phone").settings["GAMES_PLATFORM_PLAYER"] = "pia";
  Device().isOnline = false;
  StartToPlay();
  PfUserDataClass::AddWeeklyPoints(7);
  Device().isOnline = true;
  Play().WaitUntil(
      "a player who stands in", [] { return !PfUserDataClass::PlayerId().empty(); }, 60);
  PfUserDataClass::AddWeeklyPoints(3);
  const std::string standIn = PfUserDataClass::PlayerId();
  Play().WaitUntil(
      "pia", [&] { return PfUserDataClass::PlayerId() != standIn; }, 60);
  Play().Wait(1);
  EXPECT_EQ(online::Identity::Instance()->CurrentUserId(), pia);
  EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey), 10);
  Restart();
  ReachPlay();
  Play().Wait(1);
  EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey), 10);
}

TEST_F(SharedPhoneTest, AFriendWithASocialAccountStaysInTheRankings) {
  Device().settings["GAMES_PLATFORM_PLAYER"] = "";
  StartToPlay();
  PfUserDataClass::AddWeeklyPoints(7);
  Play().Wait(1);
  VuvavedSaveService::Instance()->SetFacebookUser("social-Robin");
  VuvavedSaveService::Instance()->Save(false);
  Quit();
  const std::set<std::string> robin = RankedPlayers();
  for (int evening = 1; evening <= 2; ++evening) Spend("pia", 1);
  EXPECT_THAT(RankedPlayers(), testing::IsSupersetOf(robin));
  EXPECT_EQ(RankedPlayers().size(), 2u);
}

TEST_F(SharedPhoneTest, ManyPlayersInTurnAllKeepTheirGamesWhereTheServerHasNoAccounts) {
  constexpr int kPlayers = 10;
  const engine::TestFolder folder;
  online::Server withoutAccounts{{.folder = folder.Path("")}};
  withoutAccounts.SetClock([this] { return Now(); });
  Device().settings["SERVER_HOST"] = withoutAccounts.Address();
  for (int evening = 1; evening <= 2; ++evening)
    for (int player = 1; player <= kPlayers; ++player)
      EXPECT_EQ(Spend("player" + std::to_string(player), player), evening * player) << player;
}

}  // namespace
}  // namespace game
