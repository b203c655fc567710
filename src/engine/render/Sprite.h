#pragma once

#include <memory>

#include "engine/render/Texture.h"
#include "engine/render/device/Vertex.h"
#include "engine/resources/Asset.h"

namespace engine {

class Painter;
enum class Blend;

// Where a part of a sprite is drawn, and what of the texture it shows.
struct SpriteQuad {
  Rect place;
  UvRect uv;

  bool IsEmpty() const { return place.width <= 0 || place.height <= 0; }
  Vec2 UvAt(Vec2 point) const;
  // What of it lies within the window.
  SpriteQuad Cut(const Rect& window) const;
};

// A part of a texture, drawn as if the transparent edges that were trimmed from it were still there. Lengths
// are pixels of the art at its full density, whatever the density of the texture.
struct Sprite : Asset {
  struct Edges {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    friend bool operator==(const Edges&, const Edges&) = default;
  };

  bool IsReady() const override { return !texture || !texture->IsBeingRead(); }

  std::shared_ptr<Texture> texture;
  UvRect uv;
  Vec2 size;
  Rect trimmed;  // Where the part kept lies in the size, from the lower left.
  Vec2 pivot{0.5f, 0.5f};
  Edges border;  // Keeps its size when the sprite is drawn sliced.
  float pixelsPerUnit = 100;

  // All of a texture, with its pivot in the middle.
  static std::shared_ptr<Sprite> Of(std::shared_ptr<Texture> texture);

  // The place in the world at scale one, around the pivot.
  Rect Bounds() const;
  // The sprite stretched over a box. May be smaller than the box where edges were trimmed.
  SpriteQuad Fit(const Rect& box) const;
};

void DrawSprite(Painter& painter, const Sprite& sprite, const Rect& box, Rgba color = {},
                const Affine& map = {}, Blend blend = {});
// Stretches only the middle; the borders are drawn with the given size for each of their pixels, smaller
// where the box has no room for them.
void DrawSliced(Painter& painter, const Sprite& sprite, const Rect& box, float pixelSize, Rgba color = {},
                const Affine& map = {}, Blend blend = {});
// Repeats the sprite from the lower left corner, moved by the given part of its size.
void DrawTiled(Painter& painter, const Sprite& sprite, const Rect& box, float pixelSize, Rgba color = {},
               const Affine& map = {}, Blend blend = {}, Vec2 offset = {});

}  // namespace engine
