/*
 * Times three things with a long-time player's record: saving it, merging it with its own copy,
 * and one frame of the world with a heart counter in it. StartAsVeteran builds the service and the
 * record before the timed loop, so their cost is left out.
 */
#include <benchmark/benchmark.h>

#include "content/constants/GameConstants.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "playerdata/lives/HeartCounter.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/RecordMerge.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

// A player of many years: 3,000 level scores and 500 placements.
VuvavedSaveService& StartAsVeteran() {
  engine::World::Restart();
  VuvavedSaveService::CreateInstance();
  // A new save replaces whatever the service held, so the counts below start from nothing.
  VuvavedPlayerData& record = *VuvavedSaveService::Record() = VuvavedSaveService::NewSave();
  record.highestLevelCompletedIndex = 2998;
  for (int level = 1; level <= 3000; ++level) record.AddLevelScore(level, 10'000 + level);
  while (record.placematPositions.All().size() < 500)
    record.placematPositions.Edit().emplace_back(NpcPlacematData::NewUniqueId("BeehiveDecor"), "BeehiveDecor",
                                                 kDefaultLocation, int2(3, 4), true);
  return *VuvavedSaveService::Instance();
}

void SavingTheRecord(benchmark::State& state) {
  VuvavedSaveService& saves = StartAsVeteran();
  for (auto _ : state) saves.Save(false);
  engine::World::Restart();
}
BENCHMARK(SavingTheRecord)->Unit(benchmark::kMillisecond);

void MergingTwoRecords(benchmark::State& state) {
  VuvavedPlayerData& local = StartAsVeteran().playerData;
  // Copied before the timing starts; both sides are equal, so the merge meets no differences.
  const VuvavedPlayerData remote = local;
  for (auto _ : state) benchmark::DoNotOptimize(MergePlayerData(local, remote));
  engine::World::Restart();
}
BENCHMARK(MergingTwoRecords)->Unit(benchmark::kMillisecond);

// With the timer running.
void AFrameOfLives(benchmark::State& state) {
  StartAsVeteran();
  engine::NewObject<GameConstants>("GameConstants").Init();
  auto& lives = engine::NewObject<HeartService>("HeartService");
  engine::Instantiate(engine::Load<engine::Template>("UI/HeartCounter")).Get<HeartCounter>()->m_heartService =
      &lives;
  // A heart is taken before the timed frames, each of which moves the game on by 0.02 seconds.
  lives.RemoveHeart();
  for (auto _ : state) engine::World::Instance().Frame(0.02f);
  engine::World::Restart();
}
BENCHMARK(AFrameOfLives);

}  // namespace
}  // namespace game
