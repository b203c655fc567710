#pragma once

namespace shooter {

// The heights in the world of the screen's upper and lower edge, as the main camera sees it. Endless without
// a camera.
struct ScreenEdges {
  float top;
  float bottom;
  float safeTop;  // Below the notches.

  static ScreenEdges Now();
  // Whether something that reaches so far around a height shows.
  bool Show(float height, float radius = 0) const {
    return height - radius <= top && height + radius > bottom;
  }
  friend bool operator==(const ScreenEdges&, const ScreenEdges&) = default;
};

}  // namespace shooter
