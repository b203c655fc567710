#pragma once

#include <string>

#include "engine/routines/Routine.h"

namespace game {

// Signs the device in to the game services, which keep the remote configuration and some of the boards.
class GameServicesSignIn {
 public:
  // Ends at once for who is signed in, and also when it fails.
  static engine::Routine Run();
  // For a start without a network: the services then know what they knew last.
  static engine::Routine RecallLastSession();
  // Of the services' environments, the one that this build goes by: "production" or "staging".
  static std::string Environment();
};

}  // namespace game
