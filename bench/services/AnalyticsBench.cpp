/*
 * Measures how long the game's thread is held up by one analytics report, for a coin event, a
 * level end and an update of attributes. Each run sets up the save service and the constants, then
 * calls the given function over and over, flushing the sink at intervals with the clock stopped.
 */
#include <benchmark/benchmark.h>

#include "content/tables/BoosterDatabase.h"
#include "engine/app/Driver.h"
#include "online/analytics/EmbeddedAnalyticsSink.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/FirebaseConstants.h"

using namespace game;

namespace {

// What the frame pays. The file catches up outside the measurement, so that no report is cheap for being
// dropped.
void AnalyticsEvent(benchmark::State& state, void (*report)()) {
  {
    engine::Driver driver;
    VuvavedSaveService::SetInstance(&engine::NewObject<VuvavedSaveService>("VuvavedSaveService"));
    FirebaseConstants::Init(engine::Load<BoosterDatabase>("BoosterDatabase"));
    // The cast to a reference throws if another kind of sink is installed, so nothing else is
    // measured by mistake.
    auto& sink = dynamic_cast<online::EmbeddedAnalyticsSink&>(online::AnalyticsSink::Instance());
    int reports = 0;
    for (auto _ : state) {
      report();
      // With 20000 iterations this makes 200 flushes.
      if (++reports % 100 != 0) continue;
      state.PauseTiming();
      sink.Flush();
      state.ResumeTiming();
    }
  }
  // Comes after the inner block, so that the driver is destroyed before the run's state is
  // forgotten.
  engine::ForgetRun();
}
BENCHMARK_CAPTURE(AnalyticsEvent, coins, [] { Analytics::Coins_Event(CoinEffector::BUYHEARTS, -900); })
    ->Unit(benchmark::kMicrosecond)
    ->UseRealTime()
    ->Iterations(20000);
BENCHMARK_CAPTURE(AnalyticsEvent, levelEnd, Analytics::LevelEnd_Event)
    ->Unit(benchmark::kMicrosecond)
    ->UseRealTime()
    ->Iterations(20000);
BENCHMARK_CAPTURE(AnalyticsEvent, attributes, Analytics::UpdateBoosterInventory)
    ->Unit(benchmark::kMicrosecond)
    ->UseRealTime()
    ->Iterations(20000);

}  // namespace
