#pragma once

#include <map>
#include <string>

#include "tools/selfplay/LevelFigures.h"

namespace game {

// What the levels of each recipe have in common. A few games of each level tell little of that level, but
// much of what the generator made of its recipes. Each level counts as much as any other, however often it
// was played: those in doubt are played the most.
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
    int levels = 0, games = 0;
    // Of one game of each level.
    double won = 0, promised = 0, turns = 0, useless = 0;
    double variance = 0;  // At most, of `won`.

    double UselessShare() const;
    bool IsAtFault() const;
  };
  std::map<std::string, Sum> sums_;
};

}  // namespace game
