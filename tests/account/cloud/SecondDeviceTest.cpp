/*
 * Checks that a player known to the games platform finds the same game on a second device,
 * whatever fails on the way there. A test takes one device after the other, wins something, spoils
 * chosen server calls and compares levels and coins at the end. Win asks for a save that goes to
 * the cloud but doesn't wait for it, so AwaitSync has to follow where the winnings must have
 * arrived. The player's name is part of the device's, so a new name gives a case fresh devices.
 */
#include "account/login/FirebaseManager.h"
#include "online/server/Server.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "support/GameTest.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

using online::Fault;

// Of a player whom the games platform knows.
class SecondDeviceTest : public GameTest {
 protected:
  void Take(const std::string& device) {
    UseDevice(device + " of " + player).settings["GAMES_PLATFORM_PLAYER"] = player;
    StartToPlay();
  }
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  // The index counts from zero: 29 means thirty levels won, and -1 means none.
  static int LevelsWon() { return Record().highestLevelCompletedIndex + 1; }
  static void Win(int coins) {
    WumpleInventory::AddCoins(coins, CoinEffector::MISSION);
    VuvavedSaveService::Instance()->Save(true);
  }
  // The player's game is on the phone. On the tablet, which could not sign in, somebody else's has begun.
  void BeginAnotherGameOnTheTablet() {
    AllowErrors("");
    player = "pia";
    Take("phone");
    MakeVeteran(30);
    Win(500);
    AwaitSync();
    Quit();

    Spoil(Fault::Refuse, {.call = "SignInWithCredential"});
    Take("tablet");
    MakeVeteran(2);
    EnterGame();
  }
  void AwaitSync() {
    // Gives a sync that was just asked for the chance to begin, since the flag is false before it
    // as well as after.
    Play().Frames(2);
    Play().WaitUntil(
        "the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; }, 30);
  }

  std::string player;
};

TEST_F(SecondDeviceTest, HasThePlayersGameWhateverIsRefusedOnTheWayToIt) {
  AllowErrors("");
  const auto check = [&](const std::string& call, Fault fault, bool isOver) {
    player = call + std::to_string(static_cast<int>(fault)) + (isOver ? " once" : " for long");
    SCOPED_TRACE(player);
    Take("phone");
    MakeVeteran(30);
    Win(500);
    AwaitSync();
    const int coins = Record().GetCoins();
    Quit();

    // A thousand times stands for a fault that holds until Mend().
    Spoil(fault, {.call = call, .times = isOver ? 1 : 1000});
    Take("tablet");
    if (isOver) {
      EXPECT_EQ(LevelsWon(), 30);
    } else {
      // Who has to begin anew finds the game without a restart.
      EnterGame();
      Mend();
      Play().Wait(45);
    }
    Win(20);
    AwaitSync();
    EXPECT_EQ(LevelsWon(), 30);
    // Both have to show the 20 coins on top of the phone's, so the tablet's win went into the
    // player's own game and was counted once.
    for (const char* device : {"phone", "tablet"}) {
      Take(device);
      EXPECT_EQ(LevelsWon(), 30);
      EXPECT_EQ(Record().GetCoins(), coins + 20);
    }
    Quit();
  };
  for (const char* call : {"GamesCode", "SignInWithCredential", "SignIn", "GetDataFromTable",
                           "UpdateTableData", "RemoteConfig/production.json"}) {
    for (const Fault fault : {Fault::Refuse, Fault::Stall}) check(call, fault, true);
    check(call, Fault::Refuse, false);
  }
  // The code is used up.
  check("SignInWithCredential", Fault::Cut, true);
}

TEST_F(SecondDeviceTest, AddsUpWhatBothWonWhileTheServerTookInNoSave) {
  AllowErrors("");
  const auto boosters = [] { return Record().boosterInventory.GetQuantity(BoosterType::SuperFill); };
  for (const int levels : {0, 30}) {
    player = "pia" + std::to_string(levels);
    SCOPED_TRACE(player);
    int coins = 0, boostersBefore = 0;
    if (levels > 0) {
      Take("phone");
      MakeVeteran(levels);
      Win(500);
      AwaitSync();
      coins = Record().GetCoins();
      boostersBefore = boosters();
      Quit();
    }
    Spoil(Fault::Refuse, {.call = "UpdateTableData"});
    // No turn reaches the cloud and each ends with a kill, so the wins are just on the two disks.
    // Three turns of 20 coins and 3 boosters make the 60 and 9 expected below.
    for (const char* device : {"phone", "tablet", "phone"}) {
      Take(device);
      if (levels > 0) EXPECT_EQ(LevelsWon(), levels);
      Record().boosterInventory.Add(BoosterType::SuperFill, 3);
      Win(20);
      AwaitSync();
      Kill();
    }
    Mend();
    // The tablet goes twice, as its first start can't know yet what the phone sends after it.
    for (const char* device : {"tablet", "phone", "tablet"}) Take(device);
    EXPECT_EQ(Record().GetCoins(), coins + 60);
    EXPECT_EQ(boosters(), boostersBefore + 9);
  }
}

// Begun anew, the village would lead to a level that was won long ago.
TEST_F(SecondDeviceTest, ShowsThePlayersVillageWhenTheirGameArrivesInAnother) {
  BeginAnotherGameOnTheTablet();
  AwaitVillage();
  const engine::Ref<CollectionPanesController> village = CollectionPanesController::Instance();
  village->HandleVuvavedTabClick();
  Mend();
  Play().WaitUntil(
      "the game arrives", [] { return LevelsWon() == 30; }, 20);
  Play().Wait(2);
  EXPECT_TRUE(village && village->IsPaneOpen()) << "nothing is taken out of the player's hands";
  Play().Back();
  // The reference turns empty once the old village is destroyed, which tells that it was replaced.
  Play().WaitUntil("the player's own", [&] { return !village; });
  AwaitVillage();
  EXPECT_EQ(Play().TextOf("Plain/Tag/Number"), "31");
}

// Of whoever has stood in for the player until then.
TEST_F(SecondDeviceTest, HasThePlayersGameThoughItArrivesDuringASync) {
  BeginAnotherGameOnTheTablet();
  Mend();
  Spoil(Fault::Stall, {.call = "UpdateTableData"});
  const std::string standIn = FirebaseManager::Instance()->UserId;
  Play().WaitUntil(
      "the player is known",
      [&] {
        // The stalled write keeps a sync open, and a new win starts the next one when it ends, so
        // that the change of user falls into a running sync.
        if (!VuvavedSaveService::Instance()->isSyncingPlayerData) Win(1);
        return FirebaseManager::Instance()->UserId != standIn;
      },
      30);
  Mend();
  Play().Wait(30);
  EXPECT_EQ(LevelsWon(), 30);
}

// Also where the run that meets the network again has nothing to send itself.
TEST_F(SecondDeviceTest, HasWhatThePhoneHadWonBeforeItStartedWithoutANetwork) {
  AllowErrors("");
  player = "pia";
  Take("phone");
  AwaitSync();
  // The network goes before the win, so that the 70 coins are just on the phone when it restarts.
  Device().isOnline = false;
  Win(70);
  const int coins = Record().GetCoins();
  Restart();
  ReachPlay();
  EnterGame();
  Device().isOnline = true;
  Play().Wait(70);
  Kill();
  Take("tablet");
  EXPECT_EQ(Record().GetCoins(), coins);
}

// The first account gets what was won as the second.
TEST_F(SecondDeviceTest, HasAnAccountsGameThoughTheNetworkWentWhileItWasConnected) {
  AllowErrors("");
  player = "pia";
  Take("phone");
  int coins = 0;
  for (const char* account : {"Robin", "Sam", "Robin"}) {
    FacebookLoginFlowController flow;
    flow.StartFlow();
    Play().WaitUntil(account, [&] { return Play().IsShown(account); });
    Play().Wait(1);
    Play().Tap(account);
    Device().isOnline = false;
    Play().Wait(2);
    EXPECT_FALSE(flow.isActive);
    Device().isOnline = true;
    Play().Wait(40);
    // Expected are 0 as Robin, 10 as Sam and 20 as Robin again: a change of account takes the
    // coins along and doubles none.
    EXPECT_EQ(Record().GetCoins(), coins);
    Win(10);
    AwaitSync();
    coins += 10;
  }
}

}  // namespace
}  // namespace game
