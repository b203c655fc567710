#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/app/Application.h"
#include "engine/machine/Files.h"
#include "engine/machine/Input.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "engine/routines/Routine.h"
#include "support/DriverMemory.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using std::chrono::milliseconds;

constexpr int kFramesUntilRest = 75;
constexpr double kInTime = 0.35;

// Opens when the mouse has moved, or every now and then, and is seen only some frames later.
class LatePopup : public Component {
 public:
  Routine OpenEvery(double seconds) {
    while (true) {
      co_await RealSeconds(seconds);
      co_await Open();
    }
  }
  double shortestOpening = 100;

 protected:
  void OnUpdate() override {
    const Vec2 mouse = Input::MousePosition();
    if (std::exchange(mouse_, mouse) != mouse) StartRoutine(Open());
  }

 private:
  Routine Open() {
    if (Time::Frame() < kFramesUntilRest) co_return;
    const double begin = Time::Real();
    for (int i = 0; i < 4; ++i) co_await NextFrame();
    // One after another waits for what is ready soon.
    for (int i = 0; i < 8; ++i) co_await Until([now = Time::Frame()] { return Time::Frame() > now; });
    shortestOpening = std::min(shortestOpening, Time::Real() - begin);
  }

  Vec2 mouse_;
};
ENGINE_COMPONENT(LatePopup);

// In a window that nobody sees, in which nothing moves.
class RestTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const std::string folder = testing::TempDir() + "/still";
    ASSERT_TRUE(Files::Write(folder + "/Scenes/Still.template.json", R"({"name": "Nothing"})"));
    SetResourceFolder(folder);
    popup = &NewObject<LatePopup>("LatePopup");
    KeepAcrossScenes(popup->Object());
  }
  void TearDown() override {
    SetResourceFolder(before_);
    for (const char* name : {"SDL_VIDEODRIVER", "SDL_AUDIODRIVER"}) unsetenv(name);
    WorldTest::TearDown();
  }

  // With an event after each pause. Ends when a popup has opened in time, or after so many seconds.
  void Run(double seconds, SDL_Event event, milliseconds pause) {
    std::jthread device([=](const std::stop_token& end) mutable {
      for (int i = 0; !end.stop_requested(); ++i) {
        std::this_thread::sleep_for(pause);
        if (event.type == SDL_MOUSEMOTION) event.motion.x = i % 50;
        SDL_PushEvent(&event);
      }
    });
    StartRoutine(QuitAfter(seconds));
    Application::Run({.title = "Test", .scene = "Still", .width = 100, .height = 200});
  }

  LatePopup* popup = nullptr;
  double shortestOpening = 0;
  long long frames = 0;

 private:
  Routine QuitAfter(double seconds) {
    co_await Until([=, this] { return popup->shortestOpening < kInTime || Time::Real() > seconds; });
    shortestOpening = popup->shortestOpening;
    frames = Time::Frame();
    Application::Quit();
  }

  const DriverMemory driverMemory_;
  std::string before_ = ResourceFolder();
};

TEST_F(RestTest, LeavesOutNoFrameInWhichThePlayerSetsSomethingGoing) {
  Run(15, {SDL_MOUSEMOTION}, milliseconds(700));
  EXPECT_LT(shortestOpening, kInTime);
}

TEST_F(RestTest, LeavesOutNoFrameInWhichTheTimeForSomethingHasCome) {
  popup->StartRoutine(popup->OpenEvery(0.7));
  Run(15, {SDL_SENSORUPDATE}, milliseconds(700));
  EXPECT_LT(shortestOpening, kInTime);
}

// A device that lies still reports its tilt all the time.
TEST_F(RestTest, IsNotEndedByTheTiltSensor) {
  Run(3, {SDL_SENSORUPDATE}, milliseconds(5));
  EXPECT_LT(frames, 140);
}

}  // namespace
}  // namespace engine
