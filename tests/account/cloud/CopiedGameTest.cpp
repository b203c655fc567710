/*
 * Plays one account on a phone and on a device set up from a copy of it, and checks that each gain
 * counts exactly once after syncing. StartAs opens the game on a device, Gain raises several
 * tallies by the same amount, and Gained reads them back, so that one expected sum fits them all.
 * A device is copied only after Quit, when its game is at rest.
 */
#include <filesystem>

#include "DevicesApartTest.h"
#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "playerdata/currency/WumpleInventory.h"
#include "progression/rewards/RewardSystemService.h"

namespace game {
namespace {

// A phone is set up with another's backup, and both are played.
class CopiedGameTest : public DevicesApartTest {
 protected:
  CopiedGameTest() { AllowErrors(""); }

  // Of all that adds up.
  static void Gain(int amount) {
    VuvavedPlayerData& record = Record();
    WumpleInventory::AddCoins(amount, CoinEffector::MISSION);
    WumpleInventory::AddBerries(amount, BerryEffector::LEVELWIN);
    record.boosterInventory.Add(BoosterType::SuperFill, amount);
    // Extra hearts grow by one a call whatever the amount, so Gained leaves them out and the first
    // test checks them by themselves.
    RewardSystemService::UpdateInventory({BoosterType::ExtraHearts, 1, {}}, RewardSequenceType::OTHER);
    record.areaChallengeProgress += amount;
    PfUserDataClass::AddWeeklyPoints(amount);
    VuvavedSaveService::Instance()->Save(false);
  }
  static std::vector<int> Gained() {
    const VuvavedPlayerData& record = Record();
    return {record.GetCoins(), record.GetWumpleBerries(),
            record.boosterInventory.GetQuantity(BoosterType::SuperFill), record.areaChallengeProgress,
            PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey)};
  }

  void StartAs(const std::string& account, const std::string& device, bool isOnline = true) {
    UseDevice(device).settings["GAMES_PLATFORM_PLAYER"] = account;
    Device().isOnline = isOnline;
    StartToPlay();
    Play().Wait(2);
  }
};

TEST_F(CopiedGameTest, WhatIsGainedOnBothAddsUp) {
  const struct {
    std::string name;
    bool isGuest;  // Whose account is found once both have been played.
    bool isOnline;
    bool hasCache;
  } cases[] = {{"guest", true, true, true},
               {"offline guest", true, false, false},
               {"offline player", false, false, true}};
  for (const auto& [name, isGuest, isOnline, hasCache] : cases) {
    SCOPED_TRACE(name);
    const std::string phone = name + "'s phone", copy = name + "'s new phone", before = isGuest ? "" : name;
    const auto play = [&](const std::string& account, const std::string& device, bool hasNetwork,
                          int amount) {
      StartAs(account, device, hasNetwork);
      Gain(amount);
      if (hasNetwork) Sync();
      Quit();
    };
    play(name, name + "'s tablet", true, 1);
    play(before, phone, true, 2);
    play(before, phone, isOnline, 4);
    // Device() follows UseDevice, so the phone is held here before the next line turns to the
    // copy.
    const TestDevice& original = Device();
    UseDevice(copy).CopyFrom(original, hasCache);
    // A gain that is lost or doubled shifts the sum by its own amount: 1 + 2 + 4 before the copy
    // and 10 + 20 + 40 + 80 after it make the 157 below.
    for (const auto& [device, amount] : {std::pair{phone, 10}, {copy, 20}, {copy, 40}, {phone, 80}})
      play(before, device, isOnline, amount);

    StartAs(name, phone);
    Sync();
    for (const std::string& device : {copy, phone}) {
      StartAs(name, device);
      Sync();
      Play().Wait(2);
      EXPECT_THAT(Gained(), testing::Each(157));
      // Seven calls of Gain brought one heart each, which leaves 5 of the 12 that weren't gained
      // here.
      EXPECT_EQ(Record().hearts + Record().extraHearts, 12);
    }
  }
}

// Phones clear caches by themselves, which over the years comes to more than anybody puts backups back.
TEST_F(CopiedGameTest, WhatIsGainedAfterEachReturnOfABackupAddsUpHoweverOftenTheCacheWasLost) {
  constexpr int kLostCaches = 17, kReturns = 15;
  const auto play = [&](int amount, bool isOnline) {
    StartAs("pia", "phone", isOnline);
    Gain(amount);
    Quit();
  };
  for (int start = 0; start < kLostCaches; ++start) {
    play(1, true);
    std::filesystem::remove_all(Device().Path("cache"));
  }
  const TestDevice& phone = Device();
  UseDevice("backup").CopyFrom(phone, false);
  const TestDevice& backup = Device();
  // Each return takes the 10 of the round before off the phone, so they have to come back from the
  // cloud: 17 + 10 * 15 = 167 in the end.
  for (int times = 0; times < kReturns; ++times) {
    UseDevice("phone").CopyFrom(backup, false);
    play(10, false);
    StartAs("pia", "phone");
    Sync();
    Quit();
  }
  StartAs("pia", "phone");
  EXPECT_THAT(Gained(), testing::Each(kLostCaches + 10 * kReturns));
}

}  // namespace
}  // namespace game
