#pragma once

#include "BubbleShooterFramework/loading/BaseGameplayHUD.h"

namespace shooter {
class IBubble;
}

namespace game {

class BossHud;
class GameplayBubbleObjectiveHud;
class GameplayItemObjectiveHud;
class InGameBoosterHud;
class SuperMeterHud;
class StringFormattedUITextLocalizer;

// The HUD of the game's levels: which one this is, what is left to do, and a pause. Nothing on it reacts
// while a turn runs its course.
class VuvavedGameplayHud : public shooter::BaseGameplayHUD {
 public:
  // With the level.
  void Begin() { SetIsOn(true); }
  void Finish() { SetIsOn(false); }

  GameplayItemObjectiveHud* itemObjectiveHud() const { return m_itemObjectiveHud.Get(); }
  GameplayBubbleObjectiveHud* bubbleObjectiveHud() const { return m_bubbleObjectiveHud.Get(); }

  void Fields(engine::Fields& f) override;

 protected:
  void Setup() override;
  void Bind() override;
  void UnBind() override;

 private:
  void ShowLevelNumber();
  void OnBoardChanged(shooter::IBubble*);

  engine::Ref<GameplayItemObjectiveHud> m_itemObjectiveHud;
  engine::Ref<GameplayBubbleObjectiveHud> m_bubbleObjectiveHud;
  engine::Ref<StringFormattedUITextLocalizer> levelText;
};

}  // namespace game
