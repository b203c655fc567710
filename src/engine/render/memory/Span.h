#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>

#include "engine/render/device/Vertex.h"

namespace engine {

using Channels = float __attribute__((vector_size(16)));

// Places in a texture count in 65536ths of its pixels.
inline constexpr int kTexel = 1 << 16;

// Walks through a texture in a straight line.
struct Walk {
  const std::uint32_t* pixels;  // None where there is no texture.
  std::ptrdiff_t stride;
  int u, v, du, dv;

  const std::uint32_t* At(int atU, int atV) const { return pixels + (atV >> 16) * stride + (atU >> 16); }
};

// Pixels in a row, over which colour and texture change evenly.
struct Span {
  std::uint32_t* to;
  int count;
  Walk walk;
  Channels color, colorStep;  // From 0 to 255.
  bool shaded;                // Whether the colour changes along the row.
  int skipped;                // Pixels before the first, at which the colour has its value.

  // Without what lies outside of some columns. The other pixels stay as they would have been.
  Span Within(int begin, const PixelRect& part) const {
    Span within = *this;
    within.skipped = std::max(0, part.x - begin);
    within.to += within.skipped;
    within.count = std::min(begin + count, part.x + part.width) - begin - within.skipped;
    within.walk.u += within.skipped * walk.du;
    within.walk.v += within.skipped * walk.dv;
    return within;
  }
};

// Blends them into what is there.
void Fill(const Span& span);

}  // namespace engine
