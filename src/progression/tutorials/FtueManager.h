#pragma once

#include <algorithm>

#include "content/tables/BoosterDatabase.h"

namespace game {

struct FlatLevelData;
class VuvavedActualGame;
class VuvavedBubbleShooter;

// Leads new players through what they meet for the first time. It has no tutorials yet.
class FtueManager {
 public:
  // As a level is put together.
  static void SetLevelData(const FlatLevelData*) {}
  static void SetActualGame(VuvavedActualGame*) {}
  static void SetBubbleShooter(VuvavedBubbleShooter*) {}

  static bool IsCurrentLevelFtue() { return false; }
  static bool IsFtueShown() { return false; }
  static bool IsSuperBuyFTUE() { return false; }
  static bool isBoosterFtue() { return false; }
  static bool hasShotBooster() { return false; }
  static bool IsSuperOrBoosterFtueAtLevelNumber(const BoosterDatabase& boosterDatabase, int levelNumber) {
    std::vector<int> levels = boosterDatabase.GetRequiredLevelArrayForAllBoosters();
    levels.insert(levels.end(), {1, 2, 15, 25, 45});
    return std::find(levels.begin(), levels.end(), levelNumber) != levels.end();
  }
};

}  // namespace game
