#include "engine/render/SpriteRenderer.h"

#include "engine/render/Painter.h"

namespace engine {

ENGINE_COMPONENT(SpriteRenderer);

void SpriteRenderer::Fields(engine::Fields& f) {
  Renderer::Fields(f);
  f("sprite", sprite);
  f("color", color);
  f("flipX", flipX);
  f("flipY", flipY);
  f("drawMode", drawMode);
  f("size", size);
}

Rect SpriteRenderer::Bounds() const {
  if (!sprite) return {};
  Rect bounds = sprite->Bounds();
  if (drawMode != SpriteDrawMode::Simple)
    bounds = {-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y};
  if (flipX) bounds.x = -bounds.x - bounds.width;
  if (flipY) bounds.y = -bounds.y - bounds.height;
  return bounds;
}

void SpriteRenderer::Draw(const CanvasPaint& paint) {
  Color tint = Tint(color, paint);
  if (!sprite || tint.a <= 0) return;
  Affine map = paint.map;
  Rect box = Bounds();
  if (flipX || flipY) {
    // Mirrored around the object's place.
    map = map * Affine{flipX ? -1.0f : 1.0f, 0, 0, flipY ? -1.0f : 1.0f, 0, 0};
    if (flipX) box.x = -box.x - box.width;
    if (flipY) box.y = -box.y - box.height;
  }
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
