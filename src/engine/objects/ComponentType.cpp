/*
 * Keeps a registry from short class names to component types, filled by RegisterComponentType and
 * searched by FindComponentType.
 */
#include "engine/objects/ComponentType.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <unordered_map>

namespace engine {
namespace {

// A local static is built on first use, so registrations from other files' static initialisers
// find it ready.
std::unordered_multimap<std::string_view, const ComponentType*>& Types() {
  static std::unordered_multimap<std::string_view, const ComponentType*> types;
  return types;
}

}  // namespace

std::string ReadableTypeName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                              std::free);
  return status == 0 ? name.get() : type.name();
}

namespace detail {

// Stores only the address, so the type must outlive the registry, as the static in ComponentTypeOf
// does.
const ComponentType& RegisterComponentType(const ComponentType& type) {
  Types().emplace(type.name, &type);
  return type;
}

}  // namespace detail

const ComponentType* FindComponentType(std::string_view name) {
  std::size_t colon = name.rfind(':');
  // "shooter::Board" is looked up as "Board", then compared in full below.
  std::string_view shortName = colon == name.npos ? name : name.substr(colon + 1);
  const ComponentType* found = nullptr;
  auto [first, last] = Types().equal_range(shortName);
  for (auto type = first; type != last; ++type) {
    if (colon != name.npos && type->second->qualifiedName != name) continue;
    // Registering one type twice is no ambiguity; two different types are.
    if (found && found != type->second) return nullptr;
    found = type->second;
  }
  return found;
}

}  // namespace engine
