#pragma once

#include <string>

namespace game {

// The costumes that villagers can wear.
class CostumesManager {
 public:
  static void AddCostumeToPlayer(const std::string& /*costumeId*/) {}
  // Empty for a character that wears none.
  static std::string GetSelectedCostumeSkin(const std::string& /*npcId*/) { return {}; }
};

}  // namespace game
