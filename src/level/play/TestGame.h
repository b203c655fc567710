#pragma once

#include <memory>

#include "BubbleShooterFramework/loading/BaseGame.h"
#include "engine/base/Event.h"
#include "level/hud/VuvavedGameplayHud.h"

namespace engine {
class Template;
}  // namespace engine

namespace game {

class AnimatorPopup;
class IPopup;

// A level on its own, with nothing around it: won or lost, it can be played again, and the next one after it.
class TestGame : public shooter::BaseGame {
 public:
  // Time to give the new shooter its board.
  engine::Event<shooter::BubbleShooter*> BubbleShooterInstantiated;

  using BaseGame::Init;
  void Init(const Level& levelData, VuvavedGameplayHud* hud);
  // The next of the game's own levels.
  void PlayNext();
  void Resume();
  void SecondChance();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  shooter::BubbleShooter* InitializeBubbleShooter(const Level& levelData) override;
  shooter::BaseGameplayHUD* InitializeHUD() override;
  void StartGame() override;
  void Win() override;
  void Lose() override;
  void Pause() override;

  void OnCreate() override;
  void OnUpdate() override;

 private:
  void OnPanelOpened(IPopup& panel);
  static bool HasNextLevel();

  std::shared_ptr<engine::Template> bubbleShooterPrefab, bossShooterPrefab;
  engine::Ref<AnimatorPopup> winPanel;
  engine::Ref<AnimatorPopup> losePanel;
  engine::Ref<AnimatorPopup> pausePanel;
  engine::Ref<engine::GameObject> nextButton;

  engine::Ref<VuvavedGameplayHud> hud_;
};

}  // namespace game
