/*
 * Caches shared skeletons by character id and builds figures from them. The component makes itself
 * the singleton on creation and listens for a scene being unloaded, which empties the cache.
 */
#include "content/characters/VuvavedSpineBuilder.h"

#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonRenderer.h"

namespace game {

ENGINE_COMPONENT(VuvavedSpineBuilder);

void VuvavedSpineBuilder::OnCreate() {
  SetInstance(this);
  engine::World::Instance().SceneUnloaded.AddIfNew(this, &VuvavedSpineBuilder::OnSceneUnloaded);
}

void VuvavedSpineBuilder::OnSceneUnloaded(const std::string&) {
  engine::World::Instance().SceneUnloaded.Remove(this, &VuvavedSpineBuilder::OnSceneUnloaded);
  // This drops the cache's own references; a skeleton that is held elsewhere lives on.
  cachedSkeletonData_.clear();
}

void VuvavedSpineBuilder::CreateSkeletonDataForMultipleNpcs(std::span<const std::string> npcIds,
                                                            const Data& skeletonData) {
  // An id that already has a skeleton gets the new one.
  for (const std::string& npcId : npcIds) cachedSkeletonData_[npcId] = skeletonData;
}

VuvavedSpineBuilder::Data VuvavedSpineBuilder::GetSkeletonData(const std::string& npcId) const {
  // A lookup with [] would add a null entry for an unknown id.
  const auto found = cachedSkeletonData_.find(npcId);
  return found == cachedSkeletonData_.end() ? nullptr : found->second;
}

engine::SkeletonRenderer& VuvavedSpineBuilder::CreateInstance(Data skeletonData) {
  auto& skeleton = engine::NewObject<engine::SkeletonRenderer>("Skeleton");
  skeleton.SetData(std::move(skeletonData));
  skeleton.Object().Add<engine::Animator>();
  return skeleton;
}

engine::SkeletonRenderer& VuvavedSpineBuilder::CreateInstance(const std::string& npcId,
                                                              const Data& skeletonData) {
  // The static overload caches nothing, so the skeleton is stored here before the figure is made.
  cachedSkeletonData_[npcId] = skeletonData;
  return CreateInstance(skeletonData);
}

}  // namespace game
