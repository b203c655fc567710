/*
 * Prepares the skeletons of all characters, gender by gender, for the VuvavedSpineBuilder.
 * Characters are grouped by gender, the skeleton which that gender shares is loaded, and
 * HandToBuilder passes it on before each character's own art. The same work exists as a plain
 * call, which blocks while it loads, and as a routine, which waits for the shared skeleton without
 * blocking.
 */
#include "content/characters/BaseCollectionController.h"

#include "content/characters/VuvavedSpineBuilder.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/SkeletonData.h"
#include "engine/objects/World.h"
#include "engine/resources/LoadAsync.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using Ids = std::vector<std::string>;

struct Groups {
  Ids male;
  Ids female;
};

// Characters of gender OTHER land in neither group, so they get no skeleton from here.
Groups GroupByGender(Reporter reporter) {
  Groups groups;
  for (const WumpleData& character : WumpleDatabase::Instance()->GetAllVuvaved()) {
    const ModelData& model = character.modelData;
    if (model.gender == NpcGender::MALE) groups.male.push_back(character.id);
    if (model.gender == NpcGender::FEMALE) groups.female.push_back(character.id);
    // Creatures are made from templates, and need no skeleton.
    if (model.gender == NpcGender::OTHER && !model.usePrefab)
      LogIt::Warn(reporter, "What do we do with NpcGender.OTHER?");
  }
  return groups;
}

std::string SharedSkeletonPath(Reporter reporter, NpcGender gender) {
  const WumpleDatabase& database = *WumpleDatabase::Instance();
  if (gender == NpcGender::MALE) return database.DefaultMaleWumpleAnimationData.SkeletonJsonFilepath;
  if (gender == NpcGender::FEMALE) return database.DefaultFemaleWumpleAnimationData.SkeletonJsonFilepath;
  LogIt::Warn(reporter, "CacheNpcSkeletonData does nothing with NpcGender.OTHER");
  // The empty path tells both callers to skip loading, and they then log that the skeleton is
  // missing.
  return {};
}

// Each character gets its own art, which builds on the shared skeleton, or else that one.
void HandToBuilder(const Ids& npcIds, const VuvavedSpineBuilder::Data& shared) {
  VuvavedSpineBuilder* builder = VuvavedSpineBuilder::Instance();
  if (!builder) builder = &engine::NewObject<VuvavedSpineBuilder>("VuvavedSpineBuilder");
  // The shared skeleton goes in for the whole group first, so that the characters' own art, handed
  // over below, comes after it.
  builder->CreateSkeletonDataForMultipleNpcs(npcIds, shared);
  for (const std::string& npcId : npcIds) {
    const std::string& art =
        WumpleDatabase::Instance()->GetBasePlaceableData(npcId).modelData.spineAnimationData.textureAtlasName;
    // Art that is not named or cannot be loaded is passed over, and the character stays with the
    // shared skeleton. The span {&npcId, 1} hands over just this one character.
    if (const auto own = art.empty() ? nullptr : engine::Load<engine::SkeletonData>(art))
      builder->CreateSkeletonDataForMultipleNpcs({&npcId, 1}, own);
  }
}

}  // namespace

void BaseCollectionController::CacheSkeletonData() {
  const Groups groups = GroupByGender(this);
  CacheNpcSkeletonData(NpcGender::MALE, groups.male);
  CacheNpcSkeletonData(NpcGender::FEMALE, groups.female);
}

engine::Routine BaseCollectionController::CacheSkeletonDataRoutine() {
  const Groups groups = GroupByGender(this);
  // The second gender starts when the first is done. A missing skeleton ends only the inner
  // routine, so the other gender still gets its turn.
  co_await CacheNpcSkeletonDataRoutine(NpcGender::MALE, groups.male);
  co_await CacheNpcSkeletonDataRoutine(NpcGender::FEMALE, groups.female);
}

// Unlike the routine, this logs an empty list or a missing skeleton and goes on: the builder then
// gets a null shared skeleton, and characters with art of their own are still handed over.
void BaseCollectionController::CacheNpcSkeletonData(NpcGender gender, const Ids& npcIds) {
  if (npcIds.empty()) LogIt::Error(this, "npcids list is empty");
  const std::string path = SharedSkeletonPath(this, gender);
  const auto shared = path.empty() ? nullptr : engine::Load<engine::SkeletonData>(path);
  if (!shared) LogIt::Error(this, "Could not find skeleton data at path:" + path);
  HandToBuilder(npcIds, shared);
}

// Takes the ids by value, because the routine outlives the call and reads them after the wait; a
// reference could dangle by then.
engine::Routine BaseCollectionController::CacheNpcSkeletonDataRoutine(NpcGender gender, Ids npcIds) {
  if (npcIds.empty()) co_return LogIt::Error(this, "npcids list is empty");
  const std::string path = SharedSkeletonPath(this, gender);
  VuvavedSpineBuilder::Data shared;
  // Only the shared skeleton is awaited. HandToBuilder loads the characters' own art with
  // engine::Load, within one step of the routine.
  if (!path.empty()) shared = co_await engine::LoadAsync<engine::SkeletonData>(path);
  if (!shared) co_return LogIt::Error(this, "Could not find skeleton data at path:" + path);
  HandToBuilder(npcIds, shared);
}

}  // namespace game
