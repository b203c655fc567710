#pragma once

#include "engine/routines/Routine.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace game {

// The popups of the winning streak: for its button, and for an arrival in the village.
class CollectionHudStreak : public CollectionHudPart {
 public:
  // Tells of the last event's end, and joins and introduces the next.
  engine::Routine Introduce();
  void OnStreakEventHudClicked();
  engine::Routine OpenStreakEventPopup(bool isFirstTime);

 protected:
  void Subscribe(bool on) override;
};

}  // namespace game
