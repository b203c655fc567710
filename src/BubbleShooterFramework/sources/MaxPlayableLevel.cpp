/*
 * Caps the number from the game constants at 6000 and never answers less than 5000: 7000 gives
 * 6000, 5500 stays, and 4000 logs a warning and gives 5000.
 */
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"

namespace game {

int MaxPlayableLevel::MaxLevelNumber() {
  const int maxLevel = std::min(GameConstants::GetMaxLevel(), MaxLevelNumberIncludedWithClient);
  if (maxLevel >= LevelsUnlockedOnPublish) return maxLevel;
  LogIt::Warn("MaxPlayableLevel", "maxLevel " + std::to_string(maxLevel) + " is expected to be higher than " +
                                      std::to_string(LevelsUnlockedOnPublish));
  return LevelsUnlockedOnPublish;
}

}  // namespace game
