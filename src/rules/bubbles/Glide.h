#pragma once

#include "BubbleShooterFramework/bubbles/BubbleRef.h"
#include "engine/animation/Easing.h"
#include "engine/routines/Routine.h"

namespace game {

// Shows the way of a bubble that the grid has moved already: from a place in the bubble container to its
// cell. Over early if the bubble leaves the board.
engine::Routine GlideToCell(shooter::BubbleRef bubble, engine::Vec2 from, float seconds, engine::Ease ease);

}  // namespace game
