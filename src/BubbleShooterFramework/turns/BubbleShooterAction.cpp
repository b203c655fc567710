#include "BubbleShooterFramework/turns/BubbleShooterAction.h"

#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"
#include "level/hud/VuvavedGameplayHud.h"

namespace shooter {

void BubbleShooterAction::OnCreate() {
  bubbleShooter_ = Object().Get<BubbleShooter>();
}

void BubbleShooterAction::Exit() {
  if (stopListening_) std::exchange(stopListening_, nullptr)();
}

game::VuvavedGameplayHud* BubbleShooterAction::GameplayHud() {
  if (!gameplayHud_) gameplayHud_ = engine::FindFirst<game::VuvavedGameplayHud>();
  if (!gameplayHud_) game::LogIt::Error(this, "null m_gameplayHud");
  return gameplayHud_.Get();
}

void BubbleShooterAction::End(const std::string& event) {
  if (event.empty()) {
    Finish();
  } else {
    Send(event);
  }
}

}  // namespace shooter
