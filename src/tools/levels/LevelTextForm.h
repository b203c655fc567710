#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "BubbleShooterFramework/data/FlatLevelData.h"

// What the reader and the writer of level texts agree on.
namespace game::level_text {

// The "npcId" that the game saves on every NpcBubble, so a text needn't name it.
inline constexpr std::string_view kUsualCaptive = "RainbowChest";

// The usual board; odd rows hold one less.
inline constexpr int kColumns = 11;
constexpr bool IsOnBoard(std::int64_t col, std::int64_t row) {
  return col >= 0 && row >= 0 && col < kColumns - (row & 1);
}

// The symbols that need no entry, each with what its entry would say.
std::vector<std::pair<char, std::string>> BuiltInSymbols();
bool CanBeSymbol(char c);

inline constexpr std::pair<std::string_view, std::int16_t CounterAttackSetting::*> kAttackFields[] = {
    {"health", &CounterAttackSetting::healthPercent},
    {"cover", &CounterAttackSetting::coverPercent},
    {"red", &CounterAttackSetting::redWeight},
    {"blue", &CounterAttackSetting::blueWeight},
    {"yellow", &CounterAttackSetting::yellowWeight},
    {"green", &CounterAttackSetting::greenWeight},
    {"teal", &CounterAttackSetting::tealWeight},
    {"purple", &CounterAttackSetting::purpleWeight},
    {"stone", &CounterAttackSetting::stoneWeight},
    {"gnashet", &CounterAttackSetting::gnashetWeight},
    {"dragonfly", &CounterAttackSetting::dragonFlyWeight},
    {"attacks", &CounterAttackSetting::numberOfAttacks}};

}  // namespace game::level_text
