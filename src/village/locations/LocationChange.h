#pragma once

#include <string>

#include "village/locations/LocationGoalHud.h"

namespace game {

// The one way to another location of the village. The player's record says where they are, and the village's
// graph leads there. It isn't new any more then. Saving is left to the caller.
struct LocationChange {
  // Whether the last tap that counted was long enough ago; if so, this one is the last now.
  static bool AcceptTap(long long& lastClickedFrame);
  static void GoTo(const std::string& locationId, engine::StateGraph* village,
                   const std::string& event = LocationGoalHud::EventName);
  // To one that was picked by its name: no popup stays open.
  static void GoToPicked(const std::string& locationId, engine::StateGraph* village,
                         const std::string& event = LocationGoalHud::EventName);
};

}  // namespace game
