#pragma once

#include <vector>

#include "tools/generator/Sketch.h"

namespace game::generator {

// How some bubbles of one kind stand together, and where they would like to be.
struct Figure {
  enum class Shape {
    single,
    pair,   // Side by side, and never one alone.
    run,    // Along a row.
    clump,  // Around a cell.
    patch,  // Within one zone, so of one colour.
  };
  enum class Ground {
    any,
    thick,  // Among many: for what takes its neighbours along.
    open,   // With nothing below: for what a shot has to reach.
  };

  Role role = Role::plain;
  Shape shape = Shape::single;
  int size = 1;  // At most, and without its mirror image.
  Ground ground = Ground::any;
  // No match removes it. It keeps away from the ceiling, where it would hang for ever, and never bars the
  // way.
  bool isSolid = false;
};

struct RowRange {
  int first = 0;
  int last = 0;
};

// The best undressed cells for a figure that begins in those rows, with its mirror image where the sketch has
// room for it; from the top left. None if it fits nowhere.
std::vector<Sketch::Place> FindRoom(const Sketch& sketch, const Figure& figure, RowRange rows,
                                    engine::Random& random);

// So many bands of like height, from the top.
std::vector<RowRange> Bands(RowRange rows, int count);

}  // namespace game::generator
