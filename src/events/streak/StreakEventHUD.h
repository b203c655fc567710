#pragma once

#include "engine/objects/Component.h"
#include "events/streak/StreakEventsManager.h"

namespace game {

// The village's button for a streak event. No scene has one yet.
class StreakEventHUD : public engine::Component {
 public:
  void Init(const StreakEventData&) {}
};

}  // namespace game
