/*
 * Makes the shooter that a level's mode needs, hands the current one to the HUD and starts both.
 * The HUD and the popups come in through the longer Init, which stores them before the base one
 * runs, so they are in place for whatever that sets off.
 */
#include "level/play/Game.h"

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/device/Input.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "ui/popups/IPopupService.h"

namespace game {

void Game::Fields(engine::Fields& f) {
  BaseGame::Fields(f);
  f("bubbleShooterPrefab", bubbleShooterPrefab);
  f("m_bossBubbleShooterPrefab", m_bossBubbleShooterPrefab);
}

void Game::Init(const Level& levelData, IPopupService* popups, VuvavedGameplayHud* gameplayHud) {
  LogIt::Log("Game.Init(PopupService, Camera)");
  popupService = popups;
  hud = gameplayHud;
  Init(levelData);
}

shooter::BubbleShooter* Game::MakeShooter(const Level& levelData, int levelIndex, bool testing) {
  const auto& prefab = IsBossGameMode(levelData->gameMode) ? m_bossBubbleShooterPrefab : bubbleShooterPrefab;
  auto* made = engine::Instantiate(prefab).Get<shooter::BubbleShooter>();
  // Announced before Init and Load, because a listener gives the shooter the board that the level
  // is loaded onto.
  BubbleShooterInstantiated(made);
  made->Init();
  made->Load(levelData, levelIndex, testing);
  return made;
}

shooter::BaseGameplayHUD* Game::InitializeHUD() {
  if (hud) {
    hud->Init(GetBubbleShooter());
  } else {
    // Only logged: the caller gets null, and StartGame still starts the shooter.
    LogIt::Error("Game", "Game.InitialiseHUD has a null hud");
  }
  return hud.Get();
}

void Game::StartGame() {
  GetBubbleShooter()->StartGame();
  if (!hud) return LogIt::Error("Game", "null gamplayHud");
  hud->Begin();
}

bool Game::IsBackKeyForLevel() const {
  if (!engine::Input::WasReleased(engine::Key::Escape) || shooter::LoadingScreen::IsLoading()) return false;
  // A popup that is still opening or closing keeps the key too.
  if (popupService && (popupService->IsTransitioning() || popupService->IsAnyPopupOpen())) return false;
  return GameplayHud() && GameplayHud()->IsOn();
}

}  // namespace game
