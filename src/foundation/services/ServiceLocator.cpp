/*
 * Keeps services as untyped pointers under their type; GetService may cast one back because
 * RegisterService used the same T as the key.
 */
#include "foundation/services/ServiceLocator.h"

#include <stdexcept>

#include "engine/base/PerRun.h"
#include "engine/objects/ComponentType.h"

namespace game {

ServiceLocator& ServiceLocator::Instance() {
  static engine::PerRun<ServiceLocator> instance;
  return *instance;
}

void ServiceLocator::Add(const std::type_info& type, std::shared_ptr<void> service) {
  // A failed emplace leaves the earlier service in place; RemoveService has to come before a
  // replacement.
  if (!_services.emplace(type, std::move(service)).second)
    throw std::logic_error("Service " + engine::ReadableTypeName(type) + " is registered already");
}

void* ServiceLocator::Find(const std::type_info& type) const {
  auto service = _services.find(type);
  if (service != _services.end()) return service->second.get();
  throw std::runtime_error("Service " + engine::ReadableTypeName(type) + " not found");
}

}  // namespace game
