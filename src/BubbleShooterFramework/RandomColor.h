#pragma once

#include "BubbleShooterFramework/ColorRandomizer.h"
#include "engine/base/Fields.h"
#include "engine/base/Ref.h"

namespace engine {
class TextMesh;
}

namespace shooter {

// Where a bubble, or a half of one, gets its colour from when it isn't fixed.
struct RandomColor {
  bool isRandomizable = false;
  RandomType randomType = RandomType::undefined;
  // Draws a colour other than the one that the rest of the randomizer's bubbles share.
  bool isRandomComplement = false;
  RandomComplementMethod randomComplementMethod = RandomComplementMethod::undefined;
  // The level's one of the type, or null if it has none: then the colour stays as it is.
  std::shared_ptr<ColorRandomizer> colorRandomizer;
  // Names the randomizer while the colour is open.
  engine::Ref<engine::TextMesh> randomBubbleText;

  void TakeRandomizer(const ColorRandomizers& randomizers);
  bool CanDraw() const { return isRandomizable && colorRandomizer; }
  BubbleColorMask Draw() const;

  void ShowName() const;
  void ClearName() const;

  // The label alone; the rest belongs to levels.
  void Fields(engine::Fields& f);
};

}  // namespace shooter
