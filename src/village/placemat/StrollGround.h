#pragma once

#include <vector>

#include "village/placemat/TileSet.h"

namespace game {

class PlacematViewModel;

// Where villagers stroll to and rest: on dry ground that is nobody's, and where neither the hub's buttons nor
// a house hide them.
class StrollGround {
 public:
  explicit StrollGround(const PlacematViewModel& mat) : mat_(mat) {}

  // As all stands now, and as the mat is scrolled.
  void LookAround();
  const std::vector<int2>& InSight() const { return inSight_; }
  // Also out of sight.
  bool CanStayAt(int2 tile) const;

 private:
  void MarkTaken();

  const PlacematViewModel& mat_;
  std::vector<int2> inSight_;
  std::vector<char> taken_;  // By the tile on which a villager is anchored.
};

}  // namespace game
