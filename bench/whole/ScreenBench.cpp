// What the drawing of a screen asks of a graphics card and of the memory.

#include <benchmark/benchmark.h>

#include <fstream>

#include "VeteranSession.h"
#include "engine/render/Painter.h"

namespace game {
namespace {

double MemoryMegabytes() {
  std::ifstream status("/proc/self/status");
  for (std::string word; status >> word;)
    if (double kilobytes = 0; word == "VmRSS:" && status >> kilobytes) return kilobytes / 1024;
  return 0;
}

// For each screen how often a frame changes the texture ("calls"), and what the program has in memory then.
void WholeGameScreens(benchmark::State& state) {
  const auto report = [&state](const std::string& screen) {
    state.counters[screen + "_calls"] = engine::Painter::Latest()->BatchCount();
    state.counters[screen + "_mb"] = MemoryMegabytes();
  };
  for (auto _ : state) {
    VeteranSession session;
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
    session.EnterLevel();
    session.BeginLevel();
    report("level");
  }
}
BENCHMARK(WholeGameScreens)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
}  // namespace game
