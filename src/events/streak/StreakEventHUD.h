#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "events/streak/StreakEventsManager.h"

namespace game {

// The village's button for a streak event. No scene has one yet.
class StreakEventHUD : public engine::Component {
 public:
  engine::Event<> ClickEvent;

  void Init(const StreakEventData&) {}
};

}  // namespace game
