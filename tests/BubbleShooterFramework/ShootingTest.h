/*
 * Builds a playable scene for tests that shoot: walls, ceiling, board, queue and launcher, wired
 * together in SetUp. The board comes first, because queue and launcher are both initialised with
 * it. A test then calls Deal to fill the queue, and sends touches at pixel positions that ToScreen
 * works out from world ones.
 */
#pragma once

#include <vector>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/board/BoardTest.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/data/Random.h"

namespace shooter {

// The game's launcher below an empty board, between walls that leave 11 units and under a ceiling at 9. The
// active bubble stands at the origin.
class ShootingTest : public BoardTest {
 protected:
  using Colors = std::vector<BubbleColorMask>;

  void SetUp() override {
    BoardTest::SetUp();
    InputLocker::Reset();
    engine::Random::Shared().Seed(1);
    // The side colliders are 2 wide and centred at 6.5, so their inner faces stand at 5.5, level
    // with the board's left edge at -5.5.
    engine::Instantiate(TemplateOf(R"({"name": "Level", "children": [
        {"name": "Left", "layer": 11, "position": [-6.5, 0], "BoxCollider": {"size": [2, 999]}},
        {"name": "Right", "layer": 11, "position": [6.5, 0], "BoxCollider": {"size": [2, 999]}},
        {"name": "Ceiling", "layer": 12, "position": [0, 10], "BoxCollider": {"size": [20, 2]}}]})"));
    board->GetTransform().SetPosition({-5.5f, 9});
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

  // Tops the queue up to the smaller of shots and its size, so bubbles already queued count. If
  // none can be generated, the assertion leaves Deal instead of looping on.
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

  static engine::Vec2 ToScreen(engine::Vec2 world) { return engine::Camera::Main()->WorldToScreen(world); }

  BubbleLauncher* launcher = nullptr;
  BubbleQueue* queue = nullptr;
};

}  // namespace shooter
