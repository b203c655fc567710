#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/render/Vertex.h"

namespace engine {

// Pixels multiplied by their alpha, red in the lowest byte. A margin of one pixel repeats the edges, so that
// sampling between pixels needs no tests.
class Bitmap {
 public:
  // One pixel more than the margin, as they are read in pairs.
  Bitmap(int width, int height)
      : width_(width), height_(height), pixels_(static_cast<std::size_t>(width + 2) * (height + 2) + 1) {}

  int Width() const { return width_; }
  int Height() const { return height_; }
  int Stride() const { return width_ + 2; }
  std::uint32_t* Row(int y) { return pixels_.data() + static_cast<std::ptrdiff_t>(Stride()) * (y + 1) + 1; }
  const std::uint32_t* Row(int y) const { return const_cast<Bitmap*>(this)->Row(y); }
  // Renews the margin of some rows; due after drawing and before sampling.
  void RepeatEdges(int top, int bottom);

 private:
  int width_;
  int height_;
  std::vector<std::uint32_t> pixels_;
};

// Draws triangles in memory, with the same picture on every machine. Positions in pixels with y pointing
// down, colours multiplied by their alpha; without a texture the colour alone. Neighbouring triangles neither
// overlap nor leave a gap. The clip must lie within the target.
void DrawTriangles(Bitmap& target, const PixelRect& clip, const Bitmap* texture,
                   std::span<const Vertex> vertices, std::span<const std::uint16_t> indices);

}  // namespace engine
