#pragma once

#include <string>

namespace game {

// The costumes that villagers can wear.
class CostumesManager {
 public:
  static void AddCostumeToPlayer(const std::string& /*costumeId*/) {}
};

}  // namespace game
