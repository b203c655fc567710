#pragma once

#include "engine/render/Image.h"

namespace shooter {
class IBoard;
}

namespace game {

// The whole board, also what is scrolled off the screen, without the panels.
engine::Image TakeBoardScreenshot(shooter::IBoard& board);

}  // namespace game
