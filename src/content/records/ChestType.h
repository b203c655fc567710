#pragma once

#include "engine/base/Enum.h"

namespace game {

// Names and numbers stand in stored and downloaded data.
enum class ChestType {
  None = 0,
  Wood = 1,
  Silver = 2,
  Gold = 3,
  Rainbow = 4,
  Jeweled = 5,
  Brunko1 = 6,
  Brunko2 = 7,
  Brunko3 = 8,
  WumpleInBubble = 9,
  LocationCompleted = 10,
  AreaChallenge = 11,
  Weekly1 = 12,
  Weekly2 = 13,
  Weekly3 = 14,
  Weekly4 = 15,
};
ENGINE_ENUM(ChestType, None, Wood, Silver, Gold, Rainbow, Jeweled, Brunko1, Brunko2, Brunko3, WumpleInBubble,
            LocationCompleted, AreaChallenge, Weekly1, Weekly2, Weekly3, Weekly4)

struct ChestTypeUtils {
  // By the exact name. None for all else, and for the chests of locations and areas.
  static ChestType GetChestTypeByString(std::string_view name);
};

}  // namespace game
