#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <iostream>
#include <stdexcept>

#include "../AlikeRuns.h"
#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/data/FlatBuffersLoader.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/SaveData.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/base/Log.h"
#include "engine/data/Random.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "engine/resources/Template.h"
#include "tools/levels/LevelText.h"
#include "tools/selfplay/MixedLevel.h"

namespace shooter {
namespace {

using engine::World;

// 96 rows: a thousand bubbles. Without colours to match, or with the last ones such that one shot pops a
// hundred and drops a hundred.
std::shared_ptr<game::FlatLevelData> MakeLevel(bool hasMatch) {
  std::string text = "shots: 99\nqueue: r r r r\nboard:\n";
  for (int row = 0; row < 96; ++row) {
    if (row % 2) text += ' ';
    const bool isLow = hasMatch && row >= 76;
    for (int col = 0; col < 11 - row % 2; ++col)
      text += isLow ? (row < 86 ? "r " : "g ") : (row + col) % 2 ? "b " : "y ";
    text += '\n';
  }
  std::vector<std::string> problems;
  return game::ReadLevelText(text, problems);
}

struct Game {
  Game() {
    World::Restart();
    engine::GameObject& camera = engine::NewObject("Camera");
    camera.SetTag("MainCamera");
    camera.Add<engine::Camera>().orthographicSize = 10;
    shooter = engine::Instantiate(engine::Load<engine::Template>("Gameplay/Shooter")).Get<BubbleShooter>();
    shooter->Board = engine::Instantiate(engine::Load<engine::Template>("Gameplay/Board")).Get<IBoard>();
    shooter->Init();
  }
  explicit Game(const BubbleShooter::Level& level) : Game() { shooter->Load(level, 0, true); }
  ~Game() {
    World::Restart();
    engine::Log::SetSink(sinkBefore);
  }

  void RunTo(const std::string& state) {
    constexpr int kAMinute = 3600;
    for (int frame = 0; frame < kAMinute; ++frame) {
      if (shooter->Object().Get<engine::StateGraph>()->CurrentState() == state) return;
      World::Instance().Frame(1 / 60.0f);
    }
    throw std::runtime_error("The level never comes to \"" + state + "\"");
  }

