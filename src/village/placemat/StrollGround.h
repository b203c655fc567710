#pragma once

#include <vector>

#include "village/placemat/TileSet.h"

namespace game {

class PlacematViewModel;
class WaysFrom;

// The ground on which villagers walk and rest. Houses and water are in their way, but not each other. They
// rest on ground that is nobody's, and where neither the hub's buttons nor a house hide them.
class StrollGround {
 public:
  explicit StrollGround(const PlacematViewModel& mat) : mat_(mat) {}

  // As all stands now, and as the mat is scrolled.
  void LookAround();
  // The places in sight where one can rest.
  const std::vector<int2>& InSight() const { return inSight_; }
  // Those to which these ways lead; if there are none in sight, those out of it.
  std::vector<int2> PlacesReachedBy(const WaysFrom& ways) const;
  // Somebody is on the way there.
  void Reserve(int2 place);

  int2 Size() const { return size_; }
  // Whether a villager has room to stand there.
  bool Has(int2 tile) const { return Footprint{int2::zero, size_ - kVillager + 1}.Overlaps({tile}); }
  // What is in the way there, by a number of its own; 0 for open ground.
  int ObstacleAt(int2 tile) const { return obstacles_[IndexOf(tile)]; }
  // In a list of all tiles.
  int IndexOf(int2 tile) const { return tile.x * size_.y + tile.y; }

 private:
  void MarkObstacles();

  const PlacematViewModel& mat_;
  int2 size_;
  std::vector<int> obstacles_;
  std::vector<int2> inSight_, outOfSight_;
};

// All ways from where somebody stands. They lead around obstacles; only who is inside one already, since it
// was put down on them, can walk through that and out.
class WaysFrom {
 public:
  WaysFrom(const StrollGround& ground, int2 start);

  bool LeadTo(int2 goal) const;
  // As far on the way to the goal as one can go straight on; the goal itself if no way leads there.
  int2 NextStop(int2 goal) const;

 private:
  bool IsOpen(int2 from, int2 to) const;
  bool IsOpenLine(int2 goal) const;
  int2& Before(int2 tile) { return before_[ground_.IndexOf(tile)]; }
  int2 Before(int2 tile) const { return before_[ground_.IndexOf(tile)]; }

  const StrollGround& ground_;
  int2 start_;
  std::vector<int2> before_;  // The tile from which one comes to each.
};

}  // namespace game
