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
    World::Get().LoadScene("EmptyScene");
    World::Get().Frame(1.0f / 60);
    UnloadUnusedAssets();
    World::Get().LoadScene("Gallery");
    World::Get().Frame(1.0f / 60);
    World::Get().Frame(1.0f / 60);
  }
  World::Restart();
}
BENCHMARK(ChangingScenes)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
