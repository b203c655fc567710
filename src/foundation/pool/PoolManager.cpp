/*
 * Recycles objects by template, so that a copy is instantiated only when none is stored.
 * GetInstance takes a stored copy or makes one; PoolObject leads to Store, which switches the copy
 * off, restores its opacities and parks it under its pool's container. That parent is also the
 * mark by which a copy counts as stored, so lists and parents have to change together. When a
 * scene is unloaded, CleanUp drops the pools that don't persist.
 */
#include "foundation/pool/PoolManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/resources/Template.h"
#include "foundation/pool/IPoolable.h"

namespace shooter {

using engine::GameObject;
using engine::Ref;

namespace {
Ref<PoolManager> instance;
}  // namespace

PoolManager& PoolManager::Instance() {
  // The new component's OnCreate sets instance, which the next line relies on.
  if (!instance) engine::NewObject<PoolManager>("PoolManager");
  return *instance;
}

void PoolManager::OnCreate() {
  if (instance) return engine::Destroy(this);
  instance = this;
  engine::KeepAcrossScenes(Object());
  engine::World::Instance().SceneUnloaded.Add(this, [this](const std::string&) { CleanUp(false); });
}

void PoolManager::OnDestroy() {
  // A surplus manager that destroyed itself in OnCreate ends here too and must not clear the
  // pointer to the real one.
  if (instance == this) instance = nullptr;
}

GameObject* PoolManager::GetInstance(const Prefab& prefab) {
  if (!prefab) {
    engine::Log::Error("The prefab is null. Can't fetch the instance.");
    return nullptr;
  }
  GameObject* stored = Instance().TakeStored(prefab);
  return stored ? stored : MakeInstance(prefab);
}

// Removes the first living copy from the list along with the dead entries before it. With {dead,
// dead, A, B} stored it takes A and leaves {B}; with only dead ones it empties the list and
// returns null.
GameObject* PoolManager::TakeStored(const Prefab& prefab) {
  auto pool = pools_.find(prefab.get());
  if (pool == pools_.end()) return nullptr;
  auto& stored = pool->second.stored;
  // A copy may have been destroyed by somebody else meanwhile.
  auto first = std::ranges::find_if(stored, [](const auto& copy) { return bool(copy); });
  // Copied out first, since the erase invalidates the iterator.
  Ref<IPoolable> copy = first == stored.end() ? nullptr : *first;
  stored.erase(stored.begin(), first == stored.end() ? first : first + 1);
  if (!copy) return nullptr;
  if (!unparented_) unparented_ = &engine::NewObject("UnparentedPooledObjects");
  GameObject& object = copy->GetGameObject();
  // Leaving the container is what makes IsStored false again; without it the copy could not be
  // given back later.
  object.SetParent(unparented_.Get(), false);
  object.SetActive(true);
  copy->OnSpawn();
  return &object;
}

GameObject* PoolManager::MakeInstance(const Prefab& prefab) {
  GameObject& object = engine::Instantiate(prefab);
  object.SetName(prefab->Root().Name() + "(Poolable)");
  auto* poolable = object.Get<IPoolable>();
  if (!poolable) {
    engine::Log::Error(
        "The gameObject you are trying to instantiate must have an IPoolable component attached to it.");
    return nullptr;
  }
  poolable->prefab = prefab;
  // Recorded before the copy is switched on and spawned, so that nothing started there can alter
  // the authored values. Inactive renderers count too, as they may be shown later.
  for (auto* renderer : object.GetAllInChildren<engine::SpriteRenderer>(engine::Inactive::Include))
    poolable->opacities_.push_back({renderer, renderer->color.a});
  object.SetActive(true);
  poolable->OnSpawn();
  return &object;
}

void PoolManager::PoolObject(GameObject* gameObjectPoolable) {
  auto* poolable = gameObjectPoolable ? gameObjectPoolable->Get<IPoolable>() : nullptr;
  if (poolable) return PoolObject(poolable);
  engine::Log::Error(
      "The gameObject you are trying to pool must have an IPoolable component attached to it.");
}

void PoolManager::PoolObject(IPoolable* poolable) {
  if (poolable) Instance().Store(*poolable);
}

// Compares parents instead of searching the list, so the cost doesn't grow with the pool.
bool PoolManager::IsStored(const IPoolable& poolable) const {
  auto pool = pools_.find(poolable.prefab.get());
  return pool != pools_.end() && pool->second.container &&
         poolable.GetGameObject().Parent() == pool->second.container.Get();
}

void PoolManager::Store(IPoolable& poolable) {
  GameObject& object = poolable.GetGameObject();
  if (IsStored(poolable)) return;
  object.SetActive(false);
  // Who heard of the end of something may have given it back in the middle of this.
  if (IsStored(poolable)) return;
  poolable.OnDespawn();
  // An object that MakeInstance didn't make has no template unless something else set it, so there
  // is no pool to file it under and it is destroyed.
  if (!poolable.prefab) {
    engine::Log::Error("gameObject.name - Prefab is null.");
    return engine::Destroy(&object);
  }
  for (const auto& [renderer, alpha] : poolable.opacities_)
    if (renderer) renderer->color.a = alpha;
  Pool& pool = PoolOf(poolable.prefab);
  // The copy stored last decides for the whole pool.
  pool.shouldPersist = poolable.ShouldPersistInPool();
  pool.stored.emplace_back(&poolable);
  object.SetParent(pool.container.Get(), false);
}

PoolManager::Pool& PoolManager::PoolOf(const Prefab& prefab) {
  Pool& pool = pools_[prefab.get()];
  pool.prefab = prefab;
  // Also replaces a container that has been destroyed since.
  if (!pool.container) pool.container = &engine::NewObject(prefab->Root().Name(), &Object());
  return pool;
}

// Takes all copies out before giving any back; returning each at once would let the next turn
// fetch the same one. For quantity 3 with 1 stored, it takes that one, makes 2 and stores 3. Every
// copy goes through OnSpawn and OnDespawn on the way.
void PoolManager::PreloadObjects(const Prefab& prefab, int quantity) {
  std::vector<GameObject*> copies;
  for (int i = 0; i < quantity; ++i)
    if (GameObject* copy = GetInstance(prefab)) copies.push_back(copy);
  for (GameObject* copy : copies) PoolObject(copy);
}

void PoolManager::CleanUpPool(bool cleanUpPersistingObjects) {
  // Doesn't go through Instance, which would create a manager just to clean it.
  if (instance) instance->CleanUp(cleanUpPersistingObjects);
}

void PoolManager::CleanUp(bool cleanUpPersistingObjects) {
  engine::Destroy(unparented_.Get());
  // Cleared at once, so that the next TakeStored makes a new parent rather than using the one
  // given up here.
  unparented_ = nullptr;
  std::erase_if(pools_, [=](const auto& entry) {
    const Pool& pool = entry.second;
    if (pool.shouldPersist && !cleanUpPersistingObjects) return false;
    engine::Destroy(pool.container.Get());
    return true;
  });
}

}  // namespace shooter
