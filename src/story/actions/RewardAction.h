#pragma once

#include <functional>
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
  // Flies the model that a reward popup has left into the village, and places it there. Input is locked
  // meanwhile, but a link can still lead away: `grant` is called with the placement even then, and all is
  // saved.
  engine::Routine FlyToPlacemat(std::string npcId, CollectNpcAnimController* model,
                                std::function<void()> grant);
};

}  // namespace game
