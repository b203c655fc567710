#include "engine/machine/Device.h"
#include "engine/machine/Format.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "foundation/LogIt.h"

namespace game {

// Reports when the device runs short of memory.
class MemoryManager : public engine::Component {
 public:
  // The device's notice calls this by its name.
  void ReceivedMemoryWarning() {
    LogIt::Warn("Memory Manager RECEIVED LOW MEMORY WARNING!");
    const engine::Device& device = engine::Device::Get();
    LogIt::Error(
        this,
        engine::Format("Received low memory warning on Device Name: {0} Device model: {1} Session time: {2}",
                       device.system, device.model, engine::Time::Real()));
  }

  void Methods(engine::Methods& m) override {
    Component::Methods(m);
    m("ReceivedMemoryWarning", &MemoryManager::ReceivedMemoryWarning);
  }

 protected:
  void OnStart() override { engine::KeepAcrossScenes(Object()); }
};
ENGINE_COMPONENT(MemoryManager);

}  // namespace game
