/*
 * Turns sprites into textured quads and triangles for a painter. Fit is the base: it stretches the
 * sprite's full size over a box and returns the smaller quad of the part that was kept. DrawSprite
 * draws that quad as it is, DrawTiled fits one for each tile and cuts it to the box, and
 * DrawSliced builds a grid of nine parts from cuts in the sprite and matching cuts in the box.
 */
#include "engine/render/Sprite.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/render/Painter.h"

namespace engine {
namespace {

Rect Between(Vec2 min, Vec2 max) {
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// Rectangles that don't meet give a negative width or height, which SpriteQuad::IsEmpty counts as
// empty.
Rect Intersect(const Rect& a, const Rect& b) {
  return Between({std::max(a.x, b.x), std::max(a.y, b.y)},
                 {std::min(a.x + a.width, b.x + b.width), std::min(a.y + a.height, b.y + b.height)});
}

float Share(float value, float start, float length) {
  return length == 0 ? 0 : (value - start) / length;
}

// The places of the four cuts along one direction.
std::array<float, 4> Cuts(float start, float length, float first, float last) {
  // Borders that need more than the length shrink in proportion. With a length of 10 and borders
  // of 8 and 12 the scale is 0.5, so both inner cuts fall on 4 and the middle vanishes.
  float scale = first + last > length ? length / (first + last) : 1;
  return {start, start + first * scale, start + length - last * scale, start + length};
}

}  // namespace

Vec2 SpriteQuad::UvAt(Vec2 point) const {
  return {Lerp(uv.left, uv.right, Share(point.x, place.x, place.width)),
          Lerp(uv.bottom, uv.top, Share(point.y, place.y, place.height))};
}

SpriteQuad SpriteQuad::Cut(const Rect& window) const {
  Rect rest = Intersect(place, window);
  Vec2 lower = UvAt(rest.Min()), upper = UvAt(rest.Max());
  // The lower corner gives left and bottom, the upper one top and right.
  return {rest, {lower.x, upper.y, upper.x, lower.y}};
}

std::shared_ptr<Sprite> Sprite::Of(std::shared_ptr<Texture> texture) {
  auto sprite = std::make_shared<Sprite>();
  // The size has to be taken before the texture is moved away below.
  sprite->size = {static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
  sprite->trimmed = {0, 0, sprite->size.x, sprite->size.y};
  sprite->texture = std::move(texture);
  return sprite;
}

Rect Sprite::Bounds() const {
  // 200 pixels at 100 per unit with a pivot of 0.5 reach from -1 to 1.
  Vec2 whole = size / pixelsPerUnit;
  return {-pivot.x * whole.x, -pivot.y * whole.y, whole.x, whole.y};
}

SpriteQuad Sprite::Fit(const Rect& box) const {
  // A sprite 100 wide, of which 80 from 10 on were kept, fills a box of 50 from 5 to 45.
  float x = box.width / size.x, y = box.height / size.y;
  return {{box.x + trimmed.x * x, box.y + trimmed.y * y, trimmed.width * x, trimmed.height * y}, uv};
}

void DrawSprite(Painter& painter, const Sprite& sprite, const Rect& box, Rgba color, const Affine& map,
                Blend blend) {
  SpriteQuad quad = sprite.Fit(box);
  painter.DrawQuad(sprite.texture.get(), quad.place, quad.uv, color, map, blend);
}

void DrawSliced(Painter& painter, const Sprite& sprite, const Rect& box, float pixelSize, Rgba color,
                const Affine& map, Blend blend) {
  const Sprite::Edges& border = sprite.border;
  if (border == Sprite::Edges{}) return DrawSprite(painter, sprite, box, color, map, blend);
  // The same borders are cut twice: in the sprite's pixels to find what to show, and in the box's
  // lengths to find where. Only the second pair depends on pixelSize and on the room in the box.
  auto fromX = Cuts(0, sprite.size.x, border.left, border.right);
  auto fromY = Cuts(0, sprite.size.y, border.bottom, border.top);
  auto toX = Cuts(box.x, box.width, border.left * pixelSize, border.right * pixelSize);
  auto toY = Cuts(box.y, box.height, border.bottom * pixelSize, border.top * pixelSize);
  // The parts share their corners: reckoned one by one, a row of pixels might fall between two of them.
  const SpriteQuad whole{sprite.trimmed, sprite.uv};
  std::array<Vertex, 16> corners;
  std::array<std::uint16_t, 54> indices;
  std::uint16_t* index = indices.data();
  // Corner i lies in column i % 4 and row i / 4. Those of the last column and row begin no part,
  // which leaves 9 parts of 6 indices, the 54 of the array. The first part is made of the
  // triangles 0, 1, 5 and 0, 5, 4.
  for (std::uint16_t i = 0; i < 16; ++i) {
    const std::size_t x = i % 4, y = i / 4;
    corners[i] = {{toX[x], toY[y]}, color, whole.UvAt({fromX[x], fromY[y]})};
    if (x == 3 || y == 3) continue;
    for (int next : {0, 1, 5, 0, 5, 4}) *index++ = static_cast<std::uint16_t>(i + next);
  }
  painter.Draw(sprite.texture.get(), corners, indices, map, blend);
}

void DrawTiled(Painter& painter, const Sprite& sprite, const Rect& box, float pixelSize, Rgba color,
               const Affine& map, Blend blend, Vec2 offset) {
  Vec2 step = sprite.size * pixelSize;
  // Beyond this a tile is smaller than anything that could be seen.
  constexpr float kMostTiles = 1000;
  // A step of zero is turned away here too; the loops below would never get on with it.
  if (!(step.x * kMostTiles > box.width && step.y * kMostTiles > box.height)) return;
  // Only the fraction of the offset counts: 0.25, 1.25 and -0.75 all start a quarter of a tile
  // before the box, so that its edge is covered.
  Vec2 start{box.x - (offset.x - std::floor(offset.x)) * step.x,
             box.y - (offset.y - std::floor(offset.y)) * step.y};
  for (float y = start.y; y < box.y + box.height; y += step.y) {
    for (float x = start.x; x < box.x + box.width; x += step.x) {
      // Tiles at the rim are cut to the box, and one of which only trimmed edge lies inside comes
      // out empty.
      SpriteQuad quad = sprite.Fit({x, y, step.x, step.y}).Cut(box);
      if (!quad.IsEmpty()) painter.DrawQuad(sprite.texture.get(), quad.place, quad.uv, color, map, blend);
    }
  }
}

}  // namespace engine
