#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace game {

// The village's buttons for the challenges. The scene has none of them yet.
class ChallengeModeHUD : public engine::Component {
 public:
  virtual void OpenBrunkosChallengeLeaderboard(std::function<void()> /*closeCallback*/ = {}) {}
};

class AreaChallengeModeHUD : public engine::Component {
 public:
  virtual void OpenAreaChallengeAdvise(std::function<void()> /*closeCallback*/ = {}) {}
  virtual void OpenAreaChallengeLeaderboard(std::function<void()> /*closeCallback*/ = {}) {}
  virtual void HandleBrunkosIconClicked() {}
};

class TeamBattleModeHUD : public engine::Component {
 public:
  virtual void HandleTeamBattleIconClicked() {}
};

}  // namespace game
