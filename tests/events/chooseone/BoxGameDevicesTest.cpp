/*
 * Plays the day's free box game on two devices of one player and checks what both keep once their
 * saves meet. The player is brought to rest with exactly 1000 coins and synced, then each device
 * plays a run while it cannot see the other's.
 */
#include "PlaysBoxGame.h"
#include "playerdata/cloud/DevicesApartTest.h"

namespace game {
namespace {

// The day's free game, begun on a phone and on a tablet.
class BoxGameDevicesTest : public PlaysBoxGame<DevicesApartTest> {
 protected:
  BoxGameDevicesTest() { hasNetworkApart = true; }

  void BeginAtRest(const std::string& name) {
    player = name;
    Take("phone");
    MakeVeteran(30);
    Record().dailyGiftLastTimeAwarded = Now().ToLocal();
    Visit();
    Record().AddCoins(1000 - Record().GetCoins());
    Sync();
    Sync();
  }
  void BeginRun() {
    LeaveOutOtherEvents();
    Visit();
    SetStages({{kSafe, kSafe, kBomb}});
    StartRun();
  }
  // 20 coins, or 120 for whom a bomb doesn't stop.
  void PlayToTheEnd(bool paysForRetry) {
    BeginRun();
    Win(2);
    if (paysForRetry) {
      Win(1);
      Play().Tap("Retry");
      Win(1);
    } else {
      AwaitBoxes();
      Play().Tap("Stop");
      Play().Wait(1);
      Play().Tap("WithPrizes/Claim");
    }
    PlayThrough();
  }
};

TEST_F(BoxGameDevicesTest, WhoHasPaidToGoOnKeepsThePrizeBesideTheFreeOne) {
  for (const auto& [firstBack, paysOnTablet] : {std::pair{"phone", false}, {"tablet", true}}) {
    BeginAtRest(std::string("wenla of the ") + firstBack);
    SCOPED_TRACE(player);
    // The first run pays for the retry and swaps in paysOnTablet for the second, so the gains are
    // 120 - 200 = -80 and then -80 or 20.
    const Gains gains =
        PlayApart([&, pays = true]() mutable { PlayToTheEnd(std::exchange(pays, paysOnTablet)); }, firstBack);
    EXPECT_EQ(gains.phone, 120 - 200);
    EXPECT_EQ(gains.tablet, paysOnTablet ? 120 - 200 : 20);
    EXPECT_EQ(gains.both, gains.phone + gains.tablet);
  }
}

TEST_F(BoxGameDevicesTest, AFreeRunMakesWayForTheRulesOnceASyncTellsThatItsPrizeWasPaidElsewhere) {
  BeginAtRest("wenla");
  Take("tablet");
  Take("phone");
  PlayToTheEnd(false);
  Sync();

  AllowErrors("");
  UseDevice("tablet of wenla");
  // Keeps the tablet from learning at its start that the phone has used the free run; after Mend()
  // the sync tells it.
  Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
  Take("tablet");
  BeginRun();
  Win(1);
  Mend();
  Sync();
  Play().Wait(1.5);
  Picture("boxes-overtaken");
  EXPECT_FALSE(ChooseOneEventManager::IsRunActive());
  EXPECT_EQ(Play().TextOf("PaidStart/Price"), "300");
  // Only the phone's 20 coins are added to the 1000.
  EXPECT_EQ(Record().GetCoins(), 1020);
}

}  // namespace
}  // namespace game
