/*
 * Sets up a level and connects its shooter and HUD to the handlers of a derived class. Init
 * creates both, binds their events and only then starts the game, so that nothing raised during
 * the start is missed. Destruction unbinds them again.
 */
#include "BubbleShooterFramework/loading/BaseGame.h"

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/BaseGameplayHUD.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/base/Log.h"
#include "engine/objects/World.h"

namespace shooter {

void BaseGame::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("worldMapSceneName", worldMapSceneName);
}

void BaseGame::Init(const Level& levelData) {
  engine::Log::Info("BaseGame.Init()");
  bubbleShooter_ = InitializeBubbleShooter(levelData);
  gameplayHud_ = InitializeHUD();
  Bind();
  StartGame();
}

void BaseGame::Bind() {
  if (bubbleShooter_) bubbleShooter_->GameOverEvent.Add(this, &BaseGame::OnGameOver);
  if (gameplayHud_) gameplayHud_->PauseButtonClickEvent.Add(this, &BaseGame::OnPauseButtonClicked);
}

void BaseGame::Unbind() {
  // Either may be gone or never have been made, so each is checked by itself.
  if (bubbleShooter_) bubbleShooter_->GameOverEvent.Remove(this, &BaseGame::OnGameOver);
  if (gameplayHud_) gameplayHud_->PauseButtonClickEvent.Remove(this, &BaseGame::OnPauseButtonClicked);
}

void BaseGame::GoToWorldMap() {
  LoadingScreen::LoadLevel(worldMapSceneName);
}

void BaseGame::Replay() {
  // Leaves the level configuration as it is, so the same level comes up again, without asking for
  // the banner.
  BaseGameInitializer::PlayLevel(engine::World::Instance().ActiveSceneName(), false);
}

}  // namespace shooter
