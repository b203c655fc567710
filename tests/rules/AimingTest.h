/*
 * Opens the gameplay scene with a level given as text and lets a test aim, read the preview
 * markers and shoot. Begin writes the level to a temporary file, opens the scene and waits for the
 * player's turn; it has to come first, as it sets shooter_. Aim presses the finger down and leaves
 * it there, so markers can be read until Shoot or a release of the driver lifts it.
 */
#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <set>

#include "BubbleShooterFramework/aiming/AimLine.h"
#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/app/Driver.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "tools/levels/LevelText.h"
#include "tools/selfplay/StoppedClock.h"
#include "tools/testplay/TestPlay.h"

namespace game {

// A test that aims and shoots with a finger, in the game's own scene.
class AimingTest : public testing::Test {
 protected:
  using Cells = std::set<std::string>;
  using Initializer = shooter::BaseGameInitializer;
  using Vec2 = engine::Vec2;

  // The level configuration is static and would outlast the test, so the testing key is switched
  // off again for whatever runs next.
  ~AimingTest() override {
    std::filesystem::remove(file_);
    Initializer::SetLevelConfiguration(Initializer::isTestingKey, false);
  }

  void Begin(const std::string& levelText) {
    std::vector<std::string> problems;
    auto level = ReadLevelText(levelText, problems);
    if (!level || !LevelLoader::Instance().Save(file_, *level))
      throw std::runtime_error("No level: " + testing::PrintToString(problems));
    ChooseTestPlay(file_);
    driver_.Open("VuvavedGameplay");
    // The condition also stores what it finds, so shooter_ is set as soon as the wait ends.
    driver_.WaitUntil("the scene", [&] { return shooter_ = engine::FindFirst<VuvavedBubbleShooter>(); });
    WaitForTurn();
  }
  void WaitForTurn() {
    const auto& graph = *shooter_->Object().Get<engine::StateGraph>();
    driver_.WaitUntil("the turn", [&] { return graph.CurrentState() == "Player aims"; }, 30);
  }
  // The direction is an offset in world units from the first spawn point, and its end is where the
  // finger presses. Its length therefore moves the finger but not the line of the aim.
  void Aim(Vec2 direction) {
    const Vec2 from = shooter_->GetBubbleQueue()->GetPositionOfSpawnPoint(0);
    driver_.Press(engine::Camera::Main()->WorldToScreen(from + direction));
    driver_.Frames(15);
  }
  Cells MarkedBubbles() const { return Marked("ImpactFilled"); }
  // Answers the cells under markers whose names start with the given text. "Impact" also takes in
  // the "ImpactFilled" markers, and two markers in one cell count once.
  Cells Marked(std::string_view with) const {
    Cells cells;
    for (auto* marker :
         shooter_->GetBubbleLauncher()->GetAimLine()->Object().GetAllInChildren<engine::Renderer>())
      if (marker->Object().Name().starts_with(with))
        cells.insert(shooter_->Board->GetIndexFromWorldPoint(marker->GetTransform().Position()).ToString());
    return cells;
  }
  // Lets go, and answers which of the bubbles that were on the board popped.
  Cells Shoot() {
    // Shared with the handlers, which stay on the surviving bubbles after this method has returned
    // and may still write to it.
    auto popped = std::make_shared<Cells>();
    for (shooter::IBubble* bubble : shooter_->Board->Cells())
      bubble->PopEvent.Add([=](shooter::IBubble* gone) { popped->insert(gone->Position().ToString()); });
    driver_.Release();
    // Gives the state time to leave "Player aims"; otherwise the wait below could end before the
    // shot has begun.
    driver_.Frames(5);
    WaitForTurn();
    return *popped;
  }

  engine::Driver driver_;
  VuvavedBubbleShooter* shooter_ = nullptr;

 private:
  StoppedClock clock_{1};
  // The process id keeps test programs that run side by side from writing to each other's level.
  std::string file_ =
      std::filesystem::temp_directory_path() / ("aiming" + std::to_string(getpid()) + ".bytes");
};

}  // namespace game
