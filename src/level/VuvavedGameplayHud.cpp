/*
 * Ties the HUD to the shooter's input: when that is switched on or off, the HUD's controls follow.
 * UnBind allows for a missing shooter.
 */
#include "level/VuvavedGameplayHud.h"

#include "BubbleShooterFramework/BubbleShooter.h"

namespace game {

ENGINE_COMPONENT(VuvavedGameplayHud);

void VuvavedGameplayHud::Bind() {
  BaseGameplayHUD::Bind();
  GetBubbleShooter()->InputEnabledChangeEvent.Add(this, &VuvavedGameplayHud::SetInteractable);
}

void VuvavedGameplayHud::UnBind() {
  BaseGameplayHUD::UnBind();
  if (GetBubbleShooter())
    GetBubbleShooter()->InputEnabledChangeEvent.Remove(this, &VuvavedGameplayHud::SetInteractable);
}

}  // namespace game
