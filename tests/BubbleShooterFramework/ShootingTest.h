#pragma once

#include <string>
#include <vector>

#include "BubbleShooterFramework/BaseBubble.h"
#include "BubbleShooterFramework/Board.h"
#include "BubbleShooterFramework/BubbleLauncher.h"
#include "BubbleShooterFramework/BubbleQueue.h"
#include "BubbleShooterFramework/InputLocker.h"
#include "engine/machine/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "support/ScreenTest.h"

namespace shooter {

// The game's launcher below an empty board, between walls that leave 11 units and under a ceiling at 9. The
// active bubble stands at the origin.
class ShootingTest : public ScreenTest {
 protected:
  using Colors = std::vector<BubbleColorMask>;

  void SetUp() override {
    ScreenTest::SetUp();
    InputLocker::Reset();
    engine::Random::Shared().Seed(1);
    engine::Instantiate(TemplateOf(R"({"name": "Level", "children": [
        {"name": "Camera", "tag": "MainCamera", "Camera": {"orthographicSize": 10}},
        {"name": "Left", "layer": 11, "position": [-6.5, 0], "BoxCollider": {"size": [2, 999]}},
        {"name": "Right", "layer": 11, "position": [6.5, 0], "BoxCollider": {"size": [2, 999]}},
        {"name": "Ceiling", "layer": 12, "position": [0, 10], "BoxCollider": {"size": [20, 2]}},
        {"name": "Board", "position": [-5.5, 9], "Board": {}}]})"));
    board = &The<Board>("Board");
    board->levelBubbleColors = BubbleColorMask::red | BubbleColorMask::blue;
    engine::GameObject& object =
        engine::Instantiate(engine::Load<engine::Template>("Launcher/BubbleLauncher"));
    object.transform.SetPosition({});
    launcher = object.Get<BubbleLauncher>();
    queue = object.Get<BubbleQueue>();
    queue->Init(board);
    launcher->Init(board, queue);
    launcher->shootingEnabled = true;
    queue->SetBubbleWeights(
        std::vector<ColorWeightPair>{{BubbleColorMask::red, 1}, {BubbleColorMask::blue, 1}});
  }

  void Deal(int shots, Colors colors = {}) {
    queue->SetStartingBubbles(std::move(colors));
    queue->SetBubbleCount(shots);
    while (static_cast<int>(queue->Bubbles().size()) < std::min(shots, queue->size))
      ASSERT_TRUE(queue->GenerateNextBubble());
    queue->Reposition();
    Frames(1);
  }
  Colors QueuedColors() const {
    Colors colors;
    for (const IBubble* bubble : queue->Bubbles()) colors.push_back(bubble->GetBubbleColorMask());
    return colors;
  }

  BaseBubble& PutOnBoard(int col, int row, BubbleColorMask color = BubbleColorMask::red) {
    auto& bubble = engine::NewObject<BaseBubble>("Bubble");
    bubble.Object().Add<engine::CircleCollider>();
    bubble.SetBubbleColorMask(color);
    board->SetCell(col, row, &bubble, 0);
    return bubble;
  }

  static engine::Vec2 ToScreen(engine::Vec2 world) { return engine::Camera::Main()->WorldToScreen(world); }

  Board* board = nullptr;
  BubbleLauncher* launcher = nullptr;
  BubbleQueue* queue = nullptr;
};

}  // namespace shooter
