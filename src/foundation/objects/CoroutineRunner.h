#pragma once

#include "foundation/services/Singleton.h"

namespace game {

// Runs routines for those who are no components themselves. They end with its scene; engine::StartRoutine
// runs what goes on across scenes.
class CoroutineRunner : public engine::Component, public Singleton<CoroutineRunner> {
 protected:
  // The first one stays; a later one goes and leaves its object alone.
  void OnCreate() override { Instance() ? engine::Destroy(this) : SetInstance(this); }
};

}  // namespace game
