#pragma once

#include "engine/objects/Component.h"

namespace game {

// Tells the player when the disk takes nothing, once a run. The next save is the next try.
class SavingWatch : public engine::Component {
 protected:
  void OnCreate() override;

 private:
  engine::Routine Warn();
};

}  // namespace game
