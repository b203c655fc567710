#pragma once

#include "engine/objects/Component.h"

namespace game {

// The village's button for an event map.
class VuvavedMinimapEventHUD : public engine::Component {
 public:
  virtual void OnClick() {}
};

}  // namespace game
