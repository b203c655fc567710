#pragma once

#include <memory>
#include <string>

#include "engine/objects/Component.h"

namespace game {
struct FlatLevelData;
using ILevelData = FlatLevelData;
}  // namespace game

namespace shooter {

class BaseGameplayHUD;
class BubbleShooter;

// One level being played: makes its shooter and its HUD, and decides what follows when it is won, lost or
// paused.
class BaseGame : public engine::Component {
 public:
  using Level = std::shared_ptr<const game::ILevelData>;

  virtual void Init(const Level& levelData);

  BubbleShooter* GetBubbleShooter() const { return bubbleShooter_.Get(); }
  BaseGameplayHUD* GameplayHud() const { return gameplayHud_.Get(); }

  virtual void GoToWorldMap();
  // Loads the same scene again.
  virtual void Replay();

  void Fields(engine::Fields& f) override;

 protected:
  virtual BubbleShooter* InitializeBubbleShooter(const Level& levelData) = 0;
  virtual BaseGameplayHUD* InitializeHUD() = 0;
  virtual void StartGame() = 0;
  virtual void Win() = 0;
  virtual void Lose() = 0;
  virtual void Pause() {}
  virtual void Bind();
  virtual void Unbind();

  void OnDestroy() override { Unbind(); }

 private:
  void OnGameOver(bool didWin) { didWin ? Win() : Lose(); }
  void OnPauseButtonClicked() { Pause(); }

  std::string worldMapSceneName = "WorldMap";

  engine::Ref<BubbleShooter> bubbleShooter_;
  engine::Ref<BaseGameplayHUD> gameplayHud_;
};

}  // namespace shooter
