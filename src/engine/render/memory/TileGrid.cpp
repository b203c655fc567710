/*
 * Turns marked tiles into rectangles in pixels. PlacesOf joins neighbouring marks of a row into
 * runs, and Columns lengthens the run above where the new one continues it exactly. Rows must
 * therefore be added from top to bottom.
 */
#include "engine/render/memory/TileGrid.h"

#include <algorithm>

#include "engine/render/memory/Rasterizer.h"

namespace engine {
namespace {

// Joins places that come from above, where one is as wide as that over it.
class Columns {
 public:
  explicit Columns(int count) : lowest_(count, kNone) {}

  void Add(int column, const PixelRect& place) {
    // Holds an index and not a pointer, since places_ moves as it grows.
    std::size_t& above = lowest_[column];
    if (above != kNone && places_[above].width == place.width &&
        places_[above].y + places_[above].height == place.y) {
      places_[above].height += place.height;
      return;
    }
    above = places_.size();
    places_.push_back(place);
  }
  std::vector<PixelRect> Take() { return std::move(places_); }

 private:
  static constexpr std::size_t kNone = -1;
  std::vector<PixelRect> places_;
  std::vector<std::size_t> lowest_;  // Of the places that begin in each column.
};

}  // namespace

std::vector<PixelRect> TileGrid::PlacesOf(const Marks& tiles) const {
  Columns columns(columns_);
  for (int row = 0; row < rows_; ++row) {
    const auto first = tiles.begin() + std::ptrdiff_t{row} * columns_, last = first + columns_;
    for (auto begin = std::find(first, last, true); begin != last;) {
      const auto end = std::find(begin, last, false);
      const int column = static_cast<int>(begin - first), count = static_cast<int>(end - begin);
      // Tiles at the right and bottom may reach beyond the picture. With a width of 100 the fourth
      // column covers 96 to 128 and is cut to 4 pixels.
      columns.Add(column,
                  Intersect({column * kSide, row * kSide, count * kSide, kSide}, {0, 0, width_, height_}));
      begin = std::find(end, last, true);
    }
  }
  return columns.Take();
}

}  // namespace engine
