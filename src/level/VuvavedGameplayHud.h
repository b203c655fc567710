#pragma once

#include "BubbleShooterFramework/BaseGameplayHUD.h"

namespace game {

// The HUD of the game's levels. Nothing on it reacts while a turn runs its course.
class VuvavedGameplayHud : public shooter::BaseGameplayHUD {
 protected:
  void Bind() override;
  void UnBind() override;
};

}  // namespace game
