/*
 * A step among a level's turns that looks up the gameplay HUD in the world when it runs and
 * switches it off, or logs an error if there is none.
 */
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"
#include "level/hud/VuvavedGameplayHud.h"

namespace game {

// In the course of a level's turns.
class BubbleShooterHideGameplayHudAction : public shooter::InstantAction {
  void Do() override {
    if (auto* hud = engine::FindFirst<VuvavedGameplayHud>()) {
      hud->SetIsOn(false);
    } else {
      LogIt::Error(this, "null gameplayHud");
    }
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterHideGameplayHudAction);

}  // namespace game
