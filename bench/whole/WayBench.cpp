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

// All frames on the way and the first picture; "frames" tells how long the fades last on a screen. The
// budget is 200 ms.
void WholeGameWay(benchmark::State& state, Way way) {
  VeteranSession session;
  session.Draw();
  Cost longest;
  double processor = 0, frames = 0;
  const auto finish = [&](Way taken, Stretch stretch) {
    stretch.total.Add(session.Draw());
    if (taken != way) return;
    state.SetIterationTime(stretch.total.clock);
    processor += stretch.total.processor;
    frames += stretch.frames;
    longest.KeepLongest(stretch.longest);
  };
  for (auto _ : state) {
    finish(Way::ToTheLevel, session.EnterLevel());
    session.BeginLevel();
    finish(Way::ToTheVillage, session.WinAndReturn());
    session.AwaitVillage();
  }
  ReportMean(state, "cpu_ms", 1000 * processor);
  ReportMean(state, "frames", frames);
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
