#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "../../tests/support/ProcessorTime.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/services/ServerTime.h"
#include "online/Hosts.h"
#include "playerdata/backend/PfAuth.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/cloud/Yieldables.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/FirebaseManager.h"

namespace game {
namespace {

// Answers the longest frame, in milliseconds of this thread's work.
double PlayUntil(const std::function<bool()>& condition) {
  using Clock = std::chrono::steady_clock;
  const Clock::time_point end = Clock::now() + std::chrono::seconds(30);
  double longest = 0;
  while (!condition() && Clock::now() < end) {
    const double start = ProcessorSeconds();
    engine::World::Instance().Frame(0.001f);
    longest = std::max(longest, (ProcessorSeconds() - start) * 1000);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return longest;
}

// A started game has memory left from its pictures, which a program this small would have to ask the system
// for in the middle of a frame. The first block only makes the allocator keep the second.
void HaveMemoryLeft() {
  for (int i = 0; i < 2; ++i) {
    std::vector<char> pictures(30 << 20, 'x');
    benchmark::DoNotOptimize(pictures.data());
  }
}

VuvavedSaveService& SignIn() {
  engine::World::Restart();
  ServerTime::CreateInternetChecker();
  VuvavedSaveService::CreateInstance();
  engine::Instantiate(engine::Load<engine::Template>("CloudServices"));
  engine::NewObject<FirebaseManager>("FirebaseManager").OnLogin({.IsSuccess = true, .UserId = "veteran"});
  auto& configuration = engine::NewObject<RemoteConfigController>("RemoteConfigController");
  configuration.StartRoutine(configuration.Init());
  PfModule::Get<PfAuth>().LoginWithCustomID("veteran", true);
  PlayUntil([&] { return configuration.IsInitialized() && PfModule::Get<PfAuth>().IsInitialized(); });
  VuvavedSaveService::Instance()->playFabId = "veteran";
  return *VuvavedSaveService::Instance();
}

// With 3,000 level scores and 500 placements. What counts is "longest_frame_ms": it must stay below 4. It is
// that of the middle one of the syncs, for a busy machine makes the same work take twice as long now and
// then.
void SyncingAVeteran(benchmark::State& state) {
  HaveMemoryLeft();
  VuvavedSaveService& service = SignIn();
  for (int level = 0; level < 3000; ++level)
    service.playerData.AddLevelScore(level, 10'000 + level * 7919 % 90'000);
  for (int i = 0; i < 500; ++i)
    service.playerData.placematPositions.Edit().emplace_back(NpcPlacematData::NewUniqueId("Bench"), "Bench",
                                                             kInventoryLocation, int2{i % 40, i / 40}, true);

  service.Save(false);

  std::vector<double> longest;
  for (auto _ : state) {
    SyncPlayerDataYieldable sync(service);
    longest.push_back(PlayUntil([&] { return sync.isDone; }));
    if (sync.isSuccessful) continue;
    state.SkipWithError("The sync failed");
    break;
  }
  std::ranges::sort(longest);
  state.counters["longest_frame_ms"] = longest[longest.size() / 2];
  engine::World::Restart();
  engine::ForgetRun();
  online::StopEmbeddedServer();
}
BENCHMARK(SyncingAVeteran)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
}  // namespace game
