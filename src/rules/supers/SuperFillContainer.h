#pragma once

#include "engine/base/Event.h"

namespace game {

// The count behind the super meter: steps so far against steps needed.
class SuperFillContainer {
 public:
  // With the fill value; never while the meter is off.
  engine::Event<float> SuperFillChanged;

  // From 0 to 1; -1 while the meter is off.
  float FillValue() const;
  int BubblesSoFar() const { return bubblesSoFar_; }
  int BubblesNeededForSuper() const { return bubblesNeededForSuper_; }
  // A negative number switches the meter off.
  void SetBubblesNeededForSuper(int bubbles);

  // The multiplier works on the whole count, not on the amount. Tells nobody.
  void Increment(int amount, float fillMultiplier);
  void Reset();
  void Fill();
  void DispatchChangedEvent() const;

 private:
  int bubblesNeededForSuper_ = 0;
  int bubblesSoFar_ = 0;
};

}  // namespace game
