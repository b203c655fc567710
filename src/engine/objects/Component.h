#pragma once

#include <string>

#include "engine/base/Fields.h"
#include "engine/base/Ref.h"
#include "engine/objects/ComponentType.h"
#include "engine/routines/Routine.h"

namespace engine {

class GameObject;
class Methods;
class Transform;

// What an object is and does. Constructors run for templates too and do nothing but set defaults; OnCreate is
// where life begins.
class Component : public Trackable {
 public:
  ~Component() override;

  GameObject& Object() const { return *object_; }
  Transform& GetTransform() const;
  const ComponentType& Type() const { return *type_; }
  // "Board (shooter::Board)"
  std::string ToText() const;

  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Enabled, on an object that is active together with all its parents.
  bool IsActiveAndEnabled() const { return live_; }

  // The class's authored fields. An override calls its base first.
  virtual void Fields(engine::Fields& fields) { fields("enabled", enabled_); }
  // What authored data may call (Methods.h). An override calls its base first.
  virtual void Methods(engine::Methods&) {}

  // Runs the first step at once. The routine ends when the object is switched off or destroyed, not when only
  // this component is disabled.
  RoutineHandle StartRoutine(Routine routine) { return engine::StartRoutine(std::move(routine), this); }
  void StopAllRoutines() { StopRoutinesOf(*this); }

  // The object stands below another one, or none, now.
  virtual void OnParentChanged([[maybe_unused]] bool keepsWorldPlace) {}
  // Authored fields were written from outside: by an animation, or by a tool.
  virtual void OnFieldsChanged() {}

 protected:
  // Once, before the call that made the object returns, or when it is first switched on. All components of
  // the tree exist by then, with their fields filled.
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  // Once, in the first frame in which the component is active and enabled, before its first update.
  virtual void OnStart() {}
  virtual void OnFixedUpdate() {}
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnPause(bool) {}
  virtual void OnFocus(bool) {}
  virtual void OnQuit() {}

 private:
  friend class GameObject;
  friend class World;
  friend struct detail::Run;
  template <class T>
  friend struct detail::HookProbe;
  friend void StopRoutinesOf(Component&, bool);

  GameObject* object_ = nullptr;
  const ComponentType* type_ = nullptr;
  Component* copy_ = nullptr;  // While its tree is being cloned.
  int hookPlaces_[kHookCount] = {-1, -1, -1, -1};
  int routines_ = 0;
  bool enabled_ = true;
  bool created_ = false;
  bool started_ = false;
  bool live_ = false;
  bool destroyed_ = false;  // By itself, not with its object.
};

namespace detail {

template <class T>
ComponentType HookProbe<T>::Describe() {
  using Method = void (Component::*)();
  ComponentType type;
  type.type = &typeid(T);
  type.qualifiedName = ReadableTypeName(typeid(T));
  std::size_t colon = type.qualifiedName.rfind(':') + 1;
  if constexpr (requires { T::kAuthoredName; })
    type.qualifiedName.replace(colon, std::string::npos, T::kAuthoredName);
  type.name = type.qualifiedName.substr(colon);
  type.create = []() -> Component* { return new T; };
  type.hooks[int(Hook::Start)] = !std::is_same_v<decltype(&HookProbe::OnStart), Method>;
  type.hooks[int(Hook::FixedUpdate)] = !std::is_same_v<decltype(&HookProbe::OnFixedUpdate), Method>;
  type.hooks[int(Hook::Update)] = !std::is_same_v<decltype(&HookProbe::OnUpdate), Method>;
  type.hooks[int(Hook::LateUpdate)] = !std::is_same_v<decltype(&HookProbe::OnLateUpdate), Method>;
  return type;
}

}  // namespace detail

}  // namespace engine
