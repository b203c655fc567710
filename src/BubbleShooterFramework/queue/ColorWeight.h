#pragma once

#include <span>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "BubbleShooterFramework/turns/Observed.h"

namespace shooter {

struct ColorWeight {
  BubbleColorMask color = BubbleColorMask::colorless;
  float weight = 0;
};

// Draws a colour by its weight; colorless when none has any.
BubbleColorMask DrawColor(std::span<const ColorWeight> candidates);

// How often the queue deals a colour, as a level sets it and its editor shows it.
struct ColorWeightPair {
  ColorWeightPair() = default;
  ColorWeightPair(BubbleColorMask color, float weight) : color(color), weight(weight) {}

  Observed<BubbleColorMask> color;
  Observed<float> weight;
};

}  // namespace shooter
