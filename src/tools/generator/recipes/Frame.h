#pragma once

#include <functional>
#include <string_view>

#include "tools/generator/Sketch.h"

namespace game::generator {

// Builds a panel from the parts that structures have in common, and cuts each part into zones as it goes.
// What is placed first stays, so jewels come before the walls around them; what falls off the panel is left
// out.
class Frame {
 public:
  // `x` counts half bubbles from the middle, -10 to 10. There is a cell wherever x + row is even.
  struct Spot {
    int x = 0;
    int row = 0;

    int StepsTo(Spot other) const;
  };

  // With `mirrored` the right half is drawn and the left one follows; `either` flips the whole by chance.
  enum class Sides { mirrored, either };

  Frame(engine::Random& chance, int rows, Sides sides = Sides::mirrored);

  int Last() const { return sketch_.Rows() - 1; }

  // Masonry, in the one bond that chance chose for this panel.
  void Wall(Role role, const std::function<bool(Spot)>& inside);
  void Ceiling(int rows);
  void Beam(int row, int fromX, int toX, Role role);
  void Post(int fromX, int toX, int fromRow, int toRow, Role role);
  // One and two bubbles in turn, straight down.
  void Cord(int x, int fromRow, int toRow);
  // Steps: < and > along the row, l and r down to the left and right, L and R up. Returns where it ends.
  Spot Walk(Spot from, std::string_view steps, Role role, int zoneLength = 4);
  void Ring(Spot centre, int radius, Role role);
  // A heart of all cells within the radius.
  void Jewel(Spot centre, int radius);
  // A cord with a drop, bell, flower or diamond (2 to 5 rows; one more or less where the cells ask for it).
  void Pendant(int x, int fromRow, int toRow, int size);

  // Crumbs of zones, left where parts cross, join a neighbour. Unlike in WithEvenPatches links do too, since
  // most of a thin structure is links.
  Sketch Finish();

 private:
  bool Put(Spot spot, Role role, int zone);
  int BrickAt(Spot spot) const;
  void Rezone(const std::vector<Sketch::Place>& patch, int zone);

  Sketch sketch_;
  bool mirrored_;
  bool flipped_;
  int bond_;
  int zones_ = 0;
};

}  // namespace game::generator
