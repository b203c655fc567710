#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <optional>
#include <thread>
#include <utility>

#include "../../tests/support/ProcessorTime.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/services/ServerTime.h"
#include "online/Hosts.h"
#include "playerdata/backend/PfAuth.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/cloud/Yieldables.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/AfterUpdate.h"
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
    // Long enough for what goes on in the background, though shorter than a player's.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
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

// In runs of 12.
void GiveGifts(VuvavedPlayerData& record, int count) {
  for (int i = 0; i < count; ++i) {
    if (i % 12 == 0) record.copy.run = DeviceCopy::NewId();
    const OneGrant once(record, "Gift:" + DeviceCopy::NewId());
    record.AddCoins(10 + i % 70);
  }
}

// With 3,000 level scores, 500 placements, and as many gifts as a record remembers.
void MakeVeteran(VuvavedPlayerData& record) {
  for (int level = 0; level < 3000; ++level) record.AddLevelScore(level, 10'000 + level * 7919 % 90'000);
  for (int i = 0; i < 500; ++i)
    record.placematPositions.Edit().emplace_back(NpcPlacematData::NewUniqueId("Bench"), "Bench",
                                                 kInventoryLocation, int2{i % 40, i / 40}, true);
  GiveGifts(record, 400);
}

// What counts is "longest_frame_ms": it must stay below 4. It is that of the middle one of the syncs, for a
// busy machine makes the same work take twice as long now and then. The first, which alone may have something
// to read in, tells its own.
void Sync(benchmark::State& state, const std::function<void(VuvavedSaveService&)>& prepare) {
  HaveMemoryLeft();
  VuvavedSaveService& service = SignIn();
  // Else an earlier benchmark has left one.
  if (service.playerData.levelScores.empty()) MakeVeteran(service.playerData);
  service.Save(false);

  std::vector<double> longest;
  for (auto _ : state) {
    state.PauseTiming();
    prepare(service);
    state.ResumeTiming();
    const double start = ProcessorSeconds();
    SyncPlayerDataYieldable sync(service);
    const double begun = (ProcessorSeconds() - start) * 1000;
    longest.push_back(std::max(begun, PlayUntil([&] { return sync.isDone; })));
    if (sync.isSuccessful) continue;
    state.SkipWithError("The sync failed");
    break;
  }
  state.counters["first_sync_ms"] = longest.front();
  std::ranges::sort(longest);
  state.counters["longest_frame_ms"] = longest[longest.size() / 2];
  engine::World::Restart();
  engine::ForgetRun();
  online::StopEmbeddedServer();
}

void SyncingAVeteran(benchmark::State& state) {
  Sync(state, [](VuvavedSaveService&) {});
}
BENCHMARK(SyncingAVeteran)->Unit(benchmark::kMillisecond)->Iterations(20);

// Each has been given something since it was left.
void SyncingTwoDevicesInTurn(benchmark::State& state) {
  std::optional<VuvavedPlayerData> other;
  Sync(state, [&](VuvavedSaveService& service) {
    if (other)
      std::swap(service.playerData, *other);
    else
      other = service.GetNewSave();
    GiveGifts(service.playerData, 10);
  });
}
BENCHMARK(SyncingTwoDevicesInTurn)->Unit(benchmark::kMillisecond)->Iterations(20);

// The device and the cloud have what a version has left that kept no notes of syncs.
void SyncingAVeteranAfterAnUpdate(benchmark::State& state) {
  Sync(state, [](VuvavedSaveService& service) {
    VuvavedPlayerData& record = service.playerData;
    record.copy = {};
    record.boosterBook = record.livesBook = {};
    record.doneBook = {};
    record.grantees = {};
    SavePlayerYieldable save(*service.Dynamo(), record);
    PlayUntil([&] { return save.isDone; });
    AfterUpdate::Note(record);
  });
}
BENCHMARK(SyncingAVeteranAfterAnUpdate)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
}  // namespace game
