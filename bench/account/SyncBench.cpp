#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <optional>
#include <thread>
#include <utility>

#include "../../tests/support/ProcessorTime.h"
#include "account/backend/PfAuth.h"
#include "account/backend/RemoteConfigController.h"
#include "account/cloud/Yieldables.h"
#include "account/login/FirebaseManager.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/services/ServerTime.h"
#include "online/Hosts.h"
#include "playerdata/saving/VuvavedSaveService.h"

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

// By three devices: payments, and the prizes of weekly events, which are booked one by one.
void PlayForYears(VuvavedPlayerData& record, int years) {
  const auto give = [&](const std::string& id) {
    record.GiveOnce(id, [&] {
      record.AddCoins(500);
      record.AddWumpleBerries(60);
      record.boosterInventory.Add(BoosterType::SuperFill, 3);
      record.boosterInventory.Add(BoosterType::ColorClear, 1);
    });
  };
  for (int device = 0; device < 3; ++device) {
    record.device.TakeNewName();
    for (int month = 0; month < years * 4; ++month)
      give("GPA.3345-1234-5678-" + record.device.id + std::to_string(month));
    for (int week = 0; week < years * 17; ++week) {
      for (const char* event : {"Week_2027_", "AreaChallenge_Ice_2027-03-02T21:15:00.", "Map_2027_"})
        give(event + std::to_string(100 * device + week));
      record.activeSeasonalEventId = "Week_2027_" + std::to_string(100 * device + week);
      record.activeSeasonalEventProgress = 20;
      record.boosterInventory.Remove(BoosterType::SuperFill, 5);
      record.AddCoins(-300);
    }
  }
}

// With 3,000 level scores, 500 placements, and three years of play.
void MakeVeteran(VuvavedPlayerData& record) {
  for (int level = 0; level < 3000; ++level) record.AddLevelScore(level, 10'000 + level * 7919 % 90'000);
  for (int i = 0; i < 500; ++i)
    record.placematPositions.Edit().emplace_back(NpcPlacematData::NewUniqueId("Bench"), "Bench",
                                                 kInventoryLocation, int2{i % 40, i / 40}, true);
  PlayForYears(record, 3);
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
  state.counters["save_kb"] = static_cast<double>(engine::ToJson(service.playerData).Write().size()) / 1024;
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
    for (int i = 0; i < 10; ++i) service.playerData.AddCoins(10);
  });
}
BENCHMARK(SyncingTwoDevicesInTurn)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
}  // namespace game
