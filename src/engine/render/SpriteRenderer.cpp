#include "engine/render/SpriteRenderer.h"

#include "engine/render/Painter.h"

namespace engine {

ENGINE_COMPONENT(SpriteRenderer);

void SpriteRenderer::Fields(engine::Fields& f) {
  Renderer::Fields(f);
  f("sprite", sprite);
  f("color", color);
  f("drawMode", drawMode);
  f("size", size);
}

Rect SpriteRenderer::Bounds() const {
  if (!sprite) return {};
  if (drawMode == SpriteDrawMode::Simple) return sprite->Bounds();
  return {-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y};
}

void SpriteRenderer::Draw(const CanvasPaint& paint) {
  Color tint = Tint(color, paint);
  if (!sprite || tint.a <= 0) return;
  const Affine& map = paint.map;
  const Rect box = Bounds();
  float pixel = 1 / sprite->pixelsPerUnit;
  switch (drawMode) {
    case SpriteDrawMode::Simple:
      return DrawSprite(paint.painter, *sprite, box, tint, map, GetBlend());
    case SpriteDrawMode::Sliced:
      return DrawSliced(paint.painter, *sprite, box, pixel, tint, map, GetBlend());
    case SpriteDrawMode::Tiled:
      return DrawTiled(paint.painter, *sprite, box, pixel, tint, map, GetBlend());
  }
}

}  // namespace engine
