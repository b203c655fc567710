/*
 * Plays whole games against two or more servers and checks that a player's coins, boosters, levels
 * and lives add up once, whichever server or device saw them first. A test starts the game,
 * changes the record, syncs, quits, changes SERVER_HOST or the device, and starts again; the
 * record travels in the device's save and in each server's table. Belongings() turns it into one
 * text such as "500/5/60", so a gain that is lost or counted twice shows at once. The server of
 * friends and the servers made in the tests run on the test's clock, and keep their data in one
 * temporary folder.
 */
#include "account/cloud/CloudBody.h"
#include "account/players/PfUserDataClass.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "online/backend/client/Backend.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/Mail.h"
#include "online/codec/PayloadCodec.h"
#include "online/identity/client/Identity.h"
#include "online/server/Server.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/mailbox/Inbox.h"
#include "support/Crowd.h"
#include "support/GameTest.h"
#include "support/TestFolder.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudMailbox.h"

namespace game {
namespace {

using engine::Json;
using engine::TimeSpan;
using online::PlayerCall;

// Somebody plays alone for a while, and then joins the server of friends, which numbers everything anew.
class AnotherServerTest : public GameTest {
 protected:
  AnotherServerTest() {
    // The server takes its time from the test, so hours that the test lets pass go by on both
    // sides alike.
    friends_.SetClock([this] { return Now(); });
  }

