/*
 * Collects factories by service type, builds their services and looks them up by type. A factory
 * receives the loader and may ask it for other services, so FindOrCreate can run in the middle of
 * CreateServices.
 */
#include "foundation/services/BaseServiceLoader.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "foundation/logging/ClassName.h"

namespace game {

ENGINE_COMPONENT(BaseServiceLoader);

void BaseServiceLoader::OnCreate() {
  if (!BecomeInstance()) return;
  // Where two factories name the same type, the later one replaces the earlier.
  for (IServiceFactory* factory : Object().GetAllInChildren<IServiceFactory>())
    m_serviceFactories[factory->GetServiceType()] = factory;
  if (m_autoCreate) CreateServices();
}

void BaseServiceLoader::CreateServices() {
  if (m_areServicesLoaded) return;
  // Checked at each step, because an earlier factory may have had this service made already.
  for (const auto& [type, factory] : m_serviceFactories)
    if (!m_createdServices.contains(type)) AddService(type, factory->CreateService(*this));
  // Set only after the loop: if a factory throws, another call makes just those still missing.
  m_areServicesLoaded = true;
}

bool BaseServiceLoader::AddService(std::type_index key, std::shared_ptr<IService> service) {
  // Refuses a second service for a type, and also the same object under a second type.
  bool isKnown =
      m_createdServices.contains(key) ||
      std::ranges::any_of(m_createdServices, [&](const auto& entry) { return entry.second == service; });
  if (isKnown) {
    engine::Log::Warning("Service already exists");
    return false;
  }
  m_createdServices.emplace(key, std::move(service));
  return true;
}

IService* BaseServiceLoader::FindOrCreate(const std::type_info& type) {
  if (auto service = m_createdServices.find(type); service != m_createdServices.end())
    return service->second.get();
  std::string name = ClassName(type);
  engine::Log::Warning("Cound not find service with type - " + name);
  IServiceFactory** factory = m_serviceFactories.Find(type);
  if (!factory) {
    engine::Log::Error("Service factory and service not found for type - " + name);
    return nullptr;
  }
  engine::Log::Warning("Creating Service for type - " + name);
  std::shared_ptr<IService> service = (*factory)->CreateService(*this);
  AddService(type, service);
  return service.get();
}

void BaseServiceLoader::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_autoCreate", m_autoCreate);
}

}  // namespace game
