#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>

#include "VeteranSession.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

constexpr double kMegabyte = 1024 * 1024;

double ResidentMegabytes() {
  double size = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / kMegabyte;
}

double HeapMegabytes() {
  const struct mallinfo2 heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / kMegabyte;
}

// Levels won, each with a visit to the village, and nothing drawn: four times the same levels from the same
// record, so that what grows isn't new content. The first round fills the caches; from the second on the heap
// is to stay as it is, on average, for it goes up and down. The budget is 250 MB for the whole program, so
// run this one alone.
void WholeGameMemory(benchmark::State& state) {
  constexpr int kRounds = 4;
  VeteranSession session;
  VuvavedSaveService& saves = *VuvavedSaveService::Instance();
  session.Play().WaitUntil("the last sync is over", [&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return !saves.isSyncingPlayerData;
  });
  // The cloud would bring back what was played: now the service believes in a sync under way and begins no
  // other.
  saves.isSyncingPlayerData = true;
  const VuvavedPlayerData start = saves.playerData;
  const int levels = static_cast<int>(state.max_iterations) / kRounds;
  double resident = 0;
  std::vector<double> heaps;  // Of each round.
  int played = 0;
  for (auto _ : state) {
    if (played % levels == 0) {
      session.ReturnTo(start);
      heaps.push_back(0);
    }
    session.EnterLevel();
    session.BeginLevel();
    resident = std::max(resident, ResidentMegabytes());
    session.WinAndReturn();
    session.AwaitVillage();
    resident = std::max(resident, ResidentMegabytes());
    heaps.back() += HeapMegabytes() / levels;
    if (++played % levels == 0 && saves.playerData.highestLevelCompletedIndex + 1 != kVeteransLevels + levels)
      state.SkipWithError("Not every level was won");
  }
  for (std::size_t round = 0; round < heaps.size(); ++round)
    state.counters["heap_mb_" + std::to_string(round + 1)] = heaps[round];
  state.counters["most_resident_mb"] = resident;
  state.counters["growth_mb"] = heaps.back() - heaps[1];
  ReportLongestFrame(state, session.LongestFrame());
}
BENCHMARK(WholeGameMemory)->Name("WholeGameMemory/Short")->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(WholeGameMemory)->Name("WholeGameMemory/Long")->Unit(benchmark::kMillisecond)->Iterations(200);

}  // namespace
}  // namespace game
