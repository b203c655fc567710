/*
 * Stays alive across scenes and logs low memory warnings with the device's system, its model and
 * the session time. It frees no memory itself.
 */
#include "foundation/services/MemoryManager.h"

#include "engine/data/Format.h"
#include "engine/device/Device.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(MemoryManager);

void MemoryManager::OnCreate() {
  engine::KeepAcrossScenes(Object());
}

void MemoryManager::ReceivedMemoryWarning() {
  LogIt::Warn("Memory Manager RECEIVED LOW MEMORY WARNING!");
  const engine::Device& device = engine::Device::Instance();
  LogIt::Error(
      this,
      engine::Format("Received low memory warning on Device Name: {0} Device model: {1} Session time: {2}",
                     device.system, device.model, engine::Time::Real()));
}

void MemoryManager::Methods(engine::Methods& m) {
  Component::Methods(m);
  // Registered under this string, so renaming the method in C++ alone doesn't change the name it
  // is found by.
  m("ReceivedMemoryWarning", &MemoryManager::ReceivedMemoryWarning);
}

}  // namespace game
