#pragma once

#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "tools/editor/paint/BasePaintable.h"

namespace shooter {
class ColoredBubble;
}

namespace game {

// Paints one kind of bubble. Kinds with rules or settings of their own have a subclass.
class BubblePaintable : public BasePaintable {
 public:
  shooter::BubbleType bubbleType = shooter::BubbleType::NormalColored;

  // The same kind stays as it is.
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
  void Fields(engine::Fields& f) override;

 protected:
  // A plain coloured bubble replaces what is on its layer, any other kind all that is in the cell.
  virtual void SetCell(shooter::IBoard& board, shooter::VectorHex gridPosition, shooter::IBubble& bubble);

  // A new bubble that is not on the board yet: the caller places or discards it. Null, with an error in the
  // log, for a type without a template.
  shooter::IBubble* GetBubble(LevelEditor& levelEditor) { return GetBubble(levelEditor, bubbleType); }
  virtual shooter::IBubble* GetBubble(LevelEditor& levelEditor, shooter::BubbleType type);
  // The same, but null if the template is of another class.
  template <class Kind>
  Kind* GetBubbleAs(LevelEditor& levelEditor) {
    shooter::IBubble* bubble = GetBubble(levelEditor);
    auto* kind = dynamic_cast<Kind*>(bubble);
    if (!kind) Discard(bubble);
    return kind;
  }
  static void Discard(shooter::IBubble* bubble);

  // The bubble of the tool's kind in that cell, which is placed first if there is none.
  shooter::IBubble* FindOrPlace(LevelEditor& levelEditor, shooter::VectorHex gridPosition);
  // The main bubble of the cell, if that is a coloured one of any kind.
  static shooter::ColoredBubble* ColoredBubbleAt(const LevelEditor& levelEditor,
                                                 shooter::VectorHex gridPosition);
};

}  // namespace game
