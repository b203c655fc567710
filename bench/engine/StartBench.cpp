#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <string>

namespace fs = std::filesystem;

namespace {

// The whole program: from its start until the title has been drawn, in memory, and it has ended again.
void StartToTitle(benchmark::State& state) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  // What it keeps is no player's.
  fs::path kept = fs::temp_directory_path() / "valley-bench";
  setenv("XDG_DATA_HOME", kept.c_str(), 1);
  fs::path folder = fs::read_symlink("/proc/self/exe").parent_path();
  std::string start = "'" + (folder / "game").string() + "' --frames 2";
  for (auto _ : state)
    if (std::system(start.c_str()) != 0) state.SkipWithError("the game doesn't start");
  fs::remove_all(kept);
}
BENCHMARK(StartToTitle)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
