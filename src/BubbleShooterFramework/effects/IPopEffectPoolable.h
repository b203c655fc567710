#pragma once

#include "engine/base/Event.h"

namespace engine {
class GameObject;
}

namespace shooter {

// A pop effect whose particles can fly to a target.
class IPopEffectPoolable {
 public:
  virtual ~IPopEffectPoolable() = default;
  // Once for each time that a target was given.
  engine::Event<> EffectReachedTarget;
  // Null lets the particles fly free.
  virtual void InitTarget(engine::GameObject* target) = 0;
  // Particles are still flying there, after the rest of the effect may be over.
  virtual bool IsUnderWay() const { return false; }
};

}  // namespace shooter
