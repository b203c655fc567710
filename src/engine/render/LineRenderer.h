#pragma once

#include <vector>

#include "engine/animation/Gradient.h"
#include "engine/render/Renderer.h"

namespace engine {

// A line through points, with the main texture of its material, if any, stretched along it.
class LineRenderer : public Renderer {
 public:
  std::vector<Vec3> points;
  bool useWorldSpace = true;  // Otherwise the points move with the object.
  float startWidth = 0.1f;
  float endWidth = 0.1f;
  Gradient gradient;  // From its start, at 0, to its end, at 1.

  Rect Bounds() const override;
  void Fields(engine::Fields& f) override;

 protected:
  void Draw(const CanvasPaint& paint) override;

 private:
  struct Brush;
  // The gradient's next stop; 1 when there is none.
  float StopAfter(float time) const;

  // Kept between frames for their memory.
  std::vector<Vertex> vertices_;
  std::vector<std::uint16_t> indices_;
};

}  // namespace engine
