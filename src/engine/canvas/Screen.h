#pragma once

#include "engine/base/Math.h"

namespace engine {

// What the game is seen on, in pixels from the lower left corner.
class Screen {
 public:
  static Vec2 Size() { return size_; }
  // What neither notches nor rounded corners touch.
  static const Rect& SafeArea() { return safeArea_; }

  // For the application, and for tests.
  static void Resize(Vec2 size) { Resize(size, {0, 0, size.x, size.y}); }
  static void Resize(Vec2 size, const Rect& safeArea) {
    size_ = size;
    safeArea_ = safeArea;
  }

 private:
  static inline Vec2 size_{540, 960};
  static inline Rect safeArea_{0, 0, 540, 960};
};

}  // namespace engine
