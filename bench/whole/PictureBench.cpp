// What it costs to show a frame at 1080 x 1920 without a graphics card.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <stdexcept>

#include "../../tests/support/Veteran.h"
#include "VeteranSession.h"
#include "engine/app/Application.h"
#include "engine/canvas/Screen.h"
#include "engine/objects/Time.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

constexpr engine::Vec2 kScreen = {1080, 1920};

// Of all threads, as some share in the drawing.
double ProcessorSecondsOfAll() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Logic and drawing of frames from now on. "cpu_ms" is what one takes of all processors, "core_percent" what
// that is of one core at sixty frames a second, and "clock_ms" the shortest by the clock, as other programs
// only make it longer.
void ShowFrames(benchmark::State& state) {
  constexpr int kFramesBefore = 60;
  engine::Screen::Resize(kScreen);
  const auto painter = engine::Painter::OffScreen(static_cast<int>(kScreen.x), static_cast<int>(kScreen.y));
  const auto show = [&] {
    engine::Driver::StepWorld();
    painter->BeginFrame();
    engine::Application::Draw(*painter);
    painter->EndFrame();
  };
  for (int i = 0; i < kFramesBefore; ++i) show();
  const double start = ProcessorSecondsOfAll();
  double shortest = 1;
  for (auto _ : state) {
    const Clock::time_point begin = Clock::now();
    show();
    shortest = std::min(shortest, SecondsSince(begin));
  }
  const double seconds = (ProcessorSecondsOfAll() - start) / static_cast<double>(state.iterations());
  state.counters["cpu_ms"] = 1000 * seconds;
  state.counters["clock_ms"] = 1000 * shortest;
  state.counters["core_percent"] = 100 * seconds / engine::Driver::kFrame;
  state.counters["draw_calls"] = painter->BatchCount();
}

void InTheTitle(benchmark::State& state) {
  GameSession session;
  ShowFrames(state);
}

// As most players are.
void MakePlayer(VuvavedPlayerData& record) {
  constexpr int kLevelsWon = 300;
  MakeVeteranOf(record, kLevelsWon);
}

void InTheVillage(benchmark::State& state) {
  VeteranSession session(MakePlayer);
  ShowFrames(state);
}

void InAFullVillage(benchmark::State& state) {
  VeteranSession session;
  ShowFrames(state);
}

void EnterLevel(VeteranSession& session) {
  session.EnterLevel();
  session.BeginLevel();
}

void InALevel(benchmark::State& state) {
  VeteranSession session(MakePlayer);
  EnterLevel(session);
  ShowFrames(state);
}

// Nothing moves while the game's time stands.
void AtAStandstill(benchmark::State& state) {
  VeteranSession session(MakePlayer);
  engine::Time::SetScale(0);
  ShowFrames(state);
}

void BehindAPopup(benchmark::State& state) {
  VeteranSession session(MakePlayer);
  EnterLevel(session);
  session.Play().Back();
  session.Play().Wait(1);
  if (!NewPopupService::Instance()->ActivePopup()) throw std::runtime_error("No popup has opened");
  ShowFrames(state);
}

void WholeGamePicture(benchmark::State& state, void (*show)(benchmark::State&)) {
  show(state);
}
BENCHMARK_CAPTURE(WholeGamePicture, Title, InTheTitle)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(WholeGamePicture, Village, InTheVillage)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(WholeGamePicture, FullVillage, InAFullVillage)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(300);
BENCHMARK_CAPTURE(WholeGamePicture, StillVillage, AtAStandstill)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(300);
BENCHMARK_CAPTURE(WholeGamePicture, Level, InALevel)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(WholeGamePicture, LevelBehindAPopup, BehindAPopup)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(300);

}  // namespace
}  // namespace game
