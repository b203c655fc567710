#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <optional>
#include <thread>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "engine/app/Driver.h"
#include "engine/machine/Device.h"
#include "engine/machine/Settings.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "level/play/WumpleGameInitializer.h"
#include "online/Hosts.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/consent/CoppaCompliance.h"
#include "startup/ServiceInitializer.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using Clock = std::chrono::steady_clock;
using shooter::LoadingScreen;

double SecondsSince(Clock::time_point start) {
  return std::chrono::duration<double>(Clock::now() - start).count();
}

// The whole game with its own servers, for a player who has come to level 20.
class Session {
 public:
  Session() {
    engine::Device::Instance().locale = "en-US";
    engine::Settings::Set("NOTIFICATION_PERMISSION", "Allowed");
    driver_.emplace();
    CoppaCompliance::SetAge(30);
    online::CountOwnServerAsOnline();
    ServiceInitializer::Initialize("Title");
    driver_->Open("Title");
    // The servers answer in real time.
    const auto offersPlay = [this] {
      std::this_thread::sleep_for(std::chrono::duration<double>(engine::Driver::kFrame));
      return driver_->IsShown("PlayButton");
    };
    driver_->WaitUntil("the title offers Play", offersPlay, kPatience);
    VuvavedSaveService::Record()->highestLevelCompletedIndex = kLevelIndex - 1;
    VuvavedSaveService::Record()->seenFTUESecondChance = true;
  }
  Session(const Session&) = delete;
  ~Session() {
    engine::World::Instance().Quit();
    driver_.reset();
    engine::ForgetRun();
    online::StopEmbeddedServer();
    engine::Settings::Reload();
    engine::SetResourceFolder(engine::ResourceFolder());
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

  double SecondsOfAFrame() {
    constexpr int kFrames = 120;
    driver_->Frames();
    const Clock::time_point start = Clock::now();
    driver_->Frames(kFrames);
    return SecondsSince(start) / kFrames;
  }

 private:
  static constexpr int kLevelIndex = 19;
  static constexpr double kPatience = 40;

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

  std::optional<engine::Driver> driver_;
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
