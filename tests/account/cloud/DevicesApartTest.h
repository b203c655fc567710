#pragma once

#include <functional>
#include <string>

#include "engine/data/Random.h"
#include "online/server/Server.h"
#include "support/VillageFlowTest.h"

namespace game {

// One player on a phone and a tablet, which play apart and meet again.
class DevicesApartTest : public VillageFlowTest {
 protected:
  // Up to the title, as the same player on each.
  void Take(const std::string& device, engine::TimeSpan clockAhead = {}) {
    UseDevice(device + " of " + player).settings["GAMES_PLATFORM_PLAYER"] = player;
    Device().clockAhead = clockAhead;
    StartToPlay();
  }
  void TakeTo(const online::Server& server, const std::string& device) {
    UseDevice(device + " of " + player).settings["SERVER_HOST"] = server.Address();
    Take(device);
  }
  void Sync() {
    VuvavedSaveService::Instance()->SyncPlayerData();
    Play().WaitUntil("the sync ends", [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; });
  }
  // What each device gains when both play apart, and what is left of it once they have met.
  struct Gains {
    int phone = 0;
    int tablet = 0;
    int both = 0;
  };
  // Both begin with what the phone has now.
  Gains PlayApart(const std::function<void()>& play, const std::string& firstBack = "phone") {
    const int before = Wealth();
    Take("tablet");
    Quit();
    AllowErrors("");
    const auto gainOf = [&](const std::string& device) {
      UseDevice(device + " of " + player).isOnline = hasNetworkApart;
      if (hasNetworkApart) Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
      StartToPlay();
      engine::Random::Shared().Seed(device.size());  // Or both would draw the same.
      play();
      const int gain = Wealth() - before;
      Quit();
      if (hasNetworkApart) Mend();
      Device().isOnline = true;
      return gain;
    };
    const int phone = gainOf("phone"), tablet = gainOf("tablet");
    Meet(firstBack);
    return {phone, tablet, Wealth() - before};
  }
  void Meet(const std::string& first) {
    for (const std::string& device : {first, std::string(first == "phone" ? "tablet" : "phone"), first}) {
      Take(device);
      Sync();
    }
  }
  // Whose gift is due.
  void BeginOnPhone() {
    Take("phone");
    MakeVeteran(12);
    Record().timeOfInstall = Now() - engine::TimeSpan::FromDays(9);
    Record().dailyGiftLastTimeAwarded = (Now() - engine::TimeSpan::FromDays(1)).ToLocal();
    Sync();
    Sync();
  }

  std::string player;
  // Then only the cloud doesn't answer.
  bool hasNetworkApart = false;
};

}  // namespace game
