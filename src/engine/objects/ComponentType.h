#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace engine {

class Component;

// The hooks that cost something in a frame, kept in lists of the components that override them.
enum class Hook : unsigned char { Start, FixedUpdate, Update, LateUpdate };
inline constexpr int kHookCount = 4;

// What the engine knows of a class of components. A class whose own name would read badly in authored data
// gives another one as `static constexpr const char* kAuthoredName`.
struct ComponentType {
  std::string qualifiedName;  // "shooter::Board"
  std::string name;           // "Board"
  const std::type_info* type;
  Component* (*create)();
  bool hooks[kHookCount];
};

// "shooter::Board"
std::string ReadableTypeName(const std::type_info& type);

namespace detail {

// A hook is overridden when its member pointer belongs to another class than Component. Deriving reaches the
// protected ones.
template <class T>
struct HookProbe : T {
  static ComponentType Describe();
};

const ComponentType& RegisterComponentType(const ComponentType& type);

}  // namespace detail

template <class T>
const ComponentType& ComponentTypeOf() {
  static const ComponentType type = detail::HookProbe<T>::Describe();
  return type;
}

// By short name, or by qualified name where two classes share the short one. Null for an unknown or ambiguous
// name.
const ComponentType* FindComponentType(std::string_view name);

}  // namespace engine

// In the class's .cpp file, in its namespace: makes the class known to authored data.
#define ENGINE_COMPONENT(Type)                                               \
  [[maybe_unused]] static const ::engine::ComponentType& Type##_registered = \
      ::engine::detail::RegisterComponentType(::engine::ComponentTypeOf<Type>())
