/*
 * Measures what a frame costs while the player aims at a board of about a thousand bubbles, once
 * for each kind of shot. A level is written as text, parsed, saved to a temporary file and started
 * as a test play. The shot is then put in place, the pointer pressed, and each measured frame
 * moves the aim a little. At the end the impact markers are counted, to prove that a preview was
 * there.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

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
#include "tools/testplay/TestPlay.h"

namespace game {
namespace {

using shooter::BubbleType;
using Initializer = shooter::BaseGameInitializer;

// A thousand bubbles of mixed kinds. The lowest are red like the shot, so that it has a match to mark.
std::shared_ptr<FlatLevelData> MixedLevel() {
  std::string text =
      "shots: 99\nqueue: r r r r\nG = r + GhostBubble GhostVis\nC = r + CoverBubble\nW = WoodBubble\n"
      "F = r + SuperFillBubble fillAmount=2\nP = PrimeExplodeBubble\nI = IceBubble\nboard:\n";
  // Rows alternate between 11 and 10 bubbles: 94 rows hold 47 * 21 = 987, and the two red rows
  // below bring the board to 1008. The parity must go on into those last rows, since the leading
  // space marks a shifted row.
  for (int row = 0; row < 94; ++row) text += row % 2 ? " r b G r W g C r P F\n" : "b r g I y F r W b G r\n";
  text += "r r r r r r r r r r r\n r r r r r r r r r r\n";
  std::vector<std::string> problems;
  return ReadLevelText(text, problems);
}

// Until the player's first turn.
VuvavedBubbleShooter& Play(engine::Driver& driver, const std::string& file) {
  // The file has to be chosen before the scene opens, as the scene starts with the level chosen by
  // then.
  ChooseTestPlay(file);
  driver.Open("VuvavedGameplay");
  VuvavedBubbleShooter* level = nullptr;
  const auto isAiming = [&] {
    // Looked up again at each poll, because the scene may not have made its level yet; the null
    // check comes first for the same reason. The last lookup is also what the function returns.
    level = engine::FindFirst<VuvavedBubbleShooter>();
    return level && level->Object().Get<engine::StateGraph>()->CurrentState() == "Player aims";
  };
  driver.WaitUntil("the turn", isAiming, 120);
  Initializer::SetLevelConfiguration(Initializer::isTestingKey, false);
  return *level;
}

// Game logic only, of the whole scene: nothing is drawn. The aim moves in each frame and bounces off a wall,
// so the preview is always made anew. The budget is a millisecond.
void AimingWithPreview(benchmark::State& state, BubbleType shot) {
  engine::Driver driver;
  // The process id in the name keeps benchmarks that run at the same time from overwriting each
  // other's level.
  const std::string file =
      std::filesystem::temp_directory_path() / ("previews" + std::to_string(getpid()) + ".bytes");
  const auto mixed = MixedLevel();
  if (!mixed || !LevelLoader::Instance().Save(file, *mixed)) return state.SkipWithError("no level");
  VuvavedBubbleShooter& level = Play(driver, file);
  // The player's turn has begun by now, so the level has been read and its file can go.
  std::filesystem::remove(file);

  shooter::BubbleQueue& queue = *level.GetBubbleQueue();
  // Three ways to the shot: the color clear is activated as a booster, other special bubbles are
  // put into the queue, and the plain case keeps the red one that the level's own queue supplies.
  if (shot == BubbleType::ColorClearBooster) {
    level.ActivateBoosterBubble(BoosterType::ColorClear);
  } else if (shot != BubbleType::NormalColored) {
    queue.InsertBubbleInQueue(shot);
    queue.Reposition();
  }
  driver.Wait(1);

  const auto aimAt = [&](int frame) {
    // The direction starts at 45 degrees and steepens by 0.01 a frame: y runs from 4 to 4.49, and
    // frame 50 is back at 4. It is added to the spawn point in world units and only then turned
    // into screen coordinates.
    const engine::Vec2 direction{4, 4 + 0.01f * static_cast<float>(frame % 50)};
    return engine::Camera::Main()->WorldToScreen(engine::Vec2(queue.GetPositionOfSpawnPoint(0)) + direction);
  };
  // Pressed once and held: the loop only moves the pointer, so all frames belong to the same
  // aiming.
  driver.Press(aimAt(0));
  for (int frame = 0; auto _ : state) {
    driver.Move(aimAt(++frame));
    driver.Frames();
  }

  // Counted after the last frame, by the names of the renderers below the aim line. With none, the
  // run is reported as an error, since a frame without a preview would look cheap.
  int markers = 0;
  for (auto* drawn : level.GetBubbleLauncher()->GetAimLine()->Object().GetAllInChildren<engine::Renderer>())
    markers += drawn->Object().Name().starts_with("Impact");
  state.counters["markers"] = markers;
  if (markers == 0) state.SkipWithError("nothing was marked");
}
BENCHMARK_CAPTURE(AimingWithPreview, plain, BubbleType::NormalColored)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(AimingWithPreview, rainbow, BubbleType::RainbowBubble)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(AimingWithPreview, bomb, BubbleType::SuperBubble)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(AimingWithPreview, bounce, BubbleType::BounceSuper)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(AimingWithPreview, north, BubbleType::NorthSuper)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(AimingWithPreview, vee, BubbleType::VSplit)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(AimingWithPreview, row, BubbleType::HorizontalZapBubble)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(AimingWithPreview, column, BubbleType::VerticalZapBubble)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(AimingWithPreview, bucket, BubbleType::ColorClearBooster)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
