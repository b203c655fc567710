#pragma once

#include <optional>
#include <string>

#include "engine/machine/DateTime.h"

namespace game {

struct SeasonalEventData {
  std::string ID;
  int requiredLevel = 0;
  engine::DateTime parsedStartTime;
};

// The player's part in one.
struct ActiveSeasonalEvent {
  int progress = 0;
};

// Runs the seasonal events. None is scheduled yet.
class SeasonalEventManager {
 public:
  static bool seasonalEventInProgress() { return false; }
  static bool HasCompletedSeasonalEvent() { return false; }
  static std::optional<ActiveSeasonalEvent> GetCurrentSeasonalEventState() { return std::nullopt; }
  // One without an id for none.
  static SeasonalEventData GetNextSeasonalEventInDays(int /*days*/) { return {}; }
};

}  // namespace game
