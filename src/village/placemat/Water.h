#pragma once

#include <string>
#include <vector>

#include "village/placemat/TileSet.h"

namespace game {

// What the ground of a location shows of streams and ponds. Nobody strolls or rests there; a bridge leads
// over the stream.
class Water {
 public:
  // None for a location that has no water.
  static const Water& Of(const std::string& location);

  const TileSet& Tiles() const { return tiles_; }
  // Whether a villager on that tile would stand in it.
  bool Reaches(int2 villager) const;
  // How far one goes straight on the dry way from here to there: the goal, or a place on the way around the
  // water or over the bridge. Who stands in the water goes straight.
  int2 NextStop(int2 start, int2 goal) const;

 private:
  struct Course;

  Water() = default;
  explicit Water(const Course& course);
  bool IsDryLine(int2 start, int2 goal) const;

  TileSet tiles_;
  std::vector<char> reached_;  // By a villager's tile; empty without water.
};

}  // namespace game
