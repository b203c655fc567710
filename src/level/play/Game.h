#pragma once

#include <memory>

#include "BubbleShooterFramework/loading/BaseGame.h"
#include "level/play/IInstaniateBubbleShooter.h"

namespace engine {
class Template;
}  // namespace engine

namespace game {

class IPopupService;
class VuvavedGameplayHud;

// A level with this game's shooters, HUD and popups. Who hears of a new shooter gives it its board.
class Game : public shooter::BaseGame, public IInstaniateBubbleShooter {
 public:
  using BaseGame::Init;
  void Init(const Level& levelData, IPopupService* popups, VuvavedGameplayHud* gameplayHud);

  void Fields(engine::Fields& f) override;

 protected:
  // The one that the level's mode needs, with the level on its board.
  shooter::BubbleShooter* MakeShooter(const Level& levelData, int levelIndex, bool testing);
  shooter::BaseGameplayHUD* InitializeHUD() override;
  void StartGame() override;
  // The back key was released, and no popup or loading screen takes it.
  bool IsBackKeyForLevel() const;

  IPopupService* popupService = nullptr;
  engine::Ref<VuvavedGameplayHud> hud;

 private:
  std::shared_ptr<engine::Template> bubbleShooterPrefab, m_bossBubbleShooterPrefab;
};

}  // namespace game
