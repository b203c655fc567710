#pragma once

#include <cstddef>
#include <vector>

#include "engine/render/Image.h"

namespace engine {

// The tiles into which a picture is parted, numbered row by row.
class TileGrid {
 public:
  static constexpr int kSide = 32;
  using Marks = std::vector<bool>;  // One for each tile.

  TileGrid(int width, int height)
      : width_(width), height_(height), columns_(TilesIn(width)), rows_(TilesIn(height)) {}

  std::size_t Count() const { return static_cast<std::size_t>(columns_) * rows_; }

  // With the number of each tile that has a share in a place within the picture.
  template <class Visitor>
  void Visit(const PixelRect& place, Visitor visit) const {
    for (int row = place.y / kSide; row < TilesIn(place.y + place.height); ++row)
      for (int column = place.x / kSide; column < TilesIn(place.x + place.width); ++column)
        visit(static_cast<std::size_t>(row) * columns_ + column);
  }

  // What the marked tiles cover, in as few places as is easily done.
  std::vector<PixelRect> PlacesOf(const Marks& tiles) const;

 private:
  static int TilesIn(int pixels) { return (pixels + kSide - 1) / kSide; }

  int width_;
  int height_;
  int columns_;
  int rows_;
};

}  // namespace engine
