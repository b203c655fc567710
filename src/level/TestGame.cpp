/*
 * Runs a bubble shooter level with panels for winning, losing and pausing. Init takes the level
 * and an optional HUD, the two Initialize methods supply the shooter and the HUD, and StartGame
 * sets both going. After that the methods pair a panel with a call to the shooter, which stays the
 * same one through a pause or a second chance.
 */
#include "level/TestGame.h"

#include "BubbleShooterFramework/BubbleShooter.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "level/FlatLevelData.h"
#include "ui/AnimatorPopup.h"

namespace game {

ENGINE_COMPONENT(TestGame);

void TestGame::Fields(engine::Fields& f) {
  BaseGame::Fields(f);
  f("bubbleShooterPrefab", bubbleShooterPrefab);
  f("winPanel", winPanel);
  f("losePanel", losePanel);
  f("pausePanel", pausePanel);
}

void TestGame::Methods(engine::Methods& m) {
  BaseGame::Methods(m);
  m("Replay", &TestGame::Replay);
  m("Resume", &TestGame::Resume);
  m("SecondChance", &TestGame::SecondChance);
}

void TestGame::OnCreate() {
  // The three panels have to be assigned by now, as they are used from here on without a check.
  for (const auto& panel : {winPanel, losePanel, pausePanel})
    panel->IntroEndEvent.Add(this, &TestGame::OnPanelOpened);
}

void TestGame::OnPanelOpened(IPopup& panel) {
  panel.SetInteractable(true);
}

void TestGame::Init(const ILevelData& levelData, VuvavedGameplayHud* hud) {
  // Set before the base's Init, so that InitializeHUD finds it if called from there.
  hud_ = hud;
  BaseGame::Init(levelData);
}

shooter::BubbleShooter* TestGame::InitializeBubbleShooter(const ILevelData& levelData) {
  auto* shooter = engine::Instantiate(bubbleShooterPrefab).Get<shooter::BubbleShooter>();
  BubbleShooterInstantiated(shooter);
  shooter->Init();
  shooter->Load(levelData, 0, true);
  return shooter;
}

shooter::BaseGameplayHUD* TestGame::InitializeHUD() {
  // Needs the shooter to exist already. Without a HUD the result is null and the level runs
  // without one.
  if (hud_) hud_->Init(GetBubbleShooter());
  return hud_.Get();
}

void TestGame::StartGame() {
  GetBubbleShooter()->StartGame();
  if (hud_) hud_->SetIsOn(true);
}

void TestGame::Win() {
  winPanel->SetIsOn(true);
}

void TestGame::Lose() {
  losePanel->SetIsOn(true);
}

void TestGame::Pause() {
  GetBubbleShooter()->Pause();
  pausePanel->SetIsOn(true);
}

void TestGame::Resume() {
  pausePanel->SetIsOn(false);
  GetBubbleShooter()->Resume();
}

void TestGame::SecondChance() {
  losePanel->SetIsOn(false);
  GetBubbleShooter()->SecondChance();
}

}  // namespace game
