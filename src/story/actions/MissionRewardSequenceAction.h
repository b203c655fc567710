#pragma once

#include <string>

#include "story/actions/RewardAction.h"

namespace game {

// Pays the mission that has just been won: a villager out of a bubble, who flies into the village, or a chest
// when nobody is left to free.
class MissionRewardSequenceAction : public RewardAction {
 public:
  void Enter() override;

 private:
  engine::Routine GiveChest(int levelIndex);
  std::string PickDecoration() const;
  engine::Routine FreeVillager(int levelIndex, std::string npcId);
};

}  // namespace game
