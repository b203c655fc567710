#pragma once

#include "engine/base/Math.h"
#include "engine/render/Image.h"

namespace engine {

// A corner of a triangle; texture coordinates run from 0 to 1, from the upper left of the texture.
struct Vertex {
  Vec2 position;
  Rgba color;
  Vec2 uv;
};

// The colours of a rectangle's upper and lower edge.
struct Shade {
  Rgba upper;
  Rgba lower;

  Shade() = default;
  Shade(Rgba color) : upper(color), lower(color) {}
  Shade(Color color) : Shade(Rgba(color)) {}
  Shade(Rgba upper, Rgba lower) : upper(upper), lower(lower) {}
};

// A part of a texture: coordinates from 0 to 1, from its upper left. left > right mirrors.
struct UvRect {
  float left = 0;
  float top = 0;
  float right = 1;
  float bottom = 1;
};

}  // namespace engine
