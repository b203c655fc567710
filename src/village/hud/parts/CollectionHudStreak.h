#pragma once

#include "engine/routines/Routine.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace game {

// The popups of the winning streak: for its button, and for an arrival in the village.
class CollectionHudStreak : public CollectionHudPart {
 public:
  // Tells of an event that has ended, and joins and introduces one that is new to the player.
  engine::Routine Introduce();
  void OnStreakEventHudClicked();
  engine::Routine OpenStreakEventPopup(bool isFirstTime);

 protected:
  void Subscribe(bool on) override;
};

}  // namespace game
