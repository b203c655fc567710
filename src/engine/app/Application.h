#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/PerRun.h"

namespace engine {

class Painter;

// Runs the world in a window: passes on what the player does, and draws each frame.
class Application {
 public:
  struct Options {
    std::string title;
    std::string scene;
    int width = 540;
    int height = 960;
    Vec2 aspects = {0.41f, 0.75f};  // The slimmest and the widest picture, as width by height.
    int frames = -1;                // Ends by itself after so many, for who measures; never if below 0.
    // Laid out for a desk. Beginning with one opens a wide window, in whose middle the other scenes stand.
    std::vector<std::string> wideScenes = {};
  };

  // Begins to read the pictures of the first scene, for who has more to do before Run. Comes before any thread.
  static void Prepare(const std::string& scene);
  // From a scene on until the player closes the window or the game quits. Throws PainterError without a
  // display.
  static void Run(const Options& options);
  // In a window of the system's own, before there is one of ours. Returns when the player has closed it, or
  // at once without a display.
  static void ShowError(const std::string& title, const std::string& text);
  static void Quit() { *quits_ = true; }
  static bool IsQuitting() { return *quits_; }
  // At most so many frames a second. The screen's own pace is the limit in any case, and the only one at 0.
  static void SetFrameRate(int frames) { *frameRate_ = frames; }

  // Draws the loaded scenes, and the canvases over them.
  static void Draw(Painter& painter);

 private:
  static std::chrono::microseconds ShortestFrame(const Painter& painter);

  static inline PerRun<bool> quits_;
  static inline PerRun<int> frameRate_;
};

}  // namespace engine
