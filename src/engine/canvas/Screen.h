#pragma once

#include "engine/base/Math.h"

namespace engine {

// What the game is seen on, in pixels from the lower left corner.
class Screen {
 public:
  static Vec2 Size() { return size_; }
  // What neither notches nor rounded corners touch, nor what the platform lays over the game.
  static Rect SafeArea() {
    return {safeArea_.x, safeArea_.y + covered_, safeArea_.width, safeArea_.height - covered_};
  }
  // For a strip along the lower edge, such as a banner; 0 when it has gone.
  static void CoverBottom(float pixels) { covered_ = pixels; }

  // For the application, and for tests.
  static void Resize(Vec2 size) { Resize(size, {0, 0, size.x, size.y}); }
  static void Resize(Vec2 size, const Rect& safeArea) {
    size_ = size;
    safeArea_ = safeArea;
  }

 private:
  static inline Vec2 size_{540, 960};
  static inline Rect safeArea_{0, 0, 540, 960};
  static inline float covered_ = 0;
};

}  // namespace engine
