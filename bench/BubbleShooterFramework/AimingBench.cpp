/*
 * Times frames of the world while a finger aims the launcher, once held still and once moving, so
 * that the difference shows what a changing aim costs. The scene is built before the timed loop,
 * and a check after it rejects runs in which the launcher wasn't left aiming.
 */
#include <benchmark/benchmark.h>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/board/Board.h"
#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/device/Input.h"
#include "engine/objects/World.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/resources/Template.h"

namespace shooter {
namespace {

// Game logic only: nothing is drawn. A thousand bubbles hang between two walls, and the aim moves in each
// frame, bounces off both walls and ends among the bubbles. The budget is a millisecond.
void AimingFrame(benchmark::State& state) {
  using engine::Input;
  // The benchmark library may call this function several times to settle the number of iterations,
  // while world and input outlast a call, so both are cleared here and at the end.
  engine::World::Restart();
  Input::Reset();
  auto prefab = engine::Load<engine::Template>("Launcher/BubbleLauncher");
  if (!prefab) return state.SkipWithError("run it where Data/Resources is");
  engine::Instantiate(engine::BuildTemplate(engine::Json::Parse(R"({"name": "Level", "children": [
      {"name": "Camera", "tag": "MainCamera", "Camera": {"orthographicSize": 10}},
      {"name": "Left", "layer": 11, "position": [-6.5, 0], "BoxCollider": {"size": [2, 99]}},
      {"name": "Right", "layer": 11, "position": [6.5, 0], "BoxCollider": {"size": [2, 99]}},
      {"name": "Board", "position": [-5.5, 90], "Board": {}}]})"),
                                            "bench"));
  auto& board = *engine::FindFirst<Board>();
  board.levelBubbleColors = BubbleColorMask::red;
  // Rows hold 11 and 10 bubbles in turn: 48 * 11 + 48 * 10 = 1008.
  for (int row = 0; row < 96; ++row)
    for (int col = 0; col < 11 - row % 2; ++col) {
      auto& bubble = engine::NewObject<BaseBubble>("Bubble");
      bubble.Object().Add<engine::CircleCollider>();
      board.SetCell(col, row, &bubble, 0);
    }

  engine::GameObject& object = engine::Instantiate(prefab);
  auto& launcher = *object.Get<BubbleLauncher>();
  auto& queue = *object.Get<BubbleQueue>();
  queue.Init(&board);
  launcher.Init(&board, &queue);
  launcher.shootingEnabled = true;
  queue.SetBubbleCount(9);
  queue.GenerateNextBubble();
  queue.Reposition();

  const engine::Camera& camera = *engine::Camera::Main();
  const engine::Vec2 start = object.transform.Position();
  const auto aimAt = [&](float height) { return camera.WorldToScreen(start + engine::Vec2(4, height)); };
  // The finger goes down once and isn't lifted in the loop, so the timed frames all fall within
  // one touch.
  Input::TouchDown(1, aimAt(2));
  for (int frame = 0; auto _ : state) {
    // The height climbs from 2.01 to 2.49, falls back to 2 at frame 50 and starts over, so the aim
    // differs from one frame to the next.
    if (state.range(0)) Input::TouchMove(1, aimAt(2 + 0.01f * float(++frame % 50)));
    engine::World::Instance().Frame(1 / 60.0f);
  }
  if (queue.Bubbles().size() != 1 || launcher.IsShooting()) state.SkipWithError("nothing was aimed");
  engine::World::Restart();
  Input::Reset();
}
BENCHMARK(AimingFrame)->ArgName("moving")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace shooter