  // Alone, with a record that is in the cloud there.
  void BeginAlone() {
    // Clearing the coin transactions takes away what a veteran starts with, so the record is 500
    // coins, 5 boosters and 60 levels: "500/5/60". The sums expected further down begin from these
    // numbers.
    StartToPlay();
    MakeVeteran(60);
    VuvavedSaveService::Record()->coinTransactions.clear();
    Earn(5);
    Sync();
  }
  // Up to the title, with friends.
  void StartThere() {
    Device().settings["SERVER_HOST"] = friends_.Address();
    StartToPlay();
    Sync();
  }
  // Between two runs.
  static void DamageSave() {
    engine::Preferences::SetText("anonymousUser", R"({"version": "3.10.0", "playerDataString": "damaged"})");
    engine::Preferences::Save();
  }
  void JoinFriends() {
    Quit();
    Device().settings["SERVER_HOST"] = friends_.Address();
  }
  void Sync() {
    // The sync goes on over later frames, so its flag is awaited before the result is read. The
    // assertion makes each call also a check that the server took the record; where a sync may
    // fail, start it directly instead.
    VuvavedSaveService::Instance()->SyncPlayerData();
    Play().WaitUntil("the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; });
    ASSERT_TRUE(*VuvavedSaveService::cloudSyncSuccessful);
  }
  // As somebody who knows a player's id, and no token.
  Json AskFriends(const std::string& call, Json::Object body, const std::string& ticket = {}) {
    // Goes to the server's own entry point and past the game's client, so the game's session plays
    // no part. Without a ticket the header is a bare "Bearer ".
    return Json::Parse(friends_
                           .Answer({.method = "POST",
                                    .path = "/backend/" + call,
                                    .headers = {{"Authorization", "Bearer " + ticket}},
                                    .body = Json::MakeObject(std::move(body)).Write()})
                           .body);
  }
  void SaveByIdAlone(const std::string& id, const std::string& rawData) {
    const Json signedIn = AskFriends(
        "SignIn",
        {{"titleId", "WUMPLE"}, {"createAccount", true}, {"credential", Json::MakeObject({{"value", id}})}});
    for (const std::string& key : {id, signedIn["playerId"].AsText()}) {
      const Json row = Json::MakeObject({{"tableID", "PlayerData"}, {"rowKey", key}, {"rawData", rawData}});
      const Json saved = AskFriends("RunFunction", {{"name", "UpdateTableData"}, {"parameter", row}},
                                    signedIn["context"]["sessionTicket"].AsText());
      ASSERT_TRUE(saved["error"].IsNull()) << saved.Write();
    }
  }
  // Coins, boosters and the levels won.
  static std::string Belongings() {
    const VuvavedPlayerData& record = *VuvavedSaveService::Record();
    return std::to_string(record.GetCoins()) + "/" +
           std::to_string(record.boosterInventory.GetQuantity(BoosterType::SuperFill)) + "/" +
           std::to_string(record.highestLevelCompletedIndex + 1);
  }
  // Coins and boosters move together, 100 to 1, so that a merge which treats them differently is
  // seen. A negative number spends: -2 takes 200 coins and 2 boosters.
  static void Earn(int boosters) {
    VuvavedPlayerData& record = *VuvavedSaveService::Record();
    record.AddCoins(100 * boosters);
    record.boosterInventory.Add(BoosterType::SuperFill, boosters);
  }

  // Another of the player's devices, or the same again.
  void Take(const std::string& device, const online::Server& server) {
    // The first call reads the sign-in from the device in use, before UseDevice changes it, so the
    // player must have signed in there already. Later devices get a copy only where they have no
    // such file; one that has played keeps its own. No save is copied, so a new device can learn
    // the record from the server alone.
    const std::string signIn = "persistent/Identity/user.json";
    if (user_.empty()) user_ = engine::Files::ReadText(Device().Path(signIn)).value();
    if (IsRunning()) Quit();
    UseDevice(device).settings["SERVER_HOST"] = server.Address();
    if (!engine::Files::Exists(Device().Path(signIn)))
      ASSERT_TRUE(engine::Files::Write(Device().Path(signIn), user_));
    StartToPlay();
    Sync();
  }

  // An evening of somebody who is known by an account for games where the server has such. Answers what they
  // own then.
  std::string PlayAs(const std::string& player, const std::string& device, const online::Server& server) {
    UseDevice(player + "'s " + device);
    return PlayHere(player, 1, server);
  }
  std::string PlayHere(const std::string& player, int earned, const online::Server& server) {
    // The platform's player and the server are set before the start, as the game signs in while it
    // starts. Account and belongings are read before Quit(), while there is still a session and a
    // record.
    Device().settings["GAMES_PLATFORM_PLAYER"] = player;
    Device().settings["SERVER_HOST"] = server.Address();
    StartToPlay();
    Earn(earned);
    Sync();
    const auto session = online::Backend::Instance().Session();
    account_ = session ? session->playerId : "none";
    const std::string belongings = Belongings();
    Quit();
    return belongings;
  }

  void Enter() {
    StartInVillage(60);
    PfUserDataClass::SaveUserStatistics();
    Play().Frames(3);
  }

  // Stands before friends_, which keeps its data inside: members are destroyed in reverse order,
  // so the server is gone before its folder is.
  engine::TestFolder folder_;
  online::Server friends_{{.folder = folder_.Path("friends")}};
  // By which the last evening's server knows the player.
  std::string account_;
  std::string user_;  // Who signs in on each of the player's devices.
};

TEST_F(AnotherServerTest, TheAccountThereOpensToNobodyWhoHasSeenItsId) {
  Enter();
  const std::string alone = PfUserDataClass::PlayerId();
  JoinFriends();
  Enter();
  const std::string id = PfUserDataClass::PlayerId();
  EXPECT_NE(id, alone);
  // The record's firebaseId is tried as a credential, with createAccount set. A 401 shows that
  // knowing this id neither opens the account nor makes another under it.
  const std::string customId = VuvavedSaveService::Record()->firebaseId;
  ASSERT_NE(customId, "");
  Quit();

  const std::string signIn = Json::MakeObject({{"titleId", "WUMPLE"},
                                               {"createAccount", true},
                                               {"credential", Json::MakeObject({{"value", customId}})}})
                                 .Write();
  EXPECT_EQ(friends_.Answer({.method = "POST", .path = "/backend/SignIn", .body = signIn}).status, 401);
  Enter();
  EXPECT_EQ(PfUserDataClass::PlayerId(), id) << "the owner need not sign in anew";
}

// Whoever knew it would be before the owner on the next server, and keep them out.
TEST_F(AnotherServerTest, AFriendReadsNowhereInTheRecordWhatSignsIn) {
  BeginAlone();
  Quit();
  StartThere();
  const std::string own = online::Backend::Instance().Session()->playerId;
  online::Crowd crowd(friends_);
  const online::Crowd::Player ada = crowd.AddPlayer({"Ada"});
  const auto as = [&](const std::string& who, auto function, const std::string& other) {
    crowd.As(who, [&](PlayerCall& call) { function(call, Json::MakeObject({{"friendID", other}})); });
  };
  // Reading starts from a real friendship, asked by one side and accepted by the other, so that
  // Ada reads with all the rights a friend has.
  as(ada.id, online::friends::SendRequest, own);
  as(own, online::friends::Accept, ada.id);
  const Json row = Json::MakeObject({{"tableID", "PlayerData"}, {"rowKey", own}});
  const Json read = AskFriends("RunFunction", {{"name", "GetDataFromTable"}, {"parameter", row}},
                               ada.session.sessionTicket)["result"];
  // RawData is compressed, and the id would hardly be found in it as it stands. It is unpacked
  // first, and the search for "WumpleHouse" proves that a real record was read, without which the
  // check for the missing id would say nothing.
  const std::string record =
      engine::ToText(online::CompressionTool::LoadData<engine::Bytes>(read["RawData"].AsText()));
  EXPECT_THAT(record, testing::HasSubstr("WumpleHouse"));
  EXPECT_THAT(record, testing::Not(testing::HasSubstr(VuvavedSaveService::Record()->firebaseId)));
}

// The servers know the account for games, and the player by a name of their own.
TEST_F(AnotherServerTest, ThePhoneAndTheTabletOfOnePlayerHaveOneGameOnEachServerWithAccounts) {
  online::Server withAccounts{
      {.folder = folder_.Path("accounts"), .services = online::AllServicesWithTestAccounts()}};
  withAccounts.SetClock([this] { return Now(); });
  // Counts evenings over all devices and servers, as each adds one booster: the fourth, on the
  // second server's phone, must give "400/4/-1". No level is won, so the last figure stays at -1,
  // from an index of -2.
  int all = 0;
  for (const online::Server* server : {&Servers(), &withAccounts, &Servers()}) {
    std::string account;
    for (const char* device : {"phone", "tablet", "phone"}) {
      ++all;
      EXPECT_EQ(PlayAs("pia", device, *server), std::to_string(100 * all) + "/" + std::to_string(all) + "/-1")
          << device << " on evening " << all;
      // The first evening on a server sets the account that its other two must meet again. It
      // starts empty for each server, since their names for the player may differ.
      if (account.empty()) account = account_;
      EXPECT_EQ(account_, account);
    }
  }
}

// The tablet joins friends before it has ever been at home, so each server knows the account by a name of its
// own. The phone is killed on its way there, and somebody else may be the next to take it up.
TEST_F(AnotherServerTest, TheGameGoesAlongToAServerThatMetAnotherDeviceFirst) {
  online::Server withAccounts{
      {.folder = folder_.Path("accounts"), .services = online::AllServicesWithTestAccounts()}};
  withAccounts.SetClock([this] { return Now(); });
  AllowErrors("");
  bool wasKilled = true;
  // Each round asks for the kill one save later than the round before, and the loop ends with the
  // first start that runs through. So every save on the way gets its turn, however many there are.
  // A new player in each round keeps the sums apart.
  for (int save = 1; wasKilled; ++save) {
    SCOPED_TRACE(save);
    const std::string pia = "pia" + std::to_string(save);
    PlayAs(pia, "phone", Servers());
    PlayAs(pia, "tablet", withAccounts);
    UseDevice(pia + "'s phone").settings["SERVER_HOST"] = withAccounts.Address();
    wasKilled = KillAtSave(save, [this] { StartToPlay(); });
    if (!wasKilled) Quit();
    // Only in odd rounds does another player take the phone, so kills are tried both with and
    // without a stranger's game in between. Eve must have just her own 10 boosters.
    if (save % 2 == 1) EXPECT_EQ(PlayHere("eve" + std::to_string(save), 10, withAccounts), "1000/10/-1");
    // Two evenings were played before the kill, one at home and one there; the killed start earned
    // nothing. The three that follow must therefore read 300/3, 400/4 and 500/5.
    int all = 2;
    for (const auto& [device, server] :
         {std::pair("phone", &withAccounts), {"tablet", &withAccounts}, {"tablet", &Servers()}}) {
      ++all;
      EXPECT_EQ(PlayAs(pia, device, *server), std::to_string(100 * all) + "/" + std::to_string(all) + "/-1")
          << device << " on evening " << all;
    }
  }
}

TEST_F(AnotherServerTest, TwoPlayersOfOnePhoneEachGoOnWithTheirOwnGameOnEveryServer) {
  online::Server withAccounts{
      {.folder = folder_.Path("accounts"), .services = online::AllServicesWithTestAccounts()}};
  withAccounts.SetClock([this] { return Now(); });
  int evening = 0;
  for (const online::Server* server : {&Servers(), &withAccounts, &Servers()}) {
    ++evening;
    // Different earnings make a mix-up visible. On the third evening pia must have 300/3 and eve
    // 3000/30; a booster that went to the wrong player would spoil both.
    for (const auto& [player, earned] : {std::pair("pia", 1), std::pair("eve", 10)}) {
      const int all = evening * earned;
      EXPECT_EQ(PlayHere(player, earned, *server),
                std::to_string(100 * all) + "/" + std::to_string(all) + "/-1")
          << player << " on evening " << evening;
    }
  }
}

TEST_F(AnotherServerTest, PlayersOfOnePhoneKeepTheirGamesThoughItIsKilledWhileTheNextOneSignsIn) {
  AllowErrors("Firebase login failed");
  online::Server withAccounts{
      {.folder = folder_.Path("accounts"), .services = online::AllServicesWithTestAccounts()}};
  withAccounts.SetClock([this] { return Now(); });
  bool wasKilled = true;
  for (int save = 1; wasKilled; ++save) {
    const std::string phone = std::to_string(save);
    SCOPED_TRACE(phone);
    // A phone for each round, since saves left by earlier players would change which save the kill
    // falls on.
    UseDevice(phone);
    PlayHere("pia" + phone, 1, Servers());
    Device().settings["GAMES_PLATFORM_PLAYER"] = "eve" + phone;
    Device().settings["SERVER_HOST"] = withAccounts.Address();
    wasKilled = KillAtSave(save, [this] { StartToPlay(); });
    if (!wasKilled) Quit();
    EXPECT_EQ(PlayHere("eve" + phone, 10, withAccounts), "1000/10/-1");
    // One evening at home and one there make two. Pia's first evening had reached only the home
    // server and this phone, so the game must have carried it over although eve signed in between.
    EXPECT_EQ(PlayHere("pia" + phone, 1, withAccounts), "200/2/-1");
  }
}

TEST_F(AnotherServerTest, WhatWasWonOrSpentThereCountsWhenThePlayerGoesOnAloneAgain) {
  BeginAlone();
  // Two visits follow each other before the player goes home, so each must add to the last: 5 + 3
  // + 3 = 11 boosters. The second round starts from there and spends: 11 - 2 - 2 = 7.
  for (const int earned : {3, -2}) {
    for (int i = 0; i < 2; ++i) {
      Quit();
      StartThere();
      Earn(earned);
      Sync();
    }
    Quit();
    Device().settings.erase("SERVER_HOST");
    StartToPlay();
    Sync();
    EXPECT_EQ(Belongings(), earned > 0 ? "1100/11/60" : "700/7/60");
  }
}

TEST_F(AnotherServerTest, WhatAPlayerWasGivenThereIsNotTakenBackWhereTheTabletToldOfItFirst) {
  BeginAlone();
  Quit();
  StartThere();
  // GiveOnce notes the gift under its key. The key travels with the record, which lets a later
  // merge tell one gift seen twice from two gifts.
  VuvavedSaveService::Record()->GiveOnce("a pack", [&] { Earn(3); });
  Sync();
  Quit();
  const std::string signIn = "persistent/Identity/user.json";
  // Read before UseDevice("tablet") below, which changes what Device() is. The tablet gets the
  // sign-in alone, so its first record comes from the server of friends.
  const std::string user = engine::Files::ReadText(Device().Path(signIn)).value();
  ASSERT_TRUE(engine::Files::Write(UseDevice("tablet").Path(signIn), user));
  StartThere();
  for (const char* device : {"tablet", "phone"}) {
    UseDevice(device).settings.erase("SERVER_HOST");
    StartToPlay();
    Sync();
  }
  // The tablet brought the pack home first, and the phone then came with the same one: 5 + 3 = 8.
  // Counted twice it would be 11, and taken back 5.
  EXPECT_EQ(Belongings(), "800/8/60");
}

// The phone's save forgets a pack that it bought there, and goes on at home.
TEST_F(AnotherServerTest, APackPaidForThereStaysThoughTheSaveForgetsIt) {
  AllowErrors("");
  const auto buy = [this](const char* pack) {
    VuvavedSaveService::Record()->GiveOnce(pack, [&] {
      VuvavedSaveService::Record()->AddCoins(3000);
      HeartService::Any().AddExtraHeart(5);
      HeartService::Any().GrantUnlimitedHeartsBooster(TimeSpan::FromHours(2));
    });
    VuvavedSaveService::Instance()->Save(false);
    Sync();
  };
  // Two ways for a save to lose the pack after the server has heard of it: a full disk never takes
  // it, or an older copy of the file is put back.
  for (const bool isDiskFull : {true, false}) {
    const std::string phone = isDiskFull ? "full phone" : "phone that gets its backup";
    SCOPED_TRACE(phone);
    UseDevice(phone);
    // Each round has a new player, and Take() would otherwise go on with the sign-in of the last
    // one.
    user_.clear();
    BeginAlone();
    Take(phone, friends_);
    const std::string save = Device().Path("persistent/preferences.json");
    // Writes what is in memory first, so that the backup holds the game as it was just before the
    // pack.
    engine::Preferences::Save();
    const std::string backup = engine::Files::ReadText(save).value();
    if (isDiskFull) Device().SetDiskFull(true);
    buy("a pack");
    // Killed and not quit, while the disk is still full: a regular end could write the pack after
    // all.
    Kill();
    if (isDiskFull) Device().SetDiskFull(false);
    if (!isDiskFull) ASSERT_TRUE(engine::Files::Write(save, backup));
    Take(phone, Servers());
    // The store delivers again what the game doesn't know to be done.
    if (isDiskFull) buy("a pack");
    buy("another pack");
    for (const online::Server* server : {&friends_, &Servers()}) {
      Take(phone, *server);
      // Both packs count once: 500 + 2 * 3000 coins, 5 + 2 * 5 lives and 2 * 2 hours. With the
      // full disk, "a pack" was given under the same key on both servers; in the other round the
      // visit to friends brings it back. The hours get some room because time runs on.
      EXPECT_EQ(Belongings(), "6500/5/60");
      EXPECT_EQ(HeartService::Any().HeartsRemaining(), 15);
      EXPECT_NEAR(UnlimitedLeft(*VuvavedSaveService::Record()).TotalHours(), 4, 0.1);
    }
  }
}

TEST_F(AnotherServerTest, TheSameGiftOnTwoDevicesOnTwoServersCountsOnce) {
  BeginAlone();
  Quit();
  const std::string signIn = "persistent/Identity/user.json";
  const std::string user = engine::Files::ReadText(Device().Path(signIn)).value();
  ASSERT_TRUE(engine::Files::Write(UseDevice("tablet").Path(signIn), user));
  StartToPlay();
  Sync();
  UseDevice("phone").settings["SERVER_HOST"] = friends_.Address();
  for (const char* device : {"phone", "tablet"}) {
    UseDevice(device);
    StartToPlay();
    Sync();
    // Each device gives the gift on its own server, before either could hear of the other's. Only
    // the shared key can show later that both are the same.
    VuvavedSaveService::Record()->GiveOnce("today's gift", [&] { Earn(3); });
    Sync();
  }
  UseDevice("phone").settings.erase("SERVER_HOST");
  StartToPlay();
  Sync();
  EXPECT_EQ(Belongings(), "800/8/60");
}

// The tablet is killed there before it hears that its record has arrived.
TEST_F(AnotherServerTest, APlacesPrizeThatWasPaidOnBothServersCountsOnceOnEach) {
  AllowErrors("");
  BeginAlone();
  const auto payPrize = [] { VuvavedSaveService::Record()->GiveOnce("a place", [] { Earn(3); }); };
  Take("tablet", friends_);
  payPrize();
  Spoil(online::Fault::Cut, {.call = "UpdateTableData"});
  // Sync() would assert success, which can't be expected while the upload is cut off. Here only
  // the end of the attempt is awaited.
  VuvavedSaveService::Instance()->SyncPlayerData();
  Play().WaitUntil("the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; });
  Mend();
  Kill();
  Take("another", Servers());
  payPrize();
  Sync();
  for (const online::Server* server : {&Servers(), &friends_, &Servers()}) {
    // All three devices visit, and two of them come again, so that a prize added once per visit or
    // per device would show by the end. The sum stays 5 + 3.
    for (const char* device : {"tablet", "phone", "another", "tablet", "phone"}) Take(device, *server);
    EXPECT_EQ(Belongings(), "800/8/60");
  }
}

// The phone wins and loses them there.
TEST_F(AnotherServerTest, LivesWonAndLostOnALaterVisitCountOnceOnEachServer) {
  AllowErrors("");
  BeginAlone();
  const auto visitBoth = [&](const std::string& what, int lives, int hours) {
    // Six starts for each check, ending with the phone at friends_. The changes below are made in
    // that last game, so they begin there and must reach the other server and the tablet.
    for (const online::Server* server : {&friends_, &Servers(), &friends_})
      for (const char* device : {"tablet", "phone"}) {
        Take(device, *server);
        EXPECT_EQ(HeartService::Any().HeartsRemaining(), lives) << what;
        EXPECT_NEAR(UnlimitedLeft(*VuvavedSaveService::Record()).TotalHours(), hours, 0.1) << what;
      }
  };
  visitBoth("at first", 5, 0);
  for (int i = 0; i < 2; ++i) HeartService::Any().RemoveHeart();
  Sync();
  visitBoth("two lost", 3, 0);
  HeartService::Any().AddExtraHeart(5);
  HeartService::Any().GrantUnlimitedHeartsBooster(TimeSpan::FromHours(2));
  Sync();
  // 5 - 2 + 5 = 8 lives. The loss and the gain belong to separate visits, so a server that applies
  // the loss again would show 6.
  visitBoth("five and two hours bought", 8, 2);
}

TEST_F(AnotherServerTest, ALifeThereIsNotTakenForOneThatWasTakenBefore) {
  for (online::Server* server : {&Servers(), &friends_}) {
    if (server == &friends_) JoinFriends();
    Enter();
    const std::string own = PfUserDataClass::PlayerId(), ada = online::Crowd(*server).AddPlayer({"Ada"}).id;
    const auto as = [&](const std::string& who, auto function, const std::string& other) {
      online::Crowd(*server).As(who, [&](PlayerCall& call) {
        function(call, Json::MakeObject({{"friendID", other}}));
      });
    };
    as(ada, online::friends::SendRequest, own);
    as(own, online::friends::Accept, ada);
    as(ada, online::mail::SendLife, own);
    CollectionHudManager::Instance()->mailbox->InitializeInbox();
    Play().Wait(1);
    Inbox& inbox = Mailbox::SharedInbox();
    ASSERT_EQ(inbox.messageCount(), 1);
    // The game now knows this message's id as dealt with. The second server counts from the start
    // and may use the id again, yet its inbox must still show one message in the next round.
    inbox.DeleteMessage(inbox.GetListedMessages()[0].id);
    Play().Wait(1);
  }
}

}  // namespace
}  // namespace game
