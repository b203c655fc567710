#pragma once

namespace game {

// The scores that the back-end keeps. It keeps none for teams yet.
class PfProgressions {
 public:
  static void UpdateGroupLevelScore(int /*levelsWon*/) {}
};

}  // namespace game
