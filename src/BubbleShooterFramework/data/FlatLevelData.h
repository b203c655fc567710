#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "BubbleShooterFramework/data/BubbleTypeBubbleDataPair.h"
#include "BubbleShooterFramework/data/VuvavedLevelData.h"
#include "BubbleShooterFramework/queue/ColorRandomizer.h"
#include "foundation/collections/ObservedList.h"

namespace game {

// One level in memory, whatever file it came from.
struct FlatLevelData {
  // The level that an editor starts from: no bubbles, all colours, 15 randomizers.
  FlatLevelData();

  std::string version;  // Free text of the level's maker.
  int rowCount = 0;
  std::vector<BubbleTypeBubbleDataPair> bubbles;
  // Shared with the board and its bubbles; at most one for each type.
  std::vector<std::shared_ptr<shooter::ColorRandomizer>> colorRandomizers;
  // The shots of the level.
  shooter::Observed<std::int16_t> bubbleCount;
  // The first colours that the queue deals; it chooses where one is colorless.
  ObservedList<shooter::BubbleColorMask> startingBubbles;
  std::vector<shooter::ColorWeightPair> colorWeights;
  std::string gameMode;  // Of GameMode, to the letter.
  int starScore1 = 0;
  int starScore2 = 0;
  int starScore3 = 0;
  VuvavedLevelData vuvavedData;
  // The share of players, in percent, that the level is meant to let win.
  shooter::Observed<int> targetWinRate;

  // False for no level.
  static bool GetIsBossLevel(const FlatLevelData* level);
  // The character whose super bubble the level has; empty for none.
  static std::string GetSuperWumpleId(const FlatLevelData* level);
  static std::string GetSuperWumpleIdBySuperType(std::string_view superType);
};

// What the shooter and the rules call a level.
using ILevelData = FlatLevelData;

}  // namespace game
