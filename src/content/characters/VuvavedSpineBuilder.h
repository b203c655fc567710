#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>

#include "foundation/services/Singleton.h"

namespace engine {
class SkeletonData;
class SkeletonRenderer;
}  // namespace engine

namespace game {

// Keeps the skeletons of characters that are loaded while the game runs, by character id, until a scene is
// unloaded, and makes figures of them.
class VuvavedSpineBuilder : public engine::Component, public Singleton<VuvavedSpineBuilder> {
 public:
  using Data = std::shared_ptr<engine::SkeletonData>;

  // They share it.
  void CreateSkeletonDataForMultipleNpcs(std::span<const std::string> npcIds, const Data& skeletonData);
  // Null for a character that has none yet.
  Data GetSkeletonData(const std::string& npcId) const;
  // A new object with the skeleton and an animator that still needs its controller.
  static engine::SkeletonRenderer& CreateInstance(Data skeletonData);
  engine::SkeletonRenderer& CreateInstance(const std::string& npcId, const Data& skeletonData);

 protected:
  void OnCreate() override;

 private:
  void OnSceneUnloaded(const std::string& scene);

  std::map<std::string, Data> cachedSkeletonData_;
};

}  // namespace game
