/*
 * Gives the pool's interface its plainest component: spawning and despawning do nothing, and one
 * serialized flag decides whether stored copies outlive a scene change.
 */
#pragma once

#include "engine/objects/Component.h"
#include "foundation/pool/IPoolable.h"

namespace shooter {

// Makes an object of no further kind poolable.
class BasePoolable : public engine::Component, public IPoolable {
 public:
  bool ShouldPersistInPool() const override { return m_shouldPersistInPool; }
  engine::GameObject& GetGameObject() const override { return Object(); }
  void OnSpawn() override {}
  void OnDespawn() override {}

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_shouldPersistInPool", m_shouldPersistInPool);
  }

 private:
  // Read each time a copy is stored.
  bool m_shouldPersistInPool = false;
};

}  // namespace shooter
