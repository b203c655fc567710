#pragma once

#include <vector>

#include "tools/generator/Coloring.h"

namespace game::generator {

// A coloured sketch as groups that pop and hold each other. It knows nothing of aiming or special bubbles,
// but judges a board a thousand times faster than playing it would.
class GroupModel {
 public:
  GroupModel(const Sketch& sketch, const Coloring& coloring);

  // The most of the board, from 0 to 1, that pops and falls with a single shot.
  float LargestClearing() const;
  // How many shots clearing the board takes, on average.
  float Shots() const;
  // Those of groups that a shot from below pops, the largest first.
  std::vector<int> ColorsInSight() const;
  // The group that takes the most with it in some game, by a single shot; none if that is never much.
  std::vector<Sketch::Place> FindKeystone() const;

 private:
  struct Group {
    int color = 0;
    std::vector<Sketch::Place> places;
    bool isAtCeiling = false;
    std::vector<int> neighbors;
  };
  // The bubbles that each group has left.
  using Sizes = std::vector<int>;
  struct Clearing {
    int group = 0, bubbles = 0;
  };
  struct Game {
    int shots = 0;
    Clearing largest;  // By a single shot, so not of a lone bubble.
  };

  Sizes FullSizes() const;
  Sizes Without(Sizes sizes, int popped) const;
  std::vector<int> InSight(const Sizes& sizes) const;
  Clearing Largest(const Sizes& sizes) const;
  Game Play(engine::Random& random) const;

  std::vector<Group> groups_;
  std::vector<std::vector<int>> lanes_;  // The groups in the way of a shot straight up, from below.
};

}  // namespace game::generator
