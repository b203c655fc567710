#pragma once

#include <string>

#include "progression/actions/CollectionAction.h"

namespace game {

class CollectNpcAnimController;
class RewardSystemService;

// An action that pays something.
class RewardAction : public CollectionAction {
 protected:
  static RewardSystemService& rewards();
  // Makes a character or decoration the player's, in the storage.
  void Store(const std::string& npcId) const;
  // Flies the model that a reward popup has left into the village, and places it there. The player can't
  // leave meanwhile: the reward is granted only afterwards.
  engine::Routine FlyToPlacemat(std::string npcId, CollectNpcAnimController* model);
};

}  // namespace game
