#include <benchmark/benchmark.h>
#include <malloc.h>

#include <fstream>
#include <numeric>
#include <span>

#include "VeteranSession.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

constexpr double kMegabyte = 1024 * 1024;

// The most that the program has ever had.
double PeakMegabytes() {
  std::ifstream status("/proc/self/status");
  for (std::string word; status >> word;)
    if (double kilobytes = 0; word == "VmHWM:" && status >> kilobytes) return kilobytes / 1024;
  return 0;
}

double HeapMegabytes() {
  const struct mallinfo2 heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / kMegabyte;
}

double Mean(std::span<const double> values) {
  return std::accumulate(values.begin(), values.end(), 0.0) / static_cast<double>(values.size());
}

// Different levels won, each with a visit to the village and a sync with the server; then the player and the
// server's copy are set back, and the same levels come again, twice. What the heap grows by in the first
// round ("content_mb") may be new content, and from the second to the third ("leak_mb") it can't be. Each
// figure is a mean over a quarter of a round, since the heap goes up and down. The budget is 250 MB for the
// whole program, so run one of these alone.
void WholeGameMemory(benchmark::State& state, bool isDrawn) {
  constexpr std::size_t kRounds = 3;
  // As in a window.
  mallopt(M_MMAP_THRESHOLD, 256 << 10);
  VeteranSession session;
  if (isDrawn) session.ShowFrames(VeteranSession::Pace::Machine);
  session.AwaitSync();
  const VuvavedPlayerData start = *VuvavedSaveService::Record();
  const auto levels = static_cast<std::size_t>(state.max_iterations) / kRounds;
  std::vector<double> heaps;  // After each visit.
  for (auto _ : state) {
    if (!heaps.empty() && heaps.size() % levels == 0) session.StartOver(start);
    *VuvavedSaveService::cloudSyncSuccessful = false;
    session.EnterLevel();
    session.BeginLevel();
    session.WinAndReturn();
    session.AwaitVillage();
    session.AwaitSync();
    heaps.push_back(HeapMegabytes());
    const auto won = static_cast<int>((heaps.size() - 1) % levels) + 1;
    if (!*VuvavedSaveService::cloudSyncSuccessful) state.SkipWithError("A sync failed");
    if (VuvavedSaveService::Record()->highestLevelCompletedIndex + 1 != kVeteransLevels + won)
      state.SkipWithError("Not every level was won once");
  }
  if (heaps.size() < kRounds * levels) return;
  const std::size_t quarter = levels / 4;
  const auto meanBefore = [&](std::size_t end) { return Mean(std::span(heaps).first(end).last(quarter)); };
  const double last = meanBefore(kRounds * levels);
  state.counters["heap_mb"] = last;
  state.counters["content_mb"] = meanBefore(levels) - meanBefore(quarter);
  state.counters["leak_mb"] = last - meanBefore(2 * levels);
  state.counters["peak_mb"] = PeakMegabytes();
  ReportLongestFrame(state, session.LongestFrame());
}
BENCHMARK_CAPTURE(WholeGameMemory, Short, false)->Unit(benchmark::kMillisecond)->Iterations(24);
BENCHMARK_CAPTURE(WholeGameMemory, ShortDrawn, true)->Unit(benchmark::kMillisecond)->Iterations(24);
BENCHMARK_CAPTURE(WholeGameMemory, Long, false)->Unit(benchmark::kMillisecond)->Iterations(600);
BENCHMARK_CAPTURE(WholeGameMemory, LongDrawn, true)->Unit(benchmark::kMillisecond)->Iterations(600);

}  // namespace
}  // namespace game
