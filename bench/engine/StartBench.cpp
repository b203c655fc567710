#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <string>

namespace {

// The whole program: from its start until the title has been drawn, in memory, and it has ended again.
void StartToTitle(benchmark::State& state) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  std::string start = "'" + (folder / "game").string() + "' --frames 2";
  for (auto _ : state)
    if (std::system(start.c_str()) != 0) return state.SkipWithError("the game doesn't start");
}
BENCHMARK(StartToTitle)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
