#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class Template;
}

namespace shooter {

class IPoolable;

// Keeps what comes and goes all the time (bubbles, their art, pop effects, aim-line dots), by template. A
// static front over one object that survives scene changes; copies that shouldn't are dropped with their
// scene.
class PoolManager : public engine::Component {
 public:
  // The copy stored longest, or a new one. Null, and an error in the log, for no template or one without an
  // IPoolable.
  static engine::GameObject* GetInstance(const std::shared_ptr<engine::Template>& prefab);
  // Giving back what is already stored does nothing.
  static void PoolObject(engine::GameObject* gameObjectPoolable);
  static void PoolObject(IPoolable* poolable);
  static void PreloadObjects(const std::shared_ptr<engine::Template>& prefab, int quantity);
  static void CleanUpPool(bool cleanUpPersistingObjects);
};

}  // namespace shooter
