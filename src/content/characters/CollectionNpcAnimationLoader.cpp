/*
 * Builds a character's or decoration's art in a routine that runs on the component given to the
 * constructor. A Load carries the inputs and the unfinished art through the steps: a template or a
 * skeleton is found, a holder is made under the parent, and the art is bound to it. After the end
 * of the frame the holder goes to the call-back, and the Load lets go of it. A step that fails
 * leaves the holder null, which is then the answer.
 */
#include "content/characters/CollectionNpcAnimationLoader.h"

#include "content/characters/ArtBundles.h"
#include "content/characters/VuvavedSpineBuilder.h"
#include "engine/animation/AnimatorController.h"
#include "engine/animation/SkeletonRenderer.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace game {
namespace {

using Loader = CollectionNpcAnimationLoader;
using Holder = engine::Ref<CollectNpcAnimController>;
using Skeleton = std::shared_ptr<engine::SkeletonData>;

constexpr const char* kReporter = "CollectionNpcAnimationLoader";
constexpr const char* kModelHolder = "CollectionAnims/CollectionGenericNpcPrefab";
constexpr const char* kSkeletonHolder = "CollectionAnims/CollectionSkeletonNpcPrefab";
// Bounds the wait in FindSkeleton, so that a character whose data never comes ends in an error and
// a null answer.
constexpr double kSkeletonPatience = 5;  // Seconds.

// One load on its way. Art that hasn't been handed over goes with it, however it ends.
struct Load {
  ~Load() {
    if (holder) engine::Destroy(&holder->Object());
  }

  bool MakeHolder(const char* path) {
    // A null parent alone is ambiguous: either none was asked for, which is fine, or it was
    // destroyed during the load. hasParent tells them apart, and in the second case nothing is
    // made.
    if (hasParent && !parent) return false;
    const auto prefab = engine::Load<engine::Template>(path);
    // The component is looked for on the template itself, so a wrong template is turned down
    // before anything is instantiated.
    if (!prefab || !prefab->Root().Get<CollectNpcAnimController>())
      return LogIt::Error(kReporter, "null loadedPrefab"), false;
    holder = engine::Instantiate(prefab, parent.Get()).Get<CollectNpcAnimController>();
    holder->GetTransform().SetLocalPosition({});
    return true;
  }

  std::string npcId;
  ModelData modelData;
  engine::Ref<engine::GameObject> parent;
  bool hasParent;
  Holder holder;
};

Skeleton CachedSkeleton(const std::string& npcId) {
  // Without a builder the answer is null as well, so FindSkeleton goes on asking until one exists
  // and has the data.
  return VuvavedSpineBuilder::Instance() ? VuvavedSpineBuilder::Instance()->GetSkeletonData(npcId) : nullptr;
}

Skeleton LoadOwnSkeleton(const Load& load) {
  const std::string& name = load.modelData.spineAnimationData.textureAtlasName;
  Skeleton skeleton;
  // The gender decides the source: OTHER is read from the built-in bundle, the rest from the
  // resources. If the bundle can't be opened, two errors are logged, one for the bundle and one
  // for the texture.
  if (load.modelData.gender != NpcGender::OTHER) {
    skeleton = engine::Load<engine::SkeletonData>(name);
  } else if (const auto bundle = AssetBundleManager::LoadBuiltIn(Loader::WumpleTexturesBundleName)) {
    skeleton = bundle->LoadAsset<engine::SkeletonData>(name);
  } else {
    LogIt::Error(kReporter, "Could not load asset bundle :wumple-texturesfor npc:" + load.npcId);
  }
  if (!skeleton) LogIt::Error(kReporter, "Could not load texture :" + name + "for npc id :" + load.npcId);
  return skeleton;
}

// A character without art of its own looks like all of its gender, or waits for what the builder is given.
engine::Routine FindSkeleton(const Load& load, Skeleton& skeleton) {
  // A named atlas that fails to load isn't replaced by the shared skeleton of the gender; the
  // result stays null and the load fails.
  if (!load.modelData.spineAnimationData.textureAtlasName.empty()) {
    skeleton = LoadOwnSkeleton(load);
  } else if (load.modelData.gender != NpcGender::OTHER) {
    const bool isMale = load.modelData.gender == NpcGender::MALE;
    skeleton = engine::Load<engine::SkeletonData>(isMale ? "WumpleBOYS_SkeletonData" : "GIRLS_SkeletonData");
  } else {
    const double end = engine::Time::Now() + kSkeletonPatience;
    // The condition also stores what it finds. The lookup comes before the clock, so data that
    // arrives just at the deadline still counts: a wait begun at 100 gives up at 105, after one
    // last look.
    co_await engine::Until(
        [&] { return (skeleton = CachedSkeleton(load.npcId)) || engine::Time::Now() >= end; });
    if (!skeleton) LogIt::Error(kReporter, "No skeleton data came for npc id:" + load.npcId);
  }
}

std::shared_ptr<engine::AnimatorController> LoadAnimator(const Load& load) {
  // For OTHER, null is a normal result and isn't logged. For the rest a missing controller is
  // logged, but the skeleton is still handed over, without one.
  if (load.modelData.gender == NpcGender::OTHER) return nullptr;
  const WumpleDatabase& database = *WumpleDatabase::Instance();
  const bool isMale = load.modelData.gender == NpcGender::MALE;
  auto controller = engine::Load<engine::AnimatorController>(
      (isMale ? database.DefaultMaleWumpleAnimationData : database.DefaultFemaleWumpleAnimationData)
          .AnimatorFilePath);
  if (!controller) LogIt::Error(kReporter, "Runtime animation controller not found for npc id:" + load.npcId);
  return controller;
}

// The reference stays valid across the waits because the Load lives in LoadInstantiatedNpcAnim,
// which awaits this routine.
engine::Routine BuildSkeleton(Load& load) {
  Skeleton data;
  co_await FindSkeleton(load, data);
  // The holder is made only after the wait, so a failed search leaves nothing in the world and the
  // parent is checked as late as possible.
  if (!data || !load.MakeHolder(kSkeletonHolder)) co_return;

  const SpineAnimationData& look = load.modelData.spineAnimationData;
  engine::SkeletonRenderer& skeleton = VuvavedSpineBuilder::CreateInstance(data);
  if (!look.skinName.empty()) skeleton.SetSkin(look.skinName);
  engine::GameObject* root = load.holder->ArtRoot();
  skeleton.Object().SetParent(root ? root : &load.holder->Object(), false);
  // A modelScale of 0 is taken as not given and becomes 1; 0.5 stays 0.5.
  skeleton.GetTransform().SetLocalScale(look.modelScale == 0 ? 1 : look.modelScale);
  load.holder->SetSkeletonAnimator(skeleton, LoadAnimator(load));
}

void BuildModel(Load& load) {
  const auto bundle = OpenArtBundle(load.npcId, Loader::LocalDecorationsPrefabsBundleName,
                                    Loader::CDNDecorationsPrefabsBundleName);
  const auto prefab = bundle ? bundle->LoadAsset<engine::Template>(load.modelData.prefabName) : nullptr;
  if (!prefab || !load.MakeHolder(kModelHolder)) return;
  // SetModel has to come first, since ShowToolboxView works on the views that it binds.
  load.holder->SetModel(engine::Instantiate(prefab, load.holder->ArtScalerRoot()));
  load.holder->SetSortingOrder(1);
  load.holder->ShowToolboxView();
}

}  // namespace

