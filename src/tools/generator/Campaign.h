#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "BubbleShooterFramework/bubbles/BubbleType.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "tools/levels/LevelShelf.h"

namespace game::generator {

inline constexpr int kFirstGeneratedLevel = 61;  // Those before it are made by hand.
inline constexpr int kLastLevelFile = MaxPlayableLevel::MaxLevelToStartLoop - 1;
inline constexpr int kRepeatedAfter = MaxPlayableLevel::LevelOffset;
inline constexpr int kLastLevel = MaxPlayableLevel::MaxLevelNumberIncludedWithClient;
inline constexpr int kEventLevels = 40;

// To be won in 50 % of the games and more, in 21 to 49 %, and in 10 to 20 %. Those made by hand
// are kinder.
using Difficulty = InfinityLevelDifficulty;

// What a level is to be, before it has a board.
struct LevelPlan : ShelvedLevel {
  GameMode mode = GameMode::PopBubbles;
  bool isMission = false;                        // It has a captive of seven cells.
  Difficulty difficulty = Difficulty::Easy;      // Of an endless level, that of its playlist.
  std::vector<shooter::BubbleColorMask> colors;  // Three to six.
  std::vector<shooter::BubbleType> kinds;        // The special ones, the leading one first.
  bool introducesKind = false;                   // Then that is its only one.
  std::uint64_t seed = 0;

  bool IsByHand() const { return IsOfMap() && number < kFirstGeneratedLevel; }
};

// On the map there are 0 to kLastLevel, in a playlist 1 to EndlessCount(difficulty), and 1 to kEventLevels
// for events, of which five in a row make a short map, and ten a long one. Of a level made by hand it knows
// mode, mission and difficulty.
LevelPlan PlanOf(const ShelvedLevel& level);
inline LevelPlan PlanOf(int number) {
  return PlanOf(ShelvedLevel{.number = number});
}
int EndlessCount(Difficulty difficulty);

// Of "61-4490", "75", "endless", "event" or "all", or several with commas between. Throws for anything else.
std::vector<LevelPlan> PlansOf(std::string_view levels);

// A special kind, and the level in which players meet it.
struct Debut {
  int level;
  shooter::BubbleType kind;
};
std::vector<Debut> Debuts();

}  // namespace game::generator
