#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>

#include "engine/base/OrderedMap.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

class BaseServiceLoader;

class IService {
 public:
  virtual ~IService() = default;
};

// A component below a service loader that makes one service.
class IServiceFactory {
 public:
  // The loader has the services that this one needs.
  virtual std::shared_ptr<IService> CreateService(BaseServiceLoader& serviceLoader) = 0;
  // What the service is asked for as.
  virtual std::type_index GetServiceType() const = 0;

 protected:
  ~IServiceFactory() = default;
};

// Builds services from the factories below its object and keeps them across scenes. The first loader stays; a
// later one goes without building anything. Nobody uses one yet: ServiceInitializer makes the game's
// services.
class BaseServiceLoader : public engine::Component, public Singleton<BaseServiceLoader> {
 public:
  // Those that are missing; once only, unless a factory throws.
  virtual void CreateServices();
  // False for a service, or a type, that is there already.
  bool AddService(std::type_index key, std::shared_ptr<IService> service);
  // Made now if it must be; null when nothing makes it.
  template <class T>
  T* GetService() {
    return dynamic_cast<T*>(FindOrCreate(typeid(T)));
  }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  IService* FindOrCreate(const std::type_info& type);

  bool m_autoCreate = true;
  engine::OrderedMap<std::type_index, IServiceFactory*> m_serviceFactories;
  std::unordered_map<std::type_index, std::shared_ptr<IService>> m_createdServices;
  bool m_areServicesLoaded = false;
};

}  // namespace game
