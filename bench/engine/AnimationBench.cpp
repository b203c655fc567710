/*
 * Measures what a frame of animation costs for tweens, for skeletons and for animators that switch
 * between states. Tweens and animators live in the shared world, so their benchmarks restart it
 * before and after and time its frames. The skeletons need no world: their players are stepped and
 * applied directly. All setup stands before the timed loops.
 */
#include <benchmark/benchmark.h>

#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/objects/World.h"

namespace engine {
namespace {

constexpr float kFrame = 1 / 60.0f;

void TweenFrame(benchmark::State& state) {
  World::Restart();
  for (int i = 0; i < 3000; ++i) {
    GameObject& object = NewObject("object");
    LocalMoveTo(object, {5, 5}, 1).With(i % 2 ? Ease::OutQuad : Ease::OutBack).BackAndForth();
  }
  for (auto _ : state) World::Instance().Frame(kFrame);
  World::Restart();
}
BENCHMARK(TweenFrame)->Unit(benchmark::kMicrosecond);

// Forty villagers that walk, posed anew in each frame.
void SkeletonFrame(benchmark::State& state) {
  std::shared_ptr<const SkeletonData> data = Load<SkeletonData>("Characters/Wenla/Wenla");
  // Leaves before any skeleton or player is made from null data.
  if (!data) return state.SkipWithError("run it where Data/Resources is");
  std::vector<Skeleton> skeletons(40, Skeleton(data));
  std::vector<std::unique_ptr<SkeletonPlayer>> players;
  for (std::size_t i = 0; i < skeletons.size(); ++i) {
    players.push_back(std::make_unique<SkeletonPlayer>(data));
    players.back()->Play(0, "walk", true);
    // Each walker starts 0.1 s further on than the one before, the last at 3.9 s, so that they
    // don't all take the same pose.
    players.back()->SetTime(0, static_cast<float>(i) * 0.1f);
  }
  for (auto _ : state) {
    for (std::size_t i = 0; i < skeletons.size(); ++i) {
      players[i]->Step(kFrame);
      players[i]->Apply(skeletons[i]);
      // Nothing else reads the poses, so the compiler might otherwise drop the work.
      benchmark::DoNotOptimize(skeletons[i].Parts().data());
    }
  }
}
BENCHMARK(SkeletonFrame)->Unit(benchmark::kMicrosecond);

// Two hundred animators of which so many change their state in every frame.
void AnimatorFrame(benchmark::State& state) {
  World::Restart();
  auto controller = std::make_shared<AnimatorController>();
  FieldReader reader(FieldReader::Source::Authored);
  controller->Read(Json::Parse(R"({"bools": {"on": false}, "states": {
      "Off": {"clip": {"tracks": {":scale": [[0, 1], [0.3, 0]]}}, "next": [{"to": "On", "when": "on"}]},
      "On": {"clip": {"tracks": {":scale": [[0, 0], [0.3, 1]]}}, "next": [{"to": "Off", "when": "!on"}]}}})"),
                   reader);
  std::vector<Animator*> animators;
  for (int i = 0; i < 200; ++i) {
    animators.push_back(&NewObject<Animator>("animator"));
    animators.back()->SetController(controller);
  }
  // One second of frames lets the first clips, of 0.3 s, run out, so that with no changes the loop
  // times animators at rest.
  for (int i = 0; i < 60; ++i) World::Instance().Frame(kFrame);
  std::size_t next = 0;
  for (auto _ : state) {
    for (int i = 0; i < state.range(0); ++i) {
      // Takes the animators in turn. With 5 changes a frame each is flipped every 40 frames, or
      // 0.67 s, by when its clip of 0.3 s is over.
      Animator& animator = *animators[next++ % animators.size()];
      animator.SetBool("on", !animator.GetBool("on"));
    }
    World::Instance().Frame(kFrame);
  }
  World::Restart();
}
BENCHMARK(AnimatorFrame)->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
