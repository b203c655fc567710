#pragma once

#include <optional>
#include <string>

#include "engine/machine/DateTime.h"
#include "events/challenges/EventProgress.h"

namespace game {

struct SeasonalEventData {
  std::string ID;
  int requiredLevel = 0;
  engine::DateTime parsedStartTime;
};

struct ActiveSeasonalEvent : EventProgress {
  int progress = 0;
};

// Runs the seasonal events. None is scheduled yet.
class SeasonalEventManager {
 public:
  // Picks an event when none is saved.
  static void Init() {}
  // Whether an event's definition is loaded, running or not.
  static bool HasCurrentEvent() { return false; }
  static bool HasCompletedSeasonalEvent() { return false; }
  static bool seasonalEventInProgress() { return false; }
  static std::optional<ActiveSeasonalEvent> GetCurrentSeasonalEventState() { return std::nullopt; }
  static void SetNewSeasonalEventData(const ActiveSeasonalEvent&, bool /*sync*/) {}
  // One without an id for none.
  static SeasonalEventData GetNextSeasonalEventInDays(int /*days*/) { return {}; }
};

}  // namespace game
