#pragma once

#include "engine/device/Settings.h"

namespace online {

// Whether this server lets its players do to one another what only testers and operators may. Never one that
// real players use.
inline bool AllowsTesters() {
  return engine::Settings::Get("SERVER_ALLOWS_TESTERS") == "true";
}

}  // namespace online
