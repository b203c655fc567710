#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

struct StreakEventData;

// The village's button for a winning streak. The scene has none yet.
class StreakEventHUD : public engine::Component {
 public:
  engine::Event<> ClickEvent;

  void Init(const StreakEventData&) {}
};

}  // namespace game
