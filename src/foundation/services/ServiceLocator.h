#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>

namespace game {

// The services that everybody shares, each under the very type it was registered as. They live as long as the
// game.
class ServiceLocator {
 public:
  static ServiceLocator& Instance();

  // Throws std::logic_error when the type has a service already.
  template <class T>
  void RegisterService(std::shared_ptr<T> service) {
    Add(typeid(T), std::move(service));
  }
  // Throws std::runtime_error for a service that was never registered.
  template <class T>
  T& GetService() const {
    return *static_cast<T*>(Find(typeid(T)));
  }
  template <class T>
  bool Contains() const {
    return _services.contains(typeid(T));
  }
  template <class T>
  void RemoveService() {
    _services.erase(typeid(T));
  }

 private:
  void Add(const std::type_info& type, std::shared_ptr<void> service);
  void* Find(const std::type_info& type) const;

  std::unordered_map<std::type_index, std::shared_ptr<void>> _services;
};

}  // namespace game
