#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "foundation/collections/int2.h"

namespace game {

// The tiles that an item covers.
struct Footprint {
  int2 anchor;  // Its bottom left tile.
  int2 size{1, 1};

  bool Overlaps(const Footprint& other) const {
    // A damaged record may hold any tile, so the sums are wide.
    const auto meet = [](std::int64_t a, int aLength, std::int64_t b, int bLength) {
      return std::max(a, b) < std::min(a + aLength, b + bLength);
    };
    return meet(anchor.x, size.x, other.anchor.x, other.size.x) &&
           meet(anchor.y, size.y, other.anchor.y, other.size.y);
  }
};

// What a villager covers.
inline constexpr int2 kVillager{2, 2};

// Tiles, kept as the footprints that cover them, of which there are few.
class TileSet {
 public:
  void Add(Footprint footprint) { footprints_.push_back(footprint); }
  void Add(const TileSet& other) {
    footprints_.insert(footprints_.end(), other.footprints_.begin(), other.footprints_.end());
  }
  // Whatever covers some of it.
  void RemoveAt(const Footprint& ground) {
    std::erase_if(footprints_, [&](const Footprint& footprint) { return footprint.Overlaps(ground); });
  }
  bool Overlaps(Footprint tested) const {
    for (const Footprint& footprint : footprints_)
      if (footprint.Overlaps(tested)) return true;
    return false;
  }
  bool Contains(int2 tile) const { return Overlaps({tile}); }
  const std::vector<Footprint>& Footprints() const { return footprints_; }

 private:
  std::vector<Footprint> footprints_;
};

}  // namespace game
