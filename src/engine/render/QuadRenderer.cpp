/*
 * Fills a rectangle centred on the object with its tinted colour, or with the material's picture,
 * tiled and shifted by the offset.
 */
#include "engine/render/QuadRenderer.h"

#include "engine/render/Painter.h"

namespace engine {

ENGINE_COMPONENT(QuadRenderer);

void QuadRenderer::Fields(engine::Fields& f) {
  Renderer::Fields(f);
  f("size", size);
  f("color", color);
}

void QuadRenderer::Draw(const CanvasPaint& paint) {
  Color tint = Tint(color, paint);
  if (tint.a <= 0) return;
  const Sprite* picture = SharedMaterial() ? SharedMaterial()->mainTexture.get() : nullptr;
  if (!picture) return paint.painter.DrawQuad(nullptr, Bounds(), {}, tint, paint.map, GetBlend());
  // One tile is as large as the quad.
  Affine map =
      paint.map * Affine{size.x / picture->size.x, 0, 0, size.y / picture->size.y, -size.x / 2, -size.y / 2};
  // The map stretches the picture's own size to the quad's: with picture 2 x 2 and quad 4 x 2,
  // corner 2, 2 lands on 2, 1.
  DrawTiled(paint.painter, *picture, {0, 0, picture->size.x, picture->size.y}, 1, tint, map, GetBlend(),
            SharedMaterial()->mainTextureOffset);
}

}  // namespace engine
