#include <benchmark/benchmark.h>

#include "engine/objects/World.h"
#include "engine/resources/Template.h"

namespace engine {
namespace {

// From the end of one scene to the first frame of the next, with nothing of it in memory.
void ChangingScenes(benchmark::State& state) {
  World::Restart();
  if (!Load<Template>("Scenes/Gallery")) return state.SkipWithError("run it where Data/Resources is");
  for (auto _ : state) {
    World::Instance().LoadScene("EmptyScene");
    World::Instance().Frame(1.0f / 60);
    UnloadUnusedAssets();
    World::Instance().LoadScene("Gallery");
    World::Instance().Frame(1.0f / 60);
    World::Instance().Frame(1.0f / 60);
  }
  World::Restart();
}
BENCHMARK(ChangingScenes)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
