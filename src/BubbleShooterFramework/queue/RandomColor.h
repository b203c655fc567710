#pragma once

#include "BubbleShooterFramework/queue/ColorRandomizer.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"

namespace engine {
class GameObject;
class TextMesh;
}  // namespace engine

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

  // Back to a fixed colour, for a new life.
  void Reset();
  void TakeRandomizer(const ColorRandomizers& randomizers);
  bool CanDraw() const { return isRandomizable && colorRandomizer; }
  BubbleColorMask Draw() const;

  // Names the randomizer on a bubble whose colour is open.
  void ShowName(engine::GameObject& bubble, engine::Vec2 place = {});
  void ClearName();

 private:
  engine::Ref<engine::TextMesh> randomBubbleText_;
};

}  // namespace shooter
