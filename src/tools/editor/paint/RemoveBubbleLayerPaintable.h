#pragma once

#include "tools/editor/paint/BubblePaintable.h"

namespace shooter {
class ColoredBubbleBase;
}

namespace game {

// Strips a cell back to its plain bubble: overlays go, and a coloured kind leaves only its colour.
class RemoveBubbleLayerPaintable : public BubblePaintable {
 public:
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;

 private:
  void MakePlain(LevelEditor& levelEditor, const shooter::ColoredBubbleBase& bubble);
};

}  // namespace game
