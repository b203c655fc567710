#pragma once

#include <span>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"

namespace shooter {

struct ColorWeight {
  BubbleColorMask color = BubbleColorMask::colorless;
  float weight = 0;
};

// Draws a colour by its weight; colorless when none has any.
BubbleColorMask DrawColor(std::span<const ColorWeight> candidates);

// How often the queue deals a colour, as a level sets it and its editor shows it.
using ColorWeightPair = ColorWeight;

}  // namespace shooter
