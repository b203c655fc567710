#pragma once

#include <string>

#include "engine/base/Event.h"
#include "progression/quests/QuestType.h"

namespace game {

// Where the game tells what the player has done that a quest may count.
class QuestEventBus {
 public:
  // What was done, how often, and with which decoration if any.
  static inline engine::Event<QuestType, int, const std::string&> Published;

  static void Publish(QuestType eventId, int delta, const std::string& decorationId = {}) {
    Published(eventId, delta, decorationId);
  }
};

}  // namespace game
