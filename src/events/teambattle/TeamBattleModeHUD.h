#pragma once

#include "engine/objects/Component.h"

namespace game {

// The village's button for a team battle. No scene has one yet.
class TeamBattleModeHUD : public engine::Component {
 public:
  void HandleTeamBattleIconClicked() {}
};

}  // namespace game
