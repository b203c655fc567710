#pragma once

#include <map>
#include <string>

#include "tools/selfplay/LevelFigures.h"

namespace game {

// What the levels of each recipe have in common. A few games of each level tell little of that level, but
// much of what the generator made of its recipes.
class RecipeFigures {
 public:
  // Nothing for a level that was made by hand.
  void Add(const std::string& text, const LevelFigures& level);
  // Prints them as a table, the most useless shots first. Answers how many games each recipe had at the
  // least.
  int Print() const;
  int CountAtFault() const;

 private:
  struct Sum {
    int levels = 0, games = 0, won = 0, turns = 0, useless = 0;
    double promised = 0;  // To be won.

    double UselessShare() const;
    bool IsAtFault() const;
  };
  std::map<std::string, Sum> sums_;
};

}  // namespace game
