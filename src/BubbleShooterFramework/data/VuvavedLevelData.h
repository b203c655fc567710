#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <vector>

namespace game {

// How a boss strikes back once its health has fallen to a share.
struct CounterAttackSetting {
  bool enabled = false;
  std::int16_t healthPercent = 0;
  std::int16_t coverPercent = 0;
  std::int16_t redWeight = 0;
  std::int16_t blueWeight = 0;
  std::int16_t yellowWeight = 0;
  std::int16_t greenWeight = 0;
  std::int16_t tealWeight = 0;
  std::int16_t purpleWeight = 0;
  std::int16_t stoneWeight = 0;
  std::int16_t gnashetWeight = 0;
  std::int16_t dragonFlyWeight = 0;
  std::int16_t numberOfAttacks = 0;

  // By health; an enabled one stands before a disabled one.
  friend std::strong_ordering operator<=>(const CounterAttackSetting& a, const CounterAttackSetting& b);
  friend bool operator==(const CounterAttackSetting&, const CounterAttackSetting&) = default;
};

// What only this game sets in a level.
struct VuvavedLevelData {
  std::string superType;                  // Of SuperType; empty for none.
  std::string superColor;                 // Of BubbleColorMask.
  std::int16_t superBubblesRequired = 0;  // To fill the super meter.
  std::int16_t freezeBallsRequired = 0;   // The boss's life; a captive counts as one.
  std::string location;
  std::vector<CounterAttackSetting> bossCounterAttacks;

  friend bool operator==(const VuvavedLevelData&, const VuvavedLevelData&) = default;
};

}  // namespace game
