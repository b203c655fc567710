#include <benchmark/benchmark.h>

#include <algorithm>

#include "../FullLocation.h"
#include "../GameSession.h"
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

// A player whose first location is full.
class FullVillage : public GameSession {
 public:
  FullVillage() {
    VuvavedPlayerData& record = *VuvavedSaveService::Record();
    // Before the first win somebody is still missing.
    record.highestLevelCompletedIndex = record.levelIndexOfLastCollectedMissionReward = 20;
    FillLocation(record, kDefaultLocation);
  }

  void Leave() { driver_->Open("EmptyScene"); }

  // Until every item has its art, and all has been drawn once.
  void Enter() {
    driver_->Open("Collection");
    driver_->WaitUntil("the items have their art", IsFullLocationShown, kPatience);
    benchmark::DoNotOptimize(driver_->Picture());
  }

  void Settle() {
    Enter();
    driver_->Wait(5);
    // Whatever the village has to say to the player, its people are to walk.
    shooter::InputLocker::Reset();
  }

  double SecondsOfTheFrameInWhichAllSetOff() {
    for (PlacematNpcViewModel* item : Mat().NpcViewModels()) {
      item->SetIsWalking(false);
      item->SetEarliestWalkTime(PlacematNpcViewModel::kAtOnce);
    }
    const Clock::time_point start = Clock::now();
    driver_->Frames();
    return SecondsSince(start);
  }

  static double Walkers() {
    return std::ranges::count_if(Mat().NpcViewModels(), &PlacematNpcViewModel::IsWalking);
  }

 private:
  static PlacematViewModel& Mat() {
    return *engine::Ref<PlacematViewModel>(engine::FindFirst<PlacematViewModel>());
  }
};

// Logic and layout of the whole screen. The budget is 1 ms.
void AFrameOfAFullVillage(benchmark::State& state) {
  FullVillage village;
  village.Settle();
  for (auto _ : state) state.SetIterationTime(village.SecondsOfAFrame());
  state.counters["walkers"] = village.Walkers();
}
BENCHMARK(AFrameOfAFullVillage)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(20);

// Ten are picked; those of them who wave or find their way barred are no "walkers". The budget is 1 ms.
void TheFrameInWhichTenVillagersPickAWay(benchmark::State& state) {
  FullVillage village;
  village.Settle();
  for (auto _ : state) state.SetIterationTime(village.SecondsOfTheFrameInWhichAllSetOff());
  state.counters["walkers"] = village.Walkers();
}
BENCHMARK(TheFrameInWhichTenVillagersPickAWay)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime()
    ->Iterations(200);

// The budget is 200 ms.
void EnteringAFullVillage(benchmark::State& state) {
  FullVillage village;
  for (auto _ : state) {
    village.Leave();
    const Clock::time_point start = Clock::now();
    village.Enter();
    state.SetIterationTime(SecondsSince(start));
  }
}
BENCHMARK(EnteringAFullVillage)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

}  // namespace
}  // namespace game
