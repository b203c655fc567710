#pragma once

#include <optional>

#include "engine/app/Driver.h"

namespace game {

// A driver whose frames may be longer than a screen's, as on a slow phone: the same game takes fewer of them.
class PacedDriver {
 public:
  explicit PacedDriver(float frameSeconds) : driver_(own_.emplace()), frameSeconds_(frameSeconds) {}
  // Plays on in another's game, at a screen's pace.
  explicit PacedDriver(engine::Driver& driver) : driver_(driver), frameSeconds_(engine::Driver::kFrame) {}

  void Open(const std::string& scene) { driver_.Open(scene); }
  void Wait(double seconds) { driver_.Wait(seconds); }
  // Throws engine::DriverError when that takes more seconds than given.
  void WaitUntil(std::string_view what, const std::function<bool()>& condition, double seconds = 10);
  void TapAt(engine::Vec2 pixels);

 private:
  void Frame() const;

  std::optional<engine::Driver> own_;
  engine::Driver& driver_;
  float frameSeconds_;
};

}  // namespace game
