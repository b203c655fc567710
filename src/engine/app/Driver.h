#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/render/Image.h"

namespace engine {

class GameObject;
class Painter;

// What the driver expected and didn't find, with the last lines of the log.
class DriverError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Plays the game without a window, in simulated time and as fast as the machine allows: the same every time.
// For tests, and for tools that play by themselves.
class Driver {
 public:
  static constexpr float kFrame = 1.0f / 60;

  // Starts the world anew.
  explicit Driver(Vec2 screen = {540, 960});
  ~Driver();
  Driver(const Driver&) = delete;

  // For whoever draws each frame too, or takes its time.
  std::function<void()> frame = StepWorld;
  static void StepWorld();

  // Until the scene has been loaded and its objects have started.
  void Open(const std::string& scene);
  void Frames(int count = 1);
  void Wait(double seconds) { Frames(static_cast<int>(seconds / kFrame + 0.5)); }
  // Steps frames until the condition holds; throws when that takes more game seconds than given.
  void WaitUntil(std::string_view what, const std::function<bool()>& condition, double seconds = 10);

  // An active object by its name, or by its path from a name on ("ExitPopup/Frame/Yes").
  GameObject& Find(std::string_view name);
  bool IsShown(std::string_view name);
  // Of the first text on the object or below it.
  std::string TextOf(std::string_view name);

  // Moves the lists that it stands in until it is in view.
  void ScrollTo(std::string_view name);
  // Presses and lets go as a player would; throws when something else lies on top.
  void Tap(std::string_view name);
  void TapAt(Vec2 pixels);
  void Press(Vec2 pixels);
  void Move(Vec2 pixels);
  void Release();
  void Back();

  // The present frame.
  Image Picture();

 private:
  [[noreturn]] void Fail(const std::string& what) const;

  Vec2 screen_;
  Vec2 finger_;
  std::deque<std::string> log_;
  Log::Sink before_;
  // Kept from picture to picture, as a window keeps its own: it holds the textures.
  std::unique_ptr<Painter> painter_;
};

}  // namespace engine
