#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace game {

// The village's button for Brunko's weekly challenge. No scene has one yet.
class ChallengeModeHUD : public engine::Component {
 public:
  void InitHUD() {}
  void OpenBrunkosChallengeLeaderboard(std::function<void()> closeCallbackAction = {}) {
    if (closeCallbackAction) closeCallbackAction();
  }
};

}  // namespace game
