#pragma once

#include "engine/objects/Component.h"

namespace game {

// The village's button for the events calendar, with the number of running events. The scene has none yet.
class EventWallButton : public engine::Component {
 public:
  void Init() {}
  void DisableIndicator() {}
};

}  // namespace game
