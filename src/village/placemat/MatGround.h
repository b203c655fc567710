#pragma once

#include <optional>
#include <string>
#include <vector>

#include "village/placemat/TileSet.h"

namespace game {

class PlacematViewModel;

// Where on the mat there is room.
class MatGround {
 public:
  explicit MatGround(const PlacematViewModel& mat) : mat_(mat) {}

  // What decorations cover, and villagers; one of them can be left out by its unique id.
  TileSet Taken(const std::string& except = {}) const;
  // Without the villagers.
  TileSet Built(const std::string& except = {}) const;
  bool IsVacant(int2 tile, int2 size, const std::string& except = {}) const;

  // Where something of that size has room in the part of the screen that the hub leaves free.
  std::vector<int2> VisibleTiles(int2 size) const;
  std::optional<int2> FindVacantTile(int2 nearTile, int2 size, const TileSet& taken) const;
  // For what flies in: the nearest to its own place or, if it has none, to the middle of the screen, but not
  // in the water. None in a location that is full.
  std::optional<int2> FindLandingTile(int2 size, int2 ownPlace = int2::zero) const;

 private:
  const PlacematViewModel& mat_;
};

}  // namespace game
