#include <benchmark/benchmark.h>

#include "VeteranSession.h"

namespace game {
namespace {

// Logic and layout of the whole screen. The budget is 1 ms.
void WholeGameFrame(benchmark::State& state, bool inLevel) {
  VeteranSession session;
  if (inLevel) {
    session.EnterLevel();
    session.BeginLevel();
  }
  for (auto _ : state) session.Play().Frames();
}
BENCHMARK_CAPTURE(WholeGameFrame, InTheVillage, false)->Unit(benchmark::kMillisecond)->Iterations(2000);
BENCHMARK_CAPTURE(WholeGameFrame, InALevel, true)->Unit(benchmark::kMillisecond)->Iterations(2000);

}  // namespace
}  // namespace game
