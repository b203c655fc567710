#pragma once

#include "engine/base/Math.h"
#include "foundation/collections/int2.h"

namespace game {

class PlacematViewModel;

// What the player sees of the mat, which is wider than the screen. Parts of the screen count from 0 to 1,
// from the bottom left.
class MatWindow {
 public:
  explicit MatWindow(const PlacematViewModel& mat) : mat_(mat) {}

  // What is shown at that part of the screen: the local place, or the tile for something of that size.
  engine::Vec2 PlaceAt(engine::Vec2 part) const;
  int2 TileAt(engine::Vec2 part, int2 size) const;
  // Scrolls there within a second, but stays where it is for what can be seen.
  void BringIntoView(engine::Vec2 localPosition) const;

 private:
  const PlacematViewModel& mat_;
};

}  // namespace game
