// What the drawing of a screen asks of a graphics card and of the memory.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <fstream>

#include "VeteranSession.h"
#include "engine/app/Application.h"
#include "engine/render/Painter.h"

namespace game {
namespace {

double MemoryMegabytes() {
  std::ifstream status("/proc/self/status");
  for (std::string word; status >> word;)
    if (double kilobytes = 0; word == "VmRSS:" && status >> kilobytes) return kilobytes / 1024;
  return 0;
}

constexpr engine::Vec2 kPhone = {1080, 1920};

struct TitleSession : GameSession {
  TitleSession() : GameSession(Levels::Fixed, kPhone) {}

  int Calls() {
    const auto painter = engine::Painter::OffScreen(int(kPhone.x), int(kPhone.y));
    // None while pictures are still being read.
    while (painter->BatchCount() == 0) {
      painter->BeginFrame();
      engine::Application::Draw(*painter);
      painter->EndFrame();
    }
    return painter->BatchCount();
  }
};

// For each screen how often a frame changes the texture ("calls"), and what the program has in memory then.
// "to_level_ms" is what the player waits from the village's Play to the popup before the level, where no
// other program takes the processor, and "to_level_clock_ms" what it took by the clock.
void WholeGameScreens(benchmark::State& state) {
  const auto report = [&state](const std::string& screen) {
    state.counters[screen + "_calls"] = engine::Painter::Latest()->BatchCount();
    state.counters[screen + "_mb"] = MemoryMegabytes();
  };
  // As in a window.
  mallopt(M_MMAP_THRESHOLD, 256 << 10);
  for (auto _ : state) {
    state.counters["title_calls"] = TitleSession().Calls();
    VeteranSession session(MakeVeteran, kPhone);
    session.ShowFrames(VeteranSession::Pace::Screen);
    engine::Driver& player = session.Play();
    player.Wait(2);
    report("village");
    player.Tap("DecorationsTab");
    player.Wait(2);
    report("build");
    player.Back();
    player.Wait(1);
    player.Tap("ShopButton");
    player.Wait(2);
    report("shop");
    player.Back();
    session.AwaitVillage();
    const Trip way = session.EnterLevel();
    state.counters["to_level_ms"] =
        1000 * (engine::Driver::kFrame * (way.fades + way.readings) + way.late.processor);
    state.counters["to_level_clock_ms"] =
        1000 * (engine::Driver::kFrame * (way.fades + way.readings) + way.late.clock);
    session.BeginLevel();
    report("level");
  }
}
BENCHMARK(WholeGameScreens)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
}  // namespace game
