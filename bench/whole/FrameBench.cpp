// Logic and layout of the whole screen, frame by frame. None may take 1 ms.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <stdexcept>
#include <string>

#include "../AlikeRuns.h"
#include "../FullBoard.h"
#include "../FullLocation.h"
#include "BubbleShooterFramework/board/IBoard.h"
#include "VeteranSession.h"
#include "engine/canvas/ScrollView.h"
#include "engine/resources/Asset.h"
#include "rules/shooter/VuvavedBubbleShooter.h"

namespace game {
namespace {

void Require(bool condition, const char* what) {
  if (!condition) throw std::runtime_error(std::string("The benchmark is none: ") + what);
}

class Player {
 public:
  Player(VeteranSession& session, AlikeRuns& runs) : driver_(session.Play()), runs_(runs) { runs_.Begin(); }

  void Frames(int count) {
    while (count-- > 0) runs_.Frame([this] { driver_.Frames(); });
  }
  void Press(engine::Vec2 pixels) {
    driver_.Press(finger_ = pixels);
    Frames(1);
  }
  void MoveTo(engine::Vec2 pixels, int frames) {
    const engine::Vec2 step = (pixels - finger_) * (1.0f / static_cast<float>(frames));
    for (int i = 0; i < frames; ++i) {
      driver_.Move(finger_ += step);
      Frames(1);
    }
  }
  void Release() { driver_.Release(); }

 private:
  engine::Driver& driver_;
  AlikeRuns& runs_;
  engine::Vec2 finger_;
};

// A player looks on for ten seconds, and then swipes from one end to the other and back.
void InAFullVillage(VeteranSession& session, AlikeRuns& runs) {
  Require(IsFullLocationShown(), "the village isn't full");
  Player player(session, runs);
  player.Frames(600);
  const engine::ScrollView& view = *engine::FindFirst<PlacematViewModel>()->ScrollRect();
  float left = view.NormalizedPosition().x, right = left;
  for (float to : {40.0f, 40.0f, 500.0f, 500.0f, 500.0f, 40.0f}) {
    player.Press({540 - to, 820});
    player.MoveTo({to, 820}, 15);
    player.Release();
    player.Frames(45);
    left = std::min(left, view.NormalizedPosition().x);
    right = std::max(right, view.NormalizedPosition().x);
  }
  Require(right - left > 0.9f, "the village doesn't scroll");
}

// A player aims for two seconds and bursts as much as can come down at once.
void OnAFullBoard(VeteranSession& session, AlikeRuns& runs) {
  session.PlayOnly(FullBoardText());
  session.EnterLevel();
  session.BeginLevel();
  const auto& shooter = *engine::FindFirst<VuvavedBubbleShooter>();
  const int before = shooter.Board->GetSize();
  Require(before >= kFullBoardsBubbles, "the board isn't full");
  Player player(session, runs);
  player.Press({50, 500});
  player.MoveTo({490, 500}, 80);
  player.MoveTo({270, 500}, 40);
  player.Release();
  player.Frames(10);
  while (!shooter.InputEnabled()) player.Frames(1);
  Require(before - shooter.Board->GetSize() >= kFullBoardsBurst, "too few bubbles have gone");
}

void WholeGameFrame(benchmark::State& state, void (*play)(VeteranSession&, AlikeRuns&)) {
  AlikeRuns runs;
  for (auto _ : state) {
    // Whatever is shown or heard for the first time is to cost what it costs a player.
    engine::UnloadUnusedAssets();
    VeteranSession session;
    play(session, runs);
  }
  runs.Report(state);
}
BENCHMARK_CAPTURE(WholeGameFrame, InAFullVillage, InAFullVillage)->Unit(benchmark::kSecond)->Iterations(10);
BENCHMARK_CAPTURE(WholeGameFrame, OnAFullBoard, OnAFullBoard)->Unit(benchmark::kSecond)->Iterations(20);

}  // namespace
}  // namespace game
