#pragma once

#include "engine/objects/Component.h"

namespace game {

// While the disk takes nothing: tries again until it does, and tells the player so long, but once, that
// nothing is saved.
class SavingWatch : public engine::Component {
 protected:
  void OnCreate() override;

 private:
  engine::Routine KeepSaving();
  engine::Routine Warn();

  bool isSaved_ = true;
};

}  // namespace game
