#pragma once

#include "BubbleShooterFramework/PlaymakerBubbleShooter.h"

namespace game {

// The game's own shooter.
class VuvavedBubbleShooter : public shooter::PlaymakerBubbleShooter {
 public:
  void Load(const ILevelData& levelData, int levelIndex, bool testing) override;
  // Also when nothing is left that has to go: stones and the like may stay.
  bool IsGameWon() const override;

 protected:
  void Initialize() override;
  // What the game's rules take from a level, whoever puts its bubbles on the board.
  void LoadRules(const ILevelData& levelData);

 private:
  // Characters or things are to be freed, however much is popped.
  bool isCollectionLevel_ = false;
};

}  // namespace game
