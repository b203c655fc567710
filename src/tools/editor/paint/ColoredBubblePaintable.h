#pragma once

#include "tools/editor/paint/BubblePaintable.h"

namespace game {

// Gives a fixed colour to the coloured bubbles of a cell, whatever their kind, or else paints a plain one.
class ColoredBubblePaintable : public BubblePaintable {
 public:
  shooter::BubbleColorMask color = shooter::BubbleColorMask::colorless;

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;
};

}  // namespace game
