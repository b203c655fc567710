// The way between village and level, and saving, with all content. Counters that end in "cpu_ms" are
// processor time of the game's thread.

#include <benchmark/benchmark.h>

#include "VeteranSession.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

void ReportMean(benchmark::State& state, const std::string& name, double sum) {
  state.counters[name] = benchmark::Counter(sum, benchmark::Counter::kAvgIterations);
}

enum class Way { ToTheLevel, ToTheVillage };

// The time is the work on the way, whose budget is 200 ms: the logic of all frames from the player's last tap
// in the one place, and the first whole picture of the other. What the player waits by the clock, beside the
// popups, is "fades_ms", as long as the animations are meant to last, "reading_ms", which pictures that have
// not been seen before take, and "late_ms", by which frames were longer than a sixtieth of a second.
void WholeGameWay(benchmark::State& state, Way way) {
  VeteranSession session;
  session.ShowFrames(VeteranSession::Pace::Screen);
  Cost work, late, longest, slowest;
  int fades = 0, readings = 0;
  const auto finish = [&](Way taken, const Trip& trip) {
    if (taken != way) return;
    state.SetIterationTime(trip.work.clock);
    work.Add(trip.work);
    slowest.KeepLongest(trip.work);
    longest.KeepLongest(trip.longest);
    late.Add(trip.late);
    fades += trip.fades;
    readings += trip.readings;
  };
  for (auto _ : state) {
    finish(Way::ToTheLevel, session.EnterLevel());
    session.BeginLevel();
    finish(Way::ToTheVillage, session.WinAndReturn());
    session.AwaitVillage();
  }
  ReportMean(state, "cpu_ms", 1000 * work.processor);
  state.counters["slowest_ms"] = 1000 * slowest.clock;
  state.counters["slowest_cpu_ms"] = 1000 * slowest.processor;
  ReportMean(state, "fades_ms", 1000 * engine::Driver::kFrame * fades);
  ReportMean(state, "reading_ms", 1000 * engine::Driver::kFrame * readings);
  ReportMean(state, "late_ms", 1000 * late.clock);
  ReportMean(state, "late_cpu_ms", 1000 * late.processor);
  ReportLongestFrame(state, longest);
}
BENCHMARK_CAPTURE(WholeGameWay, ToTheLevel, Way::ToTheLevel)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);
BENCHMARK_CAPTURE(WholeGameWay, ToTheVillage, Way::ToTheVillage)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);

// The frame that saves and those after it, with and without a sync. None may take 16 ms.
void WholeGameSave(benchmark::State& state) {
  VeteranSession session;
  Cost longest;
  for (auto _ : state) {
    ++VuvavedSaveService::Record()->extraHearts;
    Cost frame =
        session.Frames(1, [&] { VuvavedSaveService::Instance()->Save(state.range(0) != 0); }).longest;
    for (int i = 0; i < 60; ++i) {
      // The servers answer in real time.
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      frame.KeepLongest(session.Frames(1).longest);
    }
    state.SetIterationTime(frame.clock);
    longest.KeepLongest(frame);
  }
  ReportLongestFrame(state, longest);
}
BENCHMARK(WholeGameSave)
    ->ArgName("sync")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(10);

}  // namespace
}  // namespace game
