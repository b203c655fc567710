#pragma once

#include "BubbleShooterFramework/kinds/IngredientBubbleArt.h"
#include "tools/editor/paint/BubblePaintable.h"

namespace shooter {
class ColoredBubbleBase;
}

namespace game {

// Gives a bubble the colour of another, or its randomizer and the look of a colour that is still open.
void CarryColorOver(const shooter::ColoredBubbleBase& from, shooter::ColoredBubbleBase& to);

// Gives a fixed colour to the coloured bubbles of a cell, whatever their kind, or else paints a plain one.
class ColoredBubblePaintable : public BubblePaintable {
 public:
  shooter::BubbleColorMask color = shooter::BubbleColorMask::colorless;

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;
};

// The tools below turn a coloured bubble into another kind of the same colour.

class IngredientBubblePaintable : public BubblePaintable {
 public:
  shooter::IngredientType ingredientType = shooter::IngredientType::item1;

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;
};

class RetractableSpikeBubblePaintable : public BubblePaintable {
 public:
  bool isOn = true;

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;
};

// Unlike the other two it keeps the cell's overlay.
class FreeFloatingBubblePaintable : public BubblePaintable {
 public:
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;

 protected:
  void SetCell(shooter::IBoard& board, shooter::VectorHex gridPosition, shooter::IBubble& bubble) override;
};

}  // namespace game
