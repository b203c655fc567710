/*
 * Plays the game from code for benchmarks: a session starts in fresh folders, opens the title and
 * runs frames until Play is offered, and its end takes all that down again. Benchmarks derive from
 * it and steer the game through the driver it holds. World, settings and folders belong to the
 * whole process, so sessions must follow one another and not overlap.
 */
#pragma once

#include <chrono>
#include <optional>
#include <thread>

#include "../tests/support/FixedLevels.h"
#include "../tests/support/ProcessorTime.h"
#include "engine/app/Driver.h"
#include "engine/base/PerRun.h"
#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "level/tutorials/FtueManager.h"
#include "online/Hosts.h"
#include "services/consent/CoppaCompliance.h"
#include "startup/ServiceInitializer.h"

namespace game {

using Clock = std::chrono::steady_clock;

inline double SecondsSince(Clock::time_point start) {
  return std::chrono::duration<double>(Clock::now() - start).count();
}

// Or a session would find the player of the one before.
inline void UseEmptyFolders() {
  using engine::Files;
  // Read only once, before the first session moves the folder. Read anew, it would nest the second
  // session inside the first, as session-1/persistent/session-2.
  static const std::string home = Files::PathOf(Files::Folder::Persistent);
  static int sessions = 0;
  const std::string folder = home + "/session-" + std::to_string(++sessions);
  Files::SetFolder(Files::Folder::Persistent, folder + "/persistent");
  Files::SetFolder(Files::Folder::Cache, folder + "/cache");
  engine::Preferences::Reload();
}

// The whole game with its own servers, from where the title offers Play.
class GameSession {
 public:
  enum class Levels { Fixed, Real };

  explicit GameSession(Levels levels = Levels::Fixed, engine::Vec2 screen = {540, 960}) {
    UseEmptyFolders();
    engine::Device::Instance().locale = "en-US";
    engine::Settings::Set("NOTIFICATION_PERMISSION", "Allowed");
    if (levels == Levels::Fixed) UseFixedLevels();
    driver_.emplace(screen);
    CoppaCompliance::SetAge(30);
    online::CountOwnServerAsOnline();
    ServiceInitializer::Initialize("Title");
    FtueManager::Instance()->LoadSteps("[]");
    driver_->Open("Title");
    // The servers answer in real time.
    const auto offersPlay = [this] {
      // Each check lasts at least a frame's length of real time, which gives the servers time to
      // answer.
      std::this_thread::sleep_for(std::chrono::duration<double>(engine::Driver::kFrame));
      return driver_->IsShown("PlayButton");
    };
    driver_->WaitUntil("the title offers Play", offersPlay, kPatience);
  }
  GameSession(const GameSession&) = delete;
  ~GameSession() {
    engine::World::Instance().Quit();
    driver_.reset();
    engine::ForgetRun();
    online::StopEmbeddedServer();
    UseRealLevels();
    engine::Settings::Reload();
    engine::SetResourceFolder(engine::ResourceFolder());
  }

  // Logic and layout, without drawing.
  double SecondsOfAFrame() {
    constexpr int kFrames = 120;
    // Runs untimed first, so that what the caller has just changed, such as a hidden HUD, doesn't
    // weigh on the mean of the 120 frames.
    driver_->Frames();
    const Clock::time_point start = Clock::now();
    driver_->Frames(kFrames);
    return SecondsSince(start) / kFrames;
  }

 protected:
  static constexpr double kPatience = 40;

  // Optional, so that the constructor can set folders, settings and levels before the driver
  // exists, and the destructor can end it before they are reset.
  std::optional<engine::Driver> driver_;
};

}  // namespace game
