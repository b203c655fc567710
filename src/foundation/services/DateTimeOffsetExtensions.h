#pragma once

#include "engine/data/DateTime.h"

namespace game {

// Seconds since 1970 began in UTC, with their fraction.
inline double ToEpochTime(engine::DateTimeOffset dateTimeOffset) {
  return (dateTimeOffset.ToUtc() - engine::DateTime::FromUnixSeconds(0)).TotalSeconds();
}

}  // namespace game
