#pragma once

#include <string>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Opens every level file of the editor's folder and plays it for some seconds, so that the log tells of those
// that don't start. It writes none of them. Control, Shift and the keypad's * start it, and stop it again.
class LoadAllLevelsTest : public engine::Component, public Singleton<LoadAllLevelsTest> {
 public:
  bool IsRunning() const { return routine_.IsRunning(); }

 protected:
  void OnCreate() override { BecomeInstance(); }
  void OnUpdate() override;

 private:
  engine::Routine LoadAllLevelsTestRoutine();
  engine::Routine PlayAndReturn();

  engine::RoutineHandle routine_;
};

}  // namespace game
