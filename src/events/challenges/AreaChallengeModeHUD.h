#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace game {

// The village's button for the challenge of an area. No scene has one yet.
class AreaChallengeModeHUD : public engine::Component {
 public:
  void InitHUD() {}
  void HandleBrunkosIconClicked() { OpenAreaChallengeLeaderboard(); }
  void OpenAreaChallengeLeaderboard(std::function<void()> closeCallbackAction = {}) {
    if (closeCallbackAction) closeCallbackAction();
  }
  void OpenAreaChallengeAdvise(std::function<void()> closeCallbackAction = {}) {
    if (closeCallbackAction) closeCallbackAction();
  }
};

}  // namespace game
