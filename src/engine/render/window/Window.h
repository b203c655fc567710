#pragma once

#include <atomic>
#include <string>

#include "engine/render/Image.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

// The system's window, in whose middle the picture stands.
class Window {
 public:
  // Throws PainterError without a display. The picture's width by its height stays between the two aspects.
  Window(const std::string& title, int width, int height, Vec2 aspects);
  ~Window();
  Window(const Window&) = delete;

  SDL_Window* Handle() const { return window_; }
  int FrameRate() const;

  void SetAspects(Vec2 aspects) { aspects_ = aspects; }
  // Finds the picture's place in a window of so many pixels.
  void Fit(int width, int height);
  const PixelRect& Place() const { return place_; }
  Vec2 Origin() const { return {static_cast<float>(place_.x), static_cast<float>(place_.y)}; }

  // Whether what it showed may be gone, as after a resize or once it is uncovered.
  bool IsSpoilt() const { return isSpoilt_; }
  void Spoil() { isSpoilt_ = true; }
  // The caller shows all of it again.
  bool TakeSpoilt() { return isSpoilt_.exchange(false); }

 private:
  static int Watch(void* window, SDL_Event* event);

  SDL_Window* window_;
  Vec2 aspects_;
  PixelRect place_;
  std::atomic<bool> isSpoilt_ = true;
};

}  // namespace engine
