/*
 * Measures what the engine's objects cost in large numbers: frames over many components or waiting
 * routines, circle casts among colliders, and the cloning of a template. Each benchmark fills the
 * shared world before its loop and restarts it before and after, so that none meets the objects of
 * another.
 */
#include <benchmark/benchmark.h>

#include <array>

#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Template.h"

namespace engine {
namespace {

// Overrides nothing, so the 2700 of these show what components cost that have no work in a frame.
class Resting : public Component {};
class Working : public Component {
 protected:
  void OnUpdate() override { benchmark::DoNotOptimize(++count_); }

 private:
  int count_ = 0;
};

void FrameOf3000ComponentsOfWhich300Update(benchmark::State& state) {
  World::Restart();
  // The casts to void give both branches one type, as the two calls answer different ones.
  for (int i = 0; i < 3000; ++i) i % 10 == 0 ? void(NewObject<Working>("w")) : void(NewObject<Resting>("r"));
  for (auto _ : state) World::Instance().Frame(1.0f / 60);
  World::Restart();
}
BENCHMARK(FrameOf3000ComponentsOfWhich300Update)->Unit(benchmark::kMicrosecond);

// Waits far longer than the loop can play, so that the frames pay for waiting routines and not for
// resumed ones.
Routine WaitLong() {
  co_await Seconds(1e9);
}

void FrameOf3000WaitingRoutines(benchmark::State& state) {
  World::Restart();
  for (int i = 0; i < 3000; ++i) StartRoutine(WaitLong());
  for (auto _ : state) World::Instance().Frame(1.0f / 60);
  World::Restart();
}
BENCHMARK(FrameOf3000WaitingRoutines)->Unit(benchmark::kMicrosecond);

void ThirtyCastsAmong1000Colliders(benchmark::State& state) {
  World::Restart();
  GameObject* moving = nullptr;
  for (int i = 0; i < 1000; ++i) {
    CircleCollider& ball = NewObject<CircleCollider>("ball");
    // A grid of 25 columns and 40 rows, one unit apart: ball 999 lies at (24, 39).
    ball.GetTransform().SetLocalPosition({float(i % 25), float(i / 25)});
    moving = &ball.Object();
  }
  std::array<CastHit, 10> hits;
  for (auto _ : state) {
    // Something always moves while a player aims.
    moving->transform.SetLocalRotation(moving->transform.LocalRotation() + 1);
    // The casts start below the middle of the grid and fan out upwards, with x from -1 to 14/15.
    for (int i = 0; i < 30; ++i)
      benchmark::DoNotOptimize(
          Physics::CircleCast({12, -5}, 0.5f, {float(i - 15) / 15, 1}, kEndless, kAllLayers, hits));
  }
  World::Restart();
}
BENCHMARK(ThirtyCastsAmong1000Colliders)->Unit(benchmark::kMicrosecond);

void CloneATemplateOf50Objects(benchmark::State& state) {
  World::Restart();
  Json tree = Json::Parse(R"({"name":"top","children":[]})");
  for (int i = 0; i < 49; ++i)
    tree.Find("children")
        ->Add(Json::Parse(R"({"name":"part","CircleCollider":{"radius":0.4},"FallingBody":{}})"));
  std::shared_ptr<Template> content = BuildTemplate(tree, "benchmark");
  for (auto _ : state) {
    GameObject& copy = Instantiate(content);
    // Only the cloning is timed. The copy is destroyed in each round, or the world would grow with
    // the iterations.
    state.PauseTiming();
    DestroyNow(&copy);
    World::Instance().Frame(0);
    state.ResumeTiming();
  }
  World::Restart();
}
BENCHMARK(CloneATemplateOf50Objects)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
