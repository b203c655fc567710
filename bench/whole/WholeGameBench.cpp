// The game with all its content. Counters that end in "cpu_ms" are processor time of the game's thread.

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>

#include "VeteranSession.h"
#include "engine/render/Painter.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

constexpr double kMegabyte = 1024 * 1024;

void ReportLongestFrame(benchmark::State& state, Cost frame) {
  state.counters["longest_frame_ms"] = 1000 * frame.clock;
  state.counters["longest_frame_cpu_ms"] = 1000 * frame.processor;
}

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

// Opens a popup for the first time and answers the processor time of each frame, from the one that reads and
// makes it until all its pictures are there.
std::vector<double> FirstFrames(VeteranSession& session, const std::string& key) {
  constexpr std::size_t kFrames = 60;
  constexpr std::chrono::milliseconds kReadingPictures(100);
  IPopupService& popups = *NewPopupService::Instance();
  std::vector<double> frames;
  while (frames.size() < kFrames) {
    if (frames.size() == 1) std::this_thread::sleep_for(kReadingPictures);
    Cost frame = Cost::Of([&] {
      if (frames.empty()) popups.OpenAndCloseOthers(popups.GetPopup<IPopup>(key));
      session.Play().Frames();
    });
    frame.Add(session.Draw());
    frames.push_back(frame.processor);
  }
  session.Frames(60, [&] { popups.CloseAllPopups(); });
  return frames;
}

// "Key 3.1, Key 2.8, Key 2.7", in milliseconds.
std::string Slowest(std::vector<std::pair<double, std::string>> seconds) {
  std::ranges::sort(seconds, std::greater());
  std::ostringstream text;
  text.precision(3);
  for (std::size_t i = 0; i < 5; ++i)
    text << (i > 0 ? ", " : "") << seconds[i].second << ' ' << 1000 * seconds[i].first;
  return text.str();
}

// Every popup for the first time, as its template has it, in logic and software drawing. No frame may take
// 16 ms. The label names the slowest. Sessions are alike, frame by frame: of each frame the shortest time
// counts, since other programs disturb some.
void WholeGamePopups(benchmark::State& state) {
  std::map<std::string, std::vector<double>> popups;
  for (auto _ : state) {
    VeteranSession session;
    session.Draw();
    // As in a window.
    engine::Painter::Latest()->LeaveOutLatePictures();
    for (const std::string& key : NewPopupService::Instance()->GetKeys()) {
      const std::vector<double> frames = FirstFrames(session, key);
      auto [known, isNew] = popups.try_emplace(key, frames);
      if (!isNew) std::ranges::transform(frames, known->second, known->second.begin(), std::ranges::min);
    }
  }
  std::vector<std::pair<double, std::string>> longest;
  for (const auto& [key, frames] : popups) longest.emplace_back(std::ranges::max(frames), key);
  state.counters["longest_frame_cpu_ms"] = 1000 * std::ranges::max(longest).first;
  state.counters["popups"] = static_cast<double>(popups.size());
  state.SetLabel(Slowest(longest));
}
BENCHMARK(WholeGamePopups)->Unit(benchmark::kSecond)->Iterations(3);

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
