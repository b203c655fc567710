#pragma once

#include "BubbleShooterFramework/data/GameMode.h"

namespace game {

enum class Boss { Morvath, Prowlix, Quibb };
ENGINE_ENUM(Boss, Morvath, Prowlix, Quibb)

// Whom a level sets against the player. All captives are Morvath's.
constexpr Boss BossOf(GameMode mode, bool hasCaptive) {
  if (hasCaptive || mode == GameMode::BossMorvath) return Boss::Morvath;
  return mode == GameMode::BossQuibb ? Boss::Quibb : Boss::Prowlix;
}

}  // namespace game
