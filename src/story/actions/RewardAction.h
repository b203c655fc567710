#pragma once

#include <string>

#include "story/actions/CollectionAction.h"

namespace game {

class CollectNpcAnimController;
class RewardSystemService;

// An action that pays something.
class RewardAction : public CollectionAction {
 protected:
  static RewardSystemService& rewards();
  // Makes a character or decoration the player's, in the storage.
  void Store(const std::string& npcId) const;
  // The same, with a place in the village, where FlyToPlacemat brings it: until then it isn't seen there.
  void Settle(const std::string& npcId) const;
  // Flies the model that a reward popup has left into the village. Input is locked meanwhile.
  engine::Routine FlyToPlacemat(std::string npcId, CollectNpcAnimController* model);
};

}  // namespace game