CollectionNpcAnimationLoader::CollectionNpcAnimationLoader(engine::Component* parentCoroutineRunner)
    : coroutineRunner_(parentCoroutineRunner) {
  if (!parentCoroutineRunner) LogIt::Error(kReporter, "null parentCoroutineRunner");
}

void CollectionNpcAnimationLoader::GetAnimInstance(const std::string& npcId, const ModelData& modelData,
                                                   Callback loadedCallback,
                                                   engine::GameObject* parent) const {
  if (!loadedCallback) return LogIt::Error(kReporter, "null loadedCallback");
  if (!coroutineRunner_ || npcId.empty()) {
    LogIt::Error(kReporter, coroutineRunner_ ? "null or empty npcId" : "null coroutineRunner");
    return loadedCallback(nullptr);
  }
  coroutineRunner_->StartRoutine(
      LoadInstantiatedNpcAnim(npcId, modelData, std::move(loadedCallback), parent));
}

AnimationResourceRequest CollectionNpcAnimationLoader::GetAnimInstanceAsync(
    const std::string& npcId, const ModelData& modelData, engine::GameObject* parent) const {
  const AnimationResourceRequest request;
  // The request may already have its answer when it is returned, as some failures call back at
  // once.
  GetAnimInstance(
      npcId, modelData, [request](CollectNpcAnimController* art) { request.HandleAnimLoaded(art); }, parent);
  return request;
}

// The arguments are taken by value because the routine can outlast the caller's own. The parent
// becomes a Ref, so that its destruction during a wait is noticed.
engine::Routine CollectionNpcAnimationLoader::LoadInstantiatedNpcAnim(
    std::string npcId, ModelData modelData, Callback loadedCallback, engine::Ref<engine::GameObject> parent) {
  Load load{std::move(npcId), std::move(modelData), parent, static_cast<bool>(parent), nullptr};
  if (load.modelData.usePrefab) {
    BuildModel(load);
  } else {
    co_await BuildSkeleton(load);
  }
  if (load.holder) {
    // Unseen until its owner has put it in its place.
    load.holder->SetAlpha(0);
    co_await engine::EndOfFrame();
    // The holder may have been destroyed during the wait; the call-back then gets null.
    if (load.holder) load.holder->SetAlpha(1);
  }
  // Emptying the holder before the call passes ownership on; otherwise the destructor of Load
  // would destroy art that the caller now has.
  loadedCallback(std::exchange(load.holder, nullptr).Get());
}

}  // namespace game
