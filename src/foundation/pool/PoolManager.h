#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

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
  using Prefab = std::shared_ptr<engine::Template>;

  // The copy stored longest, or a new one, switched on and spawned. Null, and an error in the log, for no
  // template or one without an IPoolable.
  static engine::GameObject* GetInstance(const Prefab& prefab);
  // Giving back what is stored already does nothing.
  static void PoolObject(engine::GameObject* gameObjectPoolable);
  static void PoolObject(IPoolable* poolable);
  // Makes sure that at least so many copies are stored.
  static void PreloadObjects(const Prefab& prefab, int quantity);
  static void CleanUpPool(bool cleanUpPersistingObjects);

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  // Holds its template, so that no other can take its address.
  struct Pool {
    Prefab prefab;
    std::vector<engine::Ref<IPoolable>> stored;
    engine::Ref<engine::GameObject> container;
    bool shouldPersist = false;
  };

  static PoolManager& Instance();
  static engine::GameObject* MakeInstance(const Prefab& prefab);
  engine::GameObject* TakeStored(const Prefab& prefab);
  Pool& PoolOf(const Prefab& prefab);
  bool IsStored(const IPoolable& poolable) const;
  void Store(IPoolable& poolable);
  void CleanUp(bool cleanUpPersistingObjects);

  std::unordered_map<const engine::Template*, Pool> pools_;
  // Parent of what was handed out again, so that it goes with the scene.
  engine::Ref<engine::GameObject> unparented_;
};

}  // namespace shooter
