#pragma once

#include <string>

#include "engine/machine/DateTime.h"

namespace game {

struct SeasonalEventData {
  std::string ID;
  int requiredLevel = 0;
  engine::DateTime parsedStartTime;
};

// Runs the seasonal events. None is scheduled yet.
class SeasonalEventManager {
 public:
  // One without an id for none.
  static SeasonalEventData GetNextSeasonalEventInDays(int /*days*/) { return {}; }
};

}  // namespace game
