#pragma once

#include <string>

#include "engine/base/Event.h"

namespace game {

struct QuestData {
  int goalAmount = 0;
  std::string titleLocalizationId;
};

struct Quest {
  QuestData questData;
};

// Counts what the player does into the quests. There are none yet.
class QuestManager {
 public:
  // With the old progress and the new.
  static inline engine::Event<const Quest&, int, int> QuestProgressChangeEvent;
};

}  // namespace game
