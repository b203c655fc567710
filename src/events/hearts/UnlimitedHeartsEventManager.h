#pragma once

#include <optional>
#include <string>

#include "engine/machine/DateTime.h"

namespace game {

struct UnlimitedHeartsEventData {
  std::string m_id;
  std::string m_messageLocalizationId;
  engine::DateTime startDate;
  int hourDuration = 0;
};

// Knows the hours in which everybody's lives are unlimited. None are scheduled yet.
class UnlimitedHeartsEventManager {
 public:
  static std::optional<UnlimitedHeartsEventData> GetCurrentEvent() { return std::nullopt; }
};

}  // namespace game
