#pragma once

#include <string>
#include <utility>
#include <vector>

#include "content/constants/GameConstants.h"
#include "engine/base/Ref.h"

namespace engine {
class Routine;
}

namespace game {

// The game's side of the engine vendor's game services: what it tells them, and the resources they send.
class XALSDK : public engine::Trackable {
 public:
  using Attributes = std::vector<std::pair<std::string, std::string>>;

  // Sent at once when analytics has started, and held back until then.
  void NamedEvent(const std::string& eventName, const Attributes& parameters = {});
  // What is known of the player. Never held back.
  void UserUpdate(const Attributes& attributes);

  std::string GetBaseMessage() const { return "VEZ Base Message - No Messaging System."; }

  const bool Initialized = true;
  VEZResourceManager& ResourceManager = *GameConstants::Resources;

 private:
  engine::Routine SendWhenAnalyticsStarts();

  std::vector<std::pair<std::string, Attributes>> heldBack_;
};

// Owns the wrapper from its first use to the end of the run, so that nobody has to wait for it.
class VEZManager {
 public:
  static VEZManager& Instance();

  XALSDK SDK;
};

}  // namespace game
