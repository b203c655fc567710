#pragma once

#include <string>
#include <vector>

#include "content/records/BoosterTouple.h"

namespace game {

// One reward, and a row of the reward table.
struct RewardData {
  std::string cohort;
  int pool = 0;
  int weight = 1;
  std::vector<BoosterTouple> boosters;

  void Roll() const;
  // Of no cohort, and with amounts of its own.
  RewardData RolledCopy() const;
  // The level number that unlocks the latest of its boosters; 0 without any.
  int GetRequiredLevel() const;
  // Its characters and decorations, each once.
  std::vector<std::string> NpcIds() const;

  void Fields(engine::Fields& f) {
    f("cohort", cohort);
    f("pool", pool);
    f("weight", weight);
    f("boosters", boosters);
  }
};

}  // namespace game