  BubbleShooter* shooter;
  // Some kinds tell of all they do, and the terminal is not to be measured.
  engine::Log::Sink sinkBefore = engine::Log::SetSink([](engine::LogLevel level, std::string_view text) {
    if (level == engine::LogLevel::Error) std::cerr << text << '\n';
  });
};

// From the bytes of its file until all its bubbles hang on the board. The budget is 20 ms.
void LoadingALevel(benchmark::State& state) {
  engine::Bytes bytes;
  if (!game::FlatBuffersLoader().TryToBytes(*MakeLevel(false), bytes)) return state.SkipWithError("no level");
  std::unique_ptr<Game> game;
  for (auto _ : state) {
    state.PauseTiming();
    game.reset();
    game = std::make_unique<Game>();
    state.ResumeTiming();
    game->shooter->Load(game::FlatBuffersLoader().TryLoad(bytes), 0, true);
  }
}
BENCHMARK(LoadingALevel)->Unit(benchmark::kMillisecond);

// Game logic only, while the player thinks. The budget is a millisecond.
void FrameOfALevel(benchmark::State& state) {
  Game game(MakeLevel(false));
  game.shooter->StartGame();
  game.RunTo("Player aims");
  for (auto _ : state) World::Instance().Frame(1 / 60.0f);
}
BENCHMARK(FrameOfALevel)->Unit(benchmark::kMicrosecond);

// A whole turn. No frame of it may take a millisecond.
void MatchAndDropOfTwoHundred(benchmark::State& state) {
  game::AlikeRuns turns;
  for (auto _ : state) {
    state.PauseTiming();
    Game game(MakeLevel(true));
    game.shooter->StartGame();
    game.RunTo("Player aims");
    engine::Random::Shared().Seed(1);
    const int before = game.shooter->Board->GetSize();
    auto& queue = *game.shooter->GetBubbleQueue();
    IBubble* shot = queue.Dequeue();
    turns.Begin();
    state.ResumeTiming();
    turns.Frame([&] {
      // Beside the red ones, as if it had found its way there.
      shot->GetGameObject().transform.SetPosition(
          game.shooter->Board->GetWorldPosition(VectorHex::FromColumnRowCoordinates(5, 80)));
      game.shooter->Board->RemoveCells(5, 80);
      game.shooter->GetBubbleLauncher()->BubbleLandedEvent(shot, nullptr);
    });
    while (game.shooter->BubblesArePopping() || game.shooter->BubblesAreDropping())
      turns.Frame([&] {
        World::Instance().Frame(1 / 60.0f);
        if (!game.shooter->BubblesArePopping() && !game.shooter->BubblesAreDropping())
          game.shooter->DropUnanchoredBubbles();
      });
    state.PauseTiming();
    if (before - game.shooter->Board->GetSize() < 200) state.SkipWithError("too few have gone");
    state.ResumeTiming();
  }
  turns.Report(state);
}
BENCHMARK(MatchAndDropOfTwoHundred)->Unit(benchmark::kMillisecond);

// The longest frame of it, with a thousand bubbles of all kinds. The budget is 2 ms.
void PartOfATurn(benchmark::State& state, void (BubbleShooter::*begin)(),
                 engine::Event<> BubbleShooter::* end) {
  using Clock = std::chrono::steady_clock;
  std::vector<std::string> problems;
  const BubbleShooter::Level level = game::ReadLevelText(game::TallMixedLevelText(96), problems);
  for (auto _ : state) {
    Game game(level);
    game.shooter->StartGame();
    game.RunTo("Player aims");
    bool isOver = false;
    (game.shooter->*end).Add(game.shooter, [&] { isOver = true; });
    constexpr int kFrames = 120;  // What the bubbles begin goes on after the event.
    double longest = 0;
    for (int frame = 0; frame < kFrames; ++frame) {
      const Clock::time_point start = Clock::now();
      if (frame == 0) (game.shooter->*begin)();
      World::Instance().Frame(1 / 60.0f);
      longest = std::max(longest, std::chrono::duration<double>(Clock::now() - start).count());
    }
    if (!isOver) state.SkipWithError("it doesn't end");
    state.SetIterationTime(longest);
    state.counters["bubbles"] = game.shooter->Board->GetSize();
  }
}
BENCHMARK_CAPTURE(PartOfATurn, Start, &BubbleShooter::StartTurn, &BubbleShooter::TurnStartEvent)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);
BENCHMARK_CAPTURE(PartOfATurn, End, &BubbleShooter::EndTurn, &BubbleShooter::TurnEndEvent)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);

// The landing of the paint bucket below a thousand bubbles of mixed kinds. The budget is 2 ms.
void ColorClear(benchmark::State& state) {
  std::string text =
      "shots: 99\nG = r + GhostBubble GhostVis\nC = r + CoverBubble\nW = WoodBubble\n"
      "F = r + SuperFillBubble fillAmount=2\nP = PrimeExplodeBubble\nboard:\n";
  for (int row = 0; row < 96; ++row) text += row % 2 ? " r b G r W g C r P F\n" : "b r g r y F r W b G r\n";
  std::vector<std::string> problems;
  const BubbleShooter::Level level = game::ReadLevelText(text, problems);
  std::unique_ptr<Game> game;
  for (auto _ : state) {
    state.PauseTiming();
    game.reset();
    game = std::make_unique<Game>(level);
    BubbleShooter& shooter = *game->shooter;
    IBubble* bucket =
        MakeBubble(*shooter.GetBubbleDatabase(), BubbleType::ColorClearBooster, {}, shooter.Board.Get());
    state.ResumeTiming();
    shooter.GetBubbleLauncher()->BubbleLandedEvent(bucket, shooter.Board->GetCell(3, 95, 0));
  }
}
BENCHMARK(ColorClear)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
}  // namespace shooter
