#pragma once

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/objects/Transform.h"

namespace engine {

class Scene;

enum class Inactive { Skip, Include };

// A named thing in a scene or in a template: a place, children in order, and components that make it what it
// is. Owned by its parent or its scene. Make one with NewObject or Instantiate, end it with Destroy
// (World.h).
class GameObject final : public Trackable {
 public:
  explicit GameObject(std::string name) : name_(std::move(name)), transform(*this) {}
  ~GameObject() override;

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  // What cameras and physics casts tell objects apart by, from 0 to 31.
  int Layer() const { return layer_; }
  void SetLayer(int layer);
  void SetLayerOfTree(int layer, Inactive inactive = Inactive::Include);

  bool IsActiveSelf() const { return activeSelf_; }
  // Active itself and in all its parents, in a loaded scene.
  bool IsActive() const { return active_; }
  void SetActive(bool active);

  GameObject* Parent() const { return parent_; }
  const std::vector<GameObject*>& Children() const { return children_; }
  void SetParent(GameObject* parent, bool keepWorldPlace = true);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  bool IsBelow(const GameObject& ancestor) const;
  // Null for a template and for what has been destroyed.

  // Changes when components or children come, go or change places, and when a child is switched on or off.
  std::uint32_t Structure() const { return structure_; }
  // Changes whenever that of any object does.
  static std::uint64_t Structures() { return structures_; }
  // The place among all loaded objects, parents before their children. What nothing else orders follows it.
  int SceneOrder() const;

  // "Frame/Title": by names from this object down, inactive ones too.
  GameObject* Find(std::string_view path) const;

  // Runs the component's OnCreate and OnEnable before it returns, if the object is active.
  template <class T>
  T& Add() {
    return static_cast<T&>(Add(ComponentTypeOf<T>()));
  }
  Component& Add(const ComponentType& type);

  // The first component of a class, or that implements an interface; null if there is none.
  template <class T>
  T* Get() const {
    for (Component* component : components_)
      if (T* found = Cast<T>(component)) return found;
    return nullptr;
  }
  template <class T>
  T& GetOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
  }
  // On this object or, depth first, below it.
  template <class T>
  T* GetInChildren(Inactive inactive = Inactive::Skip) const {
    if (inactive == Inactive::Skip && !activeSelf_) return nullptr;
    if (T* found = Get<T>()) return found;
    for (GameObject* child : children_)
      if (T* found = child->GetInChildren<T>(inactive)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAllInChildren(Inactive inactive = Inactive::Skip) const {
    std::vector<T*> found;
    Collect(found, inactive);
    return found;
  }
  template <class T>
  T* GetInParents() const {
    for (const GameObject* object = this; object; object = object->parent_)
      if (T* found = object->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  void Collect(std::vector<T*>& found, Inactive inactive) const {
    if (inactive == Inactive::Skip && !activeSelf_) return;
    for (Component* component : components_)
      if (T* match = Cast<T>(component)) found.push_back(match);
    for (GameObject* child : children_) child->Collect(found, inactive);
  }
  const std::vector<Component*>& Components() const { return components_; }

  // A copy with the same name that belongs to no scene yet.
  GameObject* Clone() const;

 private:
  friend class World;
  friend class Scene;
  friend class TemplateBuilder;

  template <class T>
  static T* Cast(Component* component) {
    if constexpr (std::is_base_of_v<Component, T>) {
      if (typeid(*component) == typeid(T)) return static_cast<T*>(component);
    }
    return dynamic_cast<T*>(component);
  }

  Component& Attach(const ComponentType& type);
  void Detach(Component& component);
  GameObject* CloneTree() const;
  void CopyFieldsToClone() const;
  void ForgetClone() const;
  void Leave();
  void Enter(GameObject* parent, Scene* scene);
  void SetScene(Scene* scene);
  void Number(int& next);
  static void MarkChanged(GameObject* object) {
    if (object) ++object->structure_;
    ++structures_;
  }

  std::string name_;
  std::string tag_;
  int layer_ = 0;
  bool activeSelf_ = true;
  bool active_ = false;
  bool destroyed_ = false;
  std::uint32_t structure_ = 0;
  int sceneOrder_ = 0;
  static inline std::uint64_t structures_ = 0;
  GameObject* parent_ = nullptr;
  Scene* scene_ = nullptr;
  mutable GameObject* copy_ = nullptr;  // While its tree is being cloned.
  std::vector<GameObject*> children_;
  std::vector<Component*> components_;

 public:
  Transform transform;
};

}  // namespace engine

#include "engine/objects/References.h"
