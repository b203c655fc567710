#include <benchmark/benchmark.h>

#include "engine/objects/World.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

void Start() {
  engine::World::Restart();
  NewPopupService::CreateInstance();
  engine::World::Instance().Frame(0.02f);
}

// The first time that the settings are asked for, their template being loaded already.
void MakingAPopup(benchmark::State& state) {
  auto kept = engine::Load<engine::Template>("Popups/SettingsPopup");
  for (auto _ : state) {
    state.PauseTiming();
    Start();
    state.ResumeTiming();
    benchmark::DoNotOptimize(NewPopupService::Instance()->GetPopup<IPopup>("SettingsPopup"));
  }
  engine::World::Restart();
}
BENCHMARK(MakingAPopup);

// Every frame of the way in and out again; compare with as many frames of the same popup at rest.
void RunningAPopup(benchmark::State& state) {
  Start();
  IPopup* popup = NewPopupService::Instance()->GetPopup<IPopup>("SettingsPopup");
  constexpr int kFrames = 30;
  auto play = [] {
    for (int i = 0; i < kFrames; ++i) engine::World::Instance().Frame(0.02f);
  };
  const bool moves = state.range(0) != 0;
  NewPopupService::Instance()->OpenAndCloseOthers(popup);
  play();
  for (auto _ : state) {
    if (moves) NewPopupService::Instance()->ClosePopup(popup);
    play();
    if (moves) NewPopupService::Instance()->OpenAndCloseOthers(popup);
    play();
  }
  state.SetItemsProcessed(state.iterations() * 2 * kFrames);
  engine::World::Restart();
}
BENCHMARK(RunningAPopup)->ArgName("moves")->Arg(0)->Arg(1);

}  // namespace
}  // namespace game
