#pragma once

#include "engine/base/Enum.h"
#include "engine/render/Renderer.h"

namespace engine {

enum class SpriteDrawMode { Simple, Sliced, Tiled };
ENGINE_ENUM(SpriteDrawMode, Simple, Sliced, Tiled)

// Shows a sprite with its pivot at the object's place.
class SpriteRenderer : public Renderer {
 public:
  std::shared_ptr<Sprite> sprite;
  Color color;
  bool flipX = false;  // Mirrored around the object's place.
  SpriteDrawMode drawMode = SpriteDrawMode::Simple;
  Vec2 size{1, 1};  // When sliced or tiled.

  Rect Bounds() const override;
  void Fields(engine::Fields& f) override;

 protected:
  void Draw(const CanvasPaint& paint) override;
};

}  // namespace engine
