#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "../whole/VeteranSession.h"
#include "account/backend/RemoteConfigController.h"
#include "engine/app/Driver.h"
#include "engine/base/PerRun.h"
#include "engine/device/Device.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "online/Hosts.h"
#include "online/backend/client/Backend.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/CoppaCompliance.h"
#include "startup/ServiceInitializer.h"

namespace {

using game::Clock;

// Stores it, here and with the server.
void BecomeVeteran(engine::Driver& driver) {
  game::VuvavedSaveService& saves = *game::VuvavedSaveService::Instance();
  const auto isSynced = [&] {
    std::this_thread::sleep_for(std::chrono::duration<double>(engine::Driver::kFrame));
    return !saves.isSyncingPlayerData;
  };
  driver.WaitUntil("the first sync is over", isSynced);
  game::MakeVeteran(*game::VuvavedSaveService::Record());
  saves.Save(true);
  driver.WaitUntil("the record is stored", isSynced);
}

// One run with the game's own servers, in real time: a frame waits for its turn, as on a screen. The seconds
// until the title has been drawn, or until it offers Play; negative if it got there without the servers.
double SecondsOfAStart(bool untilPlay, bool isFirst = false) {
  double seconds = 0;
  {
    const Clock::time_point start = Clock::now();
    engine::Driver driver;
    game::CoppaCompliance::SetAge(30);
    online::CountOwnServerAsOnline();
    game::ServiceInitializer::Initialize("Title");
    driver.Open("Title");
    benchmark::DoNotOptimize(driver.Picture());
    while (untilPlay && !driver.IsShown("PlayButton") && Clock::now() - start < std::chrono::seconds(10)) {
      const auto next = Clock::now() + std::chrono::duration<double>(engine::Driver::kFrame);
      driver.Frames();
      std::this_thread::sleep_until(next);
    }
    seconds = std::chrono::duration<double>(Clock::now() - start).count();
    if (untilPlay && !(online::Backend::Instance().IsLoggedIn() &&
                       game::RemoteConfigController::Instance()->IsInitialized()))
      seconds = -1;
    if (isFirst) BecomeVeteran(driver);
    engine::World::Instance().Quit();
  }
  engine::ForgetRun();
  online::StopEmbeddedServer();
  engine::SetResourceFolder(engine::ResourceFolder());
  return seconds;
}

// A returning player's: the first start makes the accounts and the record, and is not counted.
void ReturningPlayer(benchmark::State& state, bool untilPlay) {
  engine::Device::Instance().locale = "en-US";
  SecondsOfAStart(true, true);
  for (auto _ : state) {
    const double seconds = SecondsOfAStart(untilPlay);
    if (seconds < 0) state.SkipWithError("the servers did not answer");
    state.SetIterationTime(seconds);
  }
}
BENCHMARK_CAPTURE(ReturningPlayer, ToTheTitlesFirstPicture, false)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);
BENCHMARK_CAPTURE(ReturningPlayer, ToPlay, true)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);

}  // namespace
