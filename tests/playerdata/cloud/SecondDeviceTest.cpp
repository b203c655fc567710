/*
 * Checks that a player whom the games platform knows finds the same levels and coins on a second
 * device, even if calls to the servers fail on the way or a server's disk is nearly full. Take
 * names the device after player and signs in as player, so a test has to set that field first.
 */
#include "online/server/Server.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"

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
  static int LevelsWon() { return Record().highestLevelCompletedIndex + 1; }
  static void Win(int coins) {
    WumpleInventory::AddCoins(coins, CoinEffector::MISSION);
    VuvavedSaveService::Instance()->Save(true);
  }
  void AwaitSync() {
    Play().Frames(2);
    Play().WaitUntil(
        "the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; }, 30);
  }

  std::string player;
};

TEST_F(SecondDeviceTest, HasThePlayersGameWhateverIsRefusedOnTheWayToIt) {
  AllowErrors("");
  const auto check = [&](const std::string& call, Fault fault, bool isOver) {
    // A name for each case, so that none finds the devices or the cloud record of another.
    player = call + std::to_string(static_cast<int>(fault)) + (isOver ? " once" : " for long");
    SCOPED_TRACE(player);
    Take("phone");
    MakeVeteran(30);
    Win(500);
    AwaitSync();
    const int coins = Record().GetCoins();
    Quit();

    // A thousand refusals outlast the start, so such a fault ends only with Mend.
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
    // The tablet adds 20 to what the phone had. Both devices must then show coins + 20: nothing is
    // lost and nothing counted twice.
    Win(20);
    AwaitSync();
    EXPECT_EQ(LevelsWon(), 30);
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

// Which takes in nobody new. The phone has begun to sign in.
TEST_F(SecondDeviceTest, HasThePlayersGameThoughTheServersDiskIsNearlyFull) {
  AllowErrors("");
  // The disk fills up at four different moments of the start, to catch the sign-in at different
  // steps.
  for (const int frames : {5, 15, 25, 35}) {
    player = std::to_string(frames);
    SCOPED_TRACE(player);
    Servers().SetDiskReserve(0);
    UseDevice("phone of " + player).settings["GAMES_PLATFORM_PLAYER"] = player;
    Start();
    Play().Frames(frames);
    // No disk has that much room to spare, so from this frame on the reserve can't be met. The
    // next round begins with 0 again.
    Servers().SetDiskReserve(UINTMAX_MAX);
    ReachPlay();
    MakeVeteran(30);
    Win(500);
    AwaitSync();
    Take("tablet");
    EXPECT_EQ(LevelsWon(), 30);
  }
}

}  // namespace
}  // namespace game
