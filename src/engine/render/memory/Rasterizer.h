#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>

#include "engine/render/device/Vertex.h"

namespace engine {

// Pixels multiplied by their alpha, red in the lowest byte. A margin of one pixel repeats the edges, so that
// sampling between pixels needs no tests.
class Bitmap {
 public:
  // Its pixels are yet to be written: to clear large ones takes a noticeable time.
  Bitmap(int width, int height)
      : width_(width), height_(height), pixels_(std::make_unique_for_overwrite<std::uint32_t[]>(Count())) {}

  int Width() const { return width_; }
  int Height() const { return height_; }
  int Stride() const { return width_ + 2; }
  std::uint32_t* Row(int y) { return pixels_.get() + static_cast<std::ptrdiff_t>(Stride()) * (y + 1) + 1; }
  const std::uint32_t* Row(int y) const { return const_cast<Bitmap*>(this)->Row(y); }
  void Clear() { std::fill_n(pixels_.get(), Count(), 0); }
  void Fill(const PixelRect& place, Rgba color);
  // Renews the margin of some rows; due after drawing and before sampling.
  void RepeatEdges(int top, int bottom);

 private:
  // One pixel more than the margin, as they are read in pairs.
  std::size_t Count() const { return static_cast<std::size_t>(width_ + 2) * (height_ + 2) + 1; }

  int width_;
  int height_;
  std::unique_ptr<std::uint32_t[]> pixels_;
};

// Draws triangles in memory, with the same picture on every machine. Positions in pixels with y pointing
// down, colours multiplied by their alpha; without a texture the colour alone. Neighbouring triangles neither
// overlap nor leave a gap. The clip must lie within the target.
void DrawTriangles(Bitmap& target, const PixelRect& clip, const Bitmap* texture,
                   std::span<const Vertex> vertices, std::span<const std::uint16_t> indices);

// How many of the first indices are drawn as one shape: six where two triangles make up one parallelogram
// over which everything changes evenly, as most sprites do, else three.
std::size_t IndicesOfShape(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices);
// Only a part of what DrawTriangles would draw, which must lie within the clip; its pixels are the same.
void DrawShape(Bitmap& target, const PixelRect& clip, const PixelRect& part, const Bitmap* texture,
               std::span<const Vertex> vertices, std::span<const std::uint16_t> shape);

inline PixelRect Intersect(const PixelRect& a, const PixelRect& b) {
  const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::min(a.x + a.width, b.x + b.width) - x, std::min(a.y + a.height, b.y + b.height) - y};
}

}  // namespace engine
