#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// A rectangle around the object's place, filled with the main texture of its material, moved by the offset.
class QuadRenderer : public Renderer {
 public:
  Vec2 size{1, 1};
  Color color;

  Rect Bounds() const override { return {-size.x / 2, -size.y / 2, size.x, size.y}; }
  void Fields(engine::Fields& f) override;

 protected:
  void Draw(const CanvasPaint& paint) override;
};

}  // namespace engine
