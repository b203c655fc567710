#pragma once

#include "ui/popups/AnimatorPopup.h"

namespace game {

// The bush that a tap picks. Who opens it grants the berries and closes it.
class WumpleberryHarvestSequencePopup : public AnimatorPopup {
 public:
  engine::Event<> DoneAction;
  void OnHarvestDone() { DoneAction(); }
};

}  // namespace game
