#pragma once

#include "engine/base/Json.h"

namespace game::research {

// The engine's own analytics, for hunting a fault in the field.
class Analytics {
 public:
  // A few plain values. Why they were refused is in the log.
  static void CrashResearch(const engine::Json::Object& keyValues);
};

}  // namespace game::research
