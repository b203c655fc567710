#include <benchmark/benchmark.h>

#include <algorithm>

#include "../GameSession.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/objects/World.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "level/play/WumpleGameInitializer.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using shooter::LoadingScreen;

// A player who has come to level 20.
class Session : public GameSession {
 public:
  Session() {
    VuvavedSaveService::Record()->highestLevelCompletedIndex = kLevelIndex - 1;
    VuvavedSaveService::Record()->seenFTUESecondChance = true;
  }

  void OpenLevelPopup() {
    VuvavedSaveService::Record()->hearts = 5;
    WumpleGameInitializer::SetLevelConfiguration(WumpleGameInitializer::levelIndexKey, kLevelIndex);
    WumpleGameInitializer::SetLevelConfiguration(WumpleGameInitializer::isReplayKey, false);
    WumpleGameInitializer::PlayLevel("VuvavedGameplay", false);
    driver_->WaitUntil("the old level is gone", [] { return !Level(); }, kPatience);
    AwaitPopup();
  }

  void OpenLosePopup() {
    OpenLevelPopup();
    Play();
    AwaitTurn();
    Level()->GetBubbleQueue()->SetBubbleCount(0);
    Level()->Lose();
    AwaitPopup();
    driver_->Tap("CloseButton");
    AwaitPopup();
  }

  // Taps the open popup's button, and runs until the new level has been drawn once. The frames that took.
  int Play() {
    const engine::Ref<VuvavedBubbleShooter> old = Level();
    const auto firstFrame = engine::Time::Frame();
    driver_->Tap("Play");
    driver_->WaitUntil("the level is there", [&] { return !old && Level(); }, kPatience);
    benchmark::DoNotOptimize(driver_->Picture());
    return static_cast<int>(engine::Time::Frame() - firstFrame);
  }

  void AwaitTurn() {
    driver_->WaitUntil("the player's turn", [] { return Level()->InputEnabled(); }, kPatience);
    driver_->Wait(1);
  }

 private:
  static constexpr int kLevelIndex = 19;

  static VuvavedBubbleShooter* Level() { return engine::FindFirst<VuvavedBubbleShooter>(); }

  void AwaitPopup() {
    const auto isOpen = [] {
      const IPopupService& popups = *NewPopupService::Instance();
      return popups.IsAnyPopupOpen() && !popups.IsTransitioning() && !LoadingScreen::IsLoading();
    };
    driver_->Wait(1);
    driver_->WaitUntil("a popup is open", isOpen, kPatience);
    driver_->Wait(0.5);
    // The player has seen it, so what it shows has been loaded.
    driver_->Picture();
  }
};

// The work from the tap to the level's first picture; "frames" tells how long fades last on a screen. The
// budget is 200 ms.
void ToTheLevelsFirstFrame(benchmark::State& state, void (Session::*openPopup)()) {
  Session session;
  for (auto _ : state) {
    (session.*openPopup)();
    const Clock::time_point start = Clock::now();
    state.counters["frames"] = session.Play();
    state.SetIterationTime(SecondsSince(start));
    session.AwaitTurn();
  }
}
BENCHMARK_CAPTURE(ToTheLevelsFirstFrame, FromPlay, &Session::OpenLevelPopup)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);
BENCHMARK_CAPTURE(ToTheLevelsFirstFrame, FromReplay, &Session::OpenLosePopup)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);

// The logic and layout of a frame with the HUD less those of one without it, while the player thinks. The
// budget is 0.1 ms.
void HudsShareOfAFrame(benchmark::State& state) {
  Session session;
  session.OpenLevelPopup();
  session.Play();
  session.AwaitTurn();
  engine::GameObject& hud = engine::FindFirst<VuvavedGameplayHud>()->Object();
  for (auto _ : state) {
    hud.SetActive(true);
    const double with = session.SecondsOfAFrame();
    hud.SetActive(false);
    state.SetIterationTime(std::max(0.0, with - session.SecondsOfAFrame()));
    state.counters["whole_frame_us"] = with * 1e6;
  }
}
BENCHMARK(HudsShareOfAFrame)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(20);

}  // namespace
}  // namespace game
