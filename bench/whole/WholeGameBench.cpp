// The game with all its content. Counters that end in "cpu_ms" are processor time of the game's thread.

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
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

// "Key 3.1, Key 2.8, Key 2.7", in milliseconds.
std::string Slowest(std::vector<std::pair<double, std::string>> seconds) {
  std::ranges::sort(seconds, std::greater());
  std::ostringstream text;
  text.precision(3);
  for (std::size_t i = 0; i < 5; ++i)
    text << (i > 0 ? ", " : "") << seconds[i].second << ' ' << 1000 * seconds[i].first;
  return text.str();
}

// Every popup for the first time, as its template has it: read, made and opened. No frame may take 16 ms.
// The label names the slowest, and those whose new pictures add most to the drawing of a frame.
void WholeGamePopups(benchmark::State& state) {
  VeteranSession session;
  session.Draw();
  // As in a window.
  engine::Painter::Latest()->LeaveOutLatePictures();
  constexpr std::chrono::milliseconds kReadingAPicture(100);
  constexpr int kFramesToHandOver = 15;
  IPopupService& popups = *NewPopupService::Instance();
  std::vector<std::pair<double, std::string>> frames, pictures;
  Cost longest;
  for (auto _ : state) {
    for (const std::string& key : popups.GetKeys()) {
      const Cost frame =
          session.Frames(30, [&] { popups.OpenAndCloseOthers(popups.GetPopup<IPopup>(key)); }).longest;
      Cost firstPicture = session.Draw();
      std::this_thread::sleep_for(kReadingAPicture);
      for (int frame = 0; frame < kFramesToHandOver; ++frame) firstPicture.KeepLongest(session.Draw());
      frames.emplace_back(frame.processor, key);
      pictures.emplace_back(firstPicture.processor - session.Draw().processor, key);
      longest.KeepLongest(frame);
      session.Frames(60, [&] { popups.CloseAllPopups(); });
    }
    state.SetIterationTime(longest.clock);
  }
  ReportLongestFrame(state, longest);
  state.counters["popups"] = static_cast<double>(frames.size());
  state.SetLabel("frames: " + Slowest(frames) + "; first pictures: " + Slowest(pictures));
}
BENCHMARK(WholeGamePopups)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

double ResidentMegabytes() {
  double size = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / kMegabyte;
}

double HeapMegabytes() {
  const struct mallinfo2 heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd) / kMegabyte;
}

// Levels won, each with a visit to the village, and nothing drawn. The budget is 250 MB, and the heap is to
// stay as it is once the first quarter has filled the caches; villagers who are freed on the way don't move in,
// since a fuller village rightly takes more. It is the whole program's memory that counts, so run this one alone.
void WholeGameMemory(benchmark::State& state) {
  VeteranSession session;
  const auto population = VuvavedSaveService::Record()->placematPositions;
  const auto quarter = state.max_iterations / 4;
  double resident = 0, settled = 0;
  int played = 0;
  for (auto _ : state) {
    session.EnterLevel();
    session.BeginLevel();
    resident = std::max(resident, ResidentMegabytes());
    session.WinAndReturn();
    session.AwaitVillage();
    VuvavedSaveService::Record()->placematPositions = population;
    resident = std::max(resident, ResidentMegabytes());
    if (++played % quarter != 0) continue;
    state.counters["heap_mb_at_" + std::to_string(played)] = HeapMegabytes();
    if (played == quarter) settled = HeapMegabytes();
  }
  state.counters["most_resident_mb"] = resident;
  state.counters["growth_mb"] = HeapMegabytes() - settled;
  ReportLongestFrame(state, session.LongestFrame());
  if (VuvavedSaveService::Record()->highestLevelCompletedIndex + 1 != VeteranSession::kLevelsWon + played)
    state.SkipWithError("Not every level was won");
}
BENCHMARK(WholeGameMemory)->Name("WholeGameMemory/Short")->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(WholeGameMemory)->Name("WholeGameMemory/Long")->Unit(benchmark::kMillisecond)->Iterations(200);

}  // namespace
}  // namespace game
