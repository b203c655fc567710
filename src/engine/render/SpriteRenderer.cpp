/*
 * Draws a sprite around its object's origin in one of three modes. Bounds gives the box for the
 * mode as it is seen, mirrored if flipX is set; Draw starts from that box but leaves the mirroring
 * to the map, so that the picture is turned round as well.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/render/Painter.h"

namespace engine {

ENGINE_COMPONENT(SpriteRenderer);

void SpriteRenderer::Fields(engine::Fields& f) {
  Renderer::Fields(f);
  f("sprite", sprite);
  f("color", color);
  f("flipX", flipX);
  f("drawMode", drawMode);
  f("size", size);
}

Rect SpriteRenderer::Bounds() const {
  if (!sprite) return {};
  Rect bounds = sprite->Bounds();
  if (drawMode != SpriteDrawMode::Simple)
    bounds = {-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y};
  // A box from -1 to 3 becomes one from -3 to 1.
  if (flipX) bounds.x = -bounds.x - bounds.width;
  return bounds;
}

void SpriteRenderer::Draw(const CanvasPaint& paint) {
  Color tint = Tint(color, paint);
  if (!sprite || tint.a <= 0) return;
  Affine map = paint.map;
  Rect box = Bounds();
  if (flipX) {
    map = map * Affine{-1, 0, 0, 1, 0, 0};
    // Bounds has mirrored the box already. This takes it back, as the map would otherwise mirror
    // it a second time.
    box.x = -box.x - box.width;
  }
  // The size of one pixel of the art in units, for borders and tiles.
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
