/*
 * Changes the high score while the disk is full, in several awkward states of the game, and
 * expects the value after a kill and a new start. Each moment's begin and end wrap the full disk,
 * so its state still holds when there is room again.
 */
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"

namespace game {
namespace {

using engine::TimeSpan;

// What happens at the worst moment, in the whole game.
class DisturbedTest : public GameTest {
 protected:
  struct Moment {
    const char* name;
    // Empty by default, so that a moment without a setup or an undo can be called like the others.
    std::function<void()> begin = [] {};
    std::function<void()> end = [] {};
  };

  std::vector<Moment> Moments() {
    return {
        {"in the village"},
        {"in a level", [this] { EnterLevel(); }},
        {"while the player is elsewhere", [this] { Leave(); }, [this] { Return(); }},
        {"without a network", [this] { Device().isOnline = false; }, [this] { Device().isOnline = true; }},
        {"while the servers don't answer", [this] { Spoil(online::Fault::Stall); }, [this] { Mend(); }},
        {"with a wrong clock", [this] { Device().clockAhead = -TimeSpan::FromDays(2); },
         [this] { Device().clockAhead = {}; }},
        {"during a sync", [] { VuvavedSaveService::Instance()->SyncPlayerData(); }}};
  }
};

TEST_F(DisturbedTest, WhatAFullDiskRefusedIsThereOnceItHasRoom) {
  AllowErrors("");
  for (const Moment& moment : Moments()) {
    SCOPED_TRACE(moment.name);
    UseDevice(moment.name);
    StartInVillage();
    moment.begin();
    Device().SetDiskFull(true);
    VuvavedSaveService::Record()->highScore = 77;
    VuvavedSaveService::Instance()->Save(false);
    Pass(TimeSpan::FromSeconds(12));
    Device().SetDiskFull(false);
    moment.end();
    // Save isn't called again, so the game itself has to write the refused record within this
    // wait, before the kill.
    Play().Wait(7);
    Kill();
    Device().clockAhead = {};
    Start("");
    EXPECT_EQ(VuvavedSaveService::Record()->highScore, 77);
  }
}

}  // namespace
}  // namespace game
