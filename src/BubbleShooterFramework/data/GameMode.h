#pragma once

#include <string_view>

#include "engine/base/Enum.h"

namespace game {

// How a level is won. Levels store the name, which must match to the letter.
enum class GameMode {
  PopBubbles = 1,
  RescueWumple = 2,
  BossOnly = 3,
  BossWithNpc = 4,
  BossMorvath = 5,
  BossProwlix = 6,
  BossQuibb = 7
};
ENGINE_ENUM(GameMode, PopBubbles, RescueWumple, BossOnly, BossWithNpc, BossMorvath, BossProwlix, BossQuibb)

constexpr bool IsBossGameMode(GameMode gameMode) {
  return gameMode >= GameMode::BossOnly && gameMode <= GameMode::BossQuibb;
}
inline bool IsBossGameMode(std::string_view gameMode) {
  GameMode parsed{};
  return engine::ParseEnum(gameMode, parsed) && IsBossGameMode(parsed);
}

}  // namespace game
