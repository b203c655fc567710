#pragma once

#include "tools/editor/paint/BubblePaintable.h"

namespace game {

// Paints a trapped character: a centre and its six neighbours. Any character that it would overlap goes as a
// whole. Where the board doesn't accept all seven cells it does nothing.
class NpcBubblePaintable : public BubblePaintable {
 public:
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;

 private:
  void CreateNpcBubbleAt(LevelEditor& levelEditor, shooter::VectorHex gridPosition);
  // False where the tool's kind is no character.
  bool PlaceCell(LevelEditor& levelEditor, shooter::VectorHex cell, bool isCenter);
};

}  // namespace game
