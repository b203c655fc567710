#pragma once

#include <string>
#include <vector>

#include "content/placeables/PlaceableData.h"
#include "engine/objects/Component.h"

namespace game {

// What the scenes of the own village and of a friend's have in common: they hand the skeleton that the
// characters of each gender share to the VuvavedSpineBuilder, and make that where the scene has none.
class BaseCollectionController : public engine::Component {
 public:
  void CacheSkeletonData();
  // Loads in the background, and gives a gender up at the first thing that is missing.
  engine::Routine CacheSkeletonDataRoutine();

  void CacheNpcSkeletonData(NpcGender gender, const std::vector<std::string>& npcIds);
  engine::Routine CacheNpcSkeletonDataRoutine(NpcGender gender, std::vector<std::string> npcIds);
};

}  // namespace game
