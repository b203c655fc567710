#pragma once

#include "engine/objects/Component.h"

namespace game {

class CorvaneLog;

// Tells the publisher's log, on the same object, which of its switches silences which service.
class CorvaneLogSettings : public engine::Component {
 public:
  bool CheckIfIgnored(const engine::Component& source) const;

 protected:
  void OnStart() override;

 private:
  engine::Ref<CorvaneLog> logger;
};

}  // namespace game
