#pragma once

#include "engine/objects/Component.h"

namespace game {

// The village's button for a seasonal event.
class SeasonalEventHUD : public engine::Component {
 public:
  virtual void OnClick() {}
};

}  // namespace game
