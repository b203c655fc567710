#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Tells the event map that the title is still in charge: while that holds, its timer opens no popup.
class AuxiliarTitleLoad : public engine::Component, public Singleton<AuxiliarTitleLoad> {
 public:
  bool isTitle = false;

 protected:
  void OnCreate() override { BecomeInstance(); }
  void OnStart() override { isTitle = true; }
};

}  // namespace game
