#pragma once

#include <vector>

#include "tools/generator/Coloring.h"

namespace game::generator {

// A coloured sketch as groups that pop and hold each other. It knows nothing of aiming or special bubbles,
// but judges a board a thousand times faster than playing it would.
class GroupModel {
 public:
  GroupModel(const Sketch& sketch, const Coloring& coloring);

  // The most of the board, from 0 to 1, that pops and falls with a single group.
  float LargestClearing() const;
  // How many shots clearing the board takes, on average.
  float Shots() const;

 private:
  struct Group {
    int color = 0;
    int size = 0;
    bool isAtCeiling = false;
    std::vector<int> neighbors;
  };
  // The bubbles that each group has left.
  using Sizes = std::vector<int>;

  Sizes FullSizes() const;
  Sizes Without(Sizes sizes, int popped) const;
  std::vector<int> InSight(const Sizes& sizes) const;
  int Play(engine::Random& random) const;

  std::vector<Group> groups_;
  std::vector<std::vector<int>> lanes_;  // The groups in the way of a shot straight up, from below.
};

}  // namespace game::generator
