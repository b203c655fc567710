#pragma once

#include <array>
#include <memory>

#include "BubbleShooterFramework/queue/ColorRandomizer.h"
#include "tools/editor/paint/BubblePaintable.h"

namespace engine {
class Button;
class InputField;
class Text;
}  // namespace engine

namespace shooter {
class ColoredBubbleBase;
}

namespace game {

// Paints bubbles that leave their colour to one of the level's randomizers. A coloured bubble that is there
// becomes random in place and keeps its kind; any other makes way for a plain one.
class RandomPaintableBase : public BubblePaintable {
 public:
  // Null until the tool is bound.
  std::shared_ptr<shooter::ColorRandomizer> colorRandomizer;

  virtual shooter::RandomComplementMethod ComplementMethod() const {
    return shooter::RandomComplementMethod::undefined;
  }
  bool IsComplement() const { return ComplementMethod() != shooter::RandomComplementMethod::undefined; }

  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;

 protected:
  struct Errors {
    const char* emptyCell;
    const char* occupiedCell;
  };
  // What is logged where the tool's kind is no coloured bubble.
  virtual Errors WrongKindErrors() const = 0;

 private:
  void PlaceNew(LevelEditor& levelEditor, shooter::VectorHex gridPosition, const char* error);
  void MakeRandom(shooter::ColoredBubbleBase& bubble) const;
};

// Paints bubbles that draw a colour other than the one that the rest of the randomizer's share.
class RandomComplementBubblePaintable : public RandomPaintableBase {
 public:
  shooter::RandomComplementMethod randomComplementMethod = shooter::RandomComplementMethod::undefined;

  void Init(std::shared_ptr<shooter::ColorRandomizer> randomizer) { colorRandomizer = std::move(randomizer); }
  shooter::RandomComplementMethod ComplementMethod() const override { return randomComplementMethod; }
  void Fields(engine::Fields& f) override;

 protected:
  Errors WrongKindErrors() const override;
};

// The tool of one randomizer, whose method and weights its row of the palette shows and edits.
class RandomBubblePaintable : public RandomPaintableBase {
 public:
  // Once; loading a level copies values into the same randomizer.
  void Init(std::shared_ptr<shooter::ColorRandomizer> randomizer);
  void UpdateText();
  void Fields(engine::Fields& f) override;

 protected:
  Errors WrongKindErrors() const override;

 private:
  void BindWeight(engine::InputField& field, shooter::BubbleColorMask color);
  void OnRandomMethodChanged(shooter::RandomMethod method);
  void OnRandomMethodClicked();

  // In the order of the randomizer's colours.
  std::array<engine::Ref<engine::InputField>, shooter::ColorRandomizer::kColors.size()> inputFields_;
  engine::Ref<engine::Button> randomMethodButton;
  engine::Ref<engine::Text> randomMethodButtonText;
  engine::Ref<RandomComplementBubblePaintable> randomComplementOnce, randomComplementEach;
};

}  // namespace game
