#pragma once

#include "engine/base/Enum.h"

namespace game {

// Of an endless level. The names stand in players' records.
enum class InfinityLevelDifficulty { Easy, Medium, Hard };
ENGINE_ENUM(InfinityLevelDifficulty, Easy, Medium, Hard)

}  // namespace game
