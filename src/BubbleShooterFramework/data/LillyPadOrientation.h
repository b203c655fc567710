#pragma once

#include "engine/base/Enum.h"

namespace game {

// From the first cell of a pad to its second.
enum class LillyPadOrientation { upRight, right, downRight, downLeft, left, upLeft };
ENGINE_ENUM(LillyPadOrientation, upRight, right, downRight, downLeft, left, upLeft)

}  // namespace game
