/*
 * Lets several accounts take turns on one device and checks that coins, boosters, weekly points
 * and friend requests stay with whoever earned or sent them. Spend plays one evening from start to
 * quit and answers with the booster total, so most tests read as a row of sums. The server carries
 * a game to another device, while the phone's own files carry it through evenings without a
 * network or with a lost sign-in.
 */
#include "account/backend/PfConstants.h"
#include "account/login/FirebaseManager.h"
#include "account/players/PfUserDataClass.h"
#include "account/players/SentRequests.h"
#include "engine/files/Files.h"
#include "online/identity/client/Identity.h"
#include "online/server/Server.h"
#include "playerdata/saving/VuvavedSaveService.h"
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
    // Coins and boosters grow in a fixed ratio of 100 to 1, so a merge that takes one from one
    // game and the other from another breaks the ratio and gives -1.
    record.AddCoins(100 * earned);
    record.boosterInventory.Add(BoosterType::SuperFill, earned);
    VuvavedSaveService::Instance()->Save(true);
    Play().WaitUntil(
        "the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; }, 60);
    user_ = online::Identity::Instance()->CurrentUserId();
    const int boosters = record.boosterInventory.GetQuantity(BoosterType::SuperFill);
    const bool isEven = record.GetCoins() == 100 * boosters;
    Quit();
    return isEven ? boosters : -1;
  }

  std::string user_;  // Of the last evening.
};

TEST_F(SharedPhoneTest, EachAccountHasItsOwnGameAndWithoutANetworkTheOneThatIsHereGoesOn) {
  EXPECT_EQ(Spend("pia", 1), 1);
  EXPECT_EQ(Spend("eve", 10), 10);
  EXPECT_EQ(Spend("pia", 1), 2);
  // Offline, eve goes on with pia's game, which was here last: 2 + 3 = 5. Online again she has her
  // own 10 + 10 = 20, and pia keeps the 3: 5 + 1 = 6.
  EXPECT_EQ(Spend("eve", 3, false), 5);
  EXPECT_EQ(Spend("eve", 10), 20);
  EXPECT_EQ(Spend("pia", 1), 6);
  UseDevice("tablet");
  EXPECT_EQ(Spend("eve", 0), 20);
  EXPECT_EQ(Spend("pia", 0), 6);
}

TEST_F(SharedPhoneTest, ASignInWhoseAnswersWereAllLostLosesNothingThatIsWonMeanwhile) {
  // The fault outlasts the kill and the whole first evening, so those 10 boosters are won without
  // a completed sign-in. They must still count after Mend: 10 + 10 = 20.
  Spoil(Fault::Cut, {.call = "SignInWithCredential"});
  Device().settings["GAMES_PLATFORM_PLAYER"] = "eve";
  Start();
  Play().Wait(2);
  Kill();
  EXPECT_EQ(Spend("eve", 10), 10);
  Mend();
  EXPECT_EQ(Spend("eve", 10), 20);
  UseDevice("tablet");
  EXPECT_EQ(Spend("eve", 0), 20);
}

TEST_F(SharedPhoneTest, WhoHasConnectedASocialAccountComesBackToAllThatTheyHaveWonSince) {
  EXPECT_EQ(Spend("pia", 1), 1);
  StartToPlay();
  VuvavedSaveService::Instance()->SetFacebookUser("social-Robin");
  VuvavedSaveService::Instance()->Save(false);
  Quit();
  EXPECT_EQ(Spend("pia", 2), 3);
  EXPECT_EQ(Spend("eve", 10), 10);
  EXPECT_EQ(Spend("pia", 1), 4);
  EXPECT_EQ(Spend("eve", 0), 10);
}

TEST_F(SharedPhoneTest, ALostSignInLeavesTheGameToItsPlayer) {
  // Declared before the server, so it is destroyed after it and the server's files last as long as
  // the server does.
  const engine::TestFolder folder;
  online::Server withoutAccounts{{.folder = folder.Path("")}};
  withoutAccounts.SetClock([this] { return Now(); });
  int phones = 0;
  for (const online::Server* server : {&Servers(), &withoutAccounts})
    for (const bool isOnline : {false, true}) {
      const std::string phone = std::to_string(++phones), pia = "pia" + phone;
      SCOPED_TRACE(phone);
      UseDevice(phone).settings["SERVER_HOST"] = server->Address();
      EXPECT_EQ(Spend(pia, 1), 1);
      // Takes away the stored user but leaves the game, which has to go on from 1 to 2 and then 3,
      // with either server, online or not.
      engine::Files::Delete(Device().Path("persistent/Identity/user.json"));
      EXPECT_EQ(Spend(pia, 1, isOnline), 2);
      EXPECT_EQ(Spend(pia, 1), 3);
    }
}

TEST_F(SharedPhoneTest, WeeklyPointsAndRequestsStayThoseOfWhoWonAndSentThem) {
  for (const auto& [player, earned, all] :
       {std::tuple("pia", 7, 7), {"eve", 30, 30}, {"pia", 1, 8}, {"eve", 0, 30}}) {
    SCOPED_TRACE(player);
    Device().settings["GAMES_PLATFORM_PLAYER"] = player;
    StartToPlay();
    // Holds on pia's second evening too, although the mark was set on the first: it doesn't
    // outlast eve's turn.
    EXPECT_FALSE(kSentFriendRequests.Contains("somebody"));
    kSentFriendRequests.Set("somebody", true);
    PfUserDataClass::AddWeeklyPoints(earned);
    PfUserDataClass::SendStatistics();
    Play().Wait(1);
    EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey), all);
    Quit();
  }
}

TEST_F(SharedPhoneTest, PointsWonOnANewPhoneBeforeTheAccountIsFoundCountForIt) {
  Spend("pia", 1);
  const std::string pia = user_;
  UseDevice("new phone").settings["GAMES_PLATFORM_PLAYER"] = "pia";
  Device().isOnline = false;
  StartToPlay();
  // These 7 points are won before any player is known. They must join the 3 won after the sign-in,
  // and the 10 must survive a restart.
  PfUserDataClass::AddWeeklyPoints(7);
  Device().isOnline = true;
  Play().WaitUntil(
      "the sign-in", [] { return !PfUserDataClass::PlayerId().empty(); }, 60);
  EXPECT_EQ(online::Identity::Instance()->CurrentUserId(), pia);
  PfUserDataClass::AddWeeklyPoints(3);
  Restart();
  ReachPlay();
  Play().Wait(1);
  EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey), 10);
}

}  // namespace
}  // namespace game
