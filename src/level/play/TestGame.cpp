#include "level/play/TestGame.h"

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/machine/Input.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "level/data/FlatLevelData.h"
#include "level/data/LevelLoader.h"
#include "rules/shooter/GameMode.h"
#include "ui/popups/AnimatorPopup.h"
#include "ui/popups/NewPopupService.h"

namespace game {

using Initializer = shooter::BaseGameInitializer;

ENGINE_COMPONENT(TestGame);

void TestGame::Fields(engine::Fields& f) {
  BaseGame::Fields(f);
  f("bubbleShooterPrefab", bubbleShooterPrefab);
  f("bossShooterPrefab", bossShooterPrefab);
  f("winPanel", winPanel);
  f("losePanel", losePanel);
  f("pausePanel", pausePanel);
  f("nextButton", nextButton);
}

void TestGame::Methods(engine::Methods& m) {
  BaseGame::Methods(m);
  m("GoToWorldMap", &TestGame::GoToWorldMap);
  m("PlayNext", &TestGame::PlayNext);
  m("Replay", &TestGame::Replay);
  m("Resume", &TestGame::Resume);
  m("SecondChance", &TestGame::SecondChance);
}

void TestGame::OnCreate() {
  for (const auto& panel : {winPanel, losePanel, pausePanel})
    panel->IntroEndEvent.Add(this, &TestGame::OnPanelOpened);
}

void TestGame::OnUpdate() {
  // The back key pauses and goes on.
  const IPopupService* popups = NewPopupService::Instance();
  if (!engine::Input::WasReleased(engine::Key::Escape) || (popups && popups->ActivePopup())) return;
  if (!pausePanel->IsOn()) {
    if (GetBubbleShooter() && GetBubbleShooter()->InputEnabled()) Pause();
  } else if (pausePanel->IsInteractable()) {
    Resume();
  }
}

void TestGame::OnPanelOpened(IPopup& panel) {
  panel.SetInteractable(true);
}

void TestGame::Init(const Level& levelData, VuvavedGameplayHud* hud) {
  hud_ = hud;
  BaseGame::Init(levelData);
}

shooter::BubbleShooter* TestGame::InitializeBubbleShooter(const Level& levelData) {
  const auto& prefab = IsBossGameMode(levelData->gameMode) ? bossShooterPrefab : bubbleShooterPrefab;
  auto* shooter = engine::Instantiate(prefab).Get<shooter::BubbleShooter>();
  BubbleShooterInstantiated(shooter);
  shooter->Init();
  shooter->Load(levelData, 0, true);
  return shooter;
}

shooter::BaseGameplayHUD* TestGame::InitializeHUD() {
  if (hud_) hud_->Init(GetBubbleShooter());
  return hud_.Get();
}

void TestGame::StartGame() {
  GetBubbleShooter()->StartGame();
  if (hud_) hud_->Begin();
}

bool TestGame::HasNextLevel() {
  if (Initializer::GetLevelConfiguration(Initializer::isTestingKey, false)) return false;
  const int next = Initializer::GetLevelConfiguration(Initializer::levelIndexKey, 0) + 1;
  return LevelLoader::Instance().TryLoadFromResources("level_" + std::to_string(next + 1)) != nullptr;
}

void TestGame::PlayNext() {
  const int index = Initializer::GetLevelConfiguration(Initializer::levelIndexKey, 0);
  Initializer::SetLevelConfiguration(Initializer::levelIndexKey, index + 1);
  Replay();
}

void TestGame::Win() {
  if (nextButton) nextButton->SetActive(HasNextLevel());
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
