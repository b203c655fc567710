#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {
class GameObject;
class SpriteRenderer;
class Template;
}  // namespace engine

namespace shooter {

// What the object pool hands out and takes back instead of making and destroying it.
class IPoolable {
 public:
  virtual ~IPoolable() = default;
  // Whether stored copies of the template survive a change of scene.
  virtual bool ShouldPersistInPool() const = 0;
  virtual engine::GameObject& GetGameObject() const = 0;
  // After a copy was switched on and handed out: once for each life, the first included.
  virtual void OnSpawn() = 0;
  // After it was switched off, before it is stored.
  virtual void OnDespawn() = 0;

  // What this is a copy of; the pool sets it.
  std::shared_ptr<engine::Template> prefab;

 private:
  friend class PoolManager;

  struct Opacity {
    engine::Ref<engine::SpriteRenderer> renderer;
    float alpha;
  };
  // As authored: a copy that has faded out is to be seen again in its next life.
  std::vector<Opacity> opacities_;
};

}  // namespace shooter
