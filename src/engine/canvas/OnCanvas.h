#pragma once

#include "engine/base/Math.h"

namespace engine {

class Painter;

// How to draw one thing on a canvas, whose units are pixels of the art at full density: what measures itself
// in units of the world needs a scale of 100 there.
struct CanvasPaint {
  Painter& painter;
  Affine map;       // From the object's own space to pixels of the screen.
  float alpha = 1;  // Of the groups that it stands in.
};

// A component that canvases draw, in the order of the hierarchy: their own graphics, and things of the world,
// such as skeletons and particles, that stand on a canvas and then don't draw themselves.
class OnCanvas {
 public:
  virtual void DrawOnCanvas(const CanvasPaint& paint) = 0;

 protected:
  ~OnCanvas() = default;
};

}  // namespace engine
