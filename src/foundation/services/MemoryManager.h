#pragma once

#include "engine/objects/Component.h"

namespace game {

// Reports when the device runs short of memory.
class MemoryManager : public engine::Component {
 public:
  // The device's notice calls this by its name.
  void ReceivedMemoryWarning();

  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;
};

}  // namespace game
