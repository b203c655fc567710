#pragma once

#include "engine/base/Enum.h"

namespace game {

// Every booster, and every other kind of goods that a reward, a store item or the inventory can carry. Names
// and numbers stand in stored and downloaded data.
enum class BoosterType {
  None = 0,
  Aimline = 1,
  RainbowBubble = 2,
  QueueExtend = 3,
  SuperFill = 4,
  MoreBubbles = 5,
  CoinsSingle = 6,
  UnlimitedHearts = 7,
  ExtraHearts = 8,
  NPCUnlock = 9,
  CoinsTuvoReward = 10,
  HorizontalZap = 11,
  VerticalZap = 12,
  WumpleOmbrelBoosterOnce = 18,
  ColorClear = 19,
  StarShower = 20,
  SuperFillInLevel = 21,
  IncreasedSuperFillRate = 22,
  WumpleberrySingle = 23,
  MoreBubblesInGame = 24,
  NpcCostume = 25,
};
ENGINE_ENUM(BoosterType, None, Aimline, RainbowBubble, QueueExtend, SuperFill, MoreBubbles, CoinsSingle,
            UnlimitedHearts, ExtraHearts, NPCUnlock, CoinsTuvoReward, HorizontalZap, VerticalZap,
            WumpleOmbrelBoosterOnce, ColorClear, StarShower, SuperFillInLevel, IncreasedSuperFillRate,
            WumpleberrySingle, MoreBubblesInGame, NpcCostume)

}  // namespace game
