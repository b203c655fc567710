#pragma once

#include <vector>

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "engine/objects/Component.h"

namespace shooter {
class IBubble;
}

namespace game {

class ColoredBubblePaintable;
class IPaintable;
class RandomBubblePaintable;
class RemoveBubbleLayerPaintable;
class RemoveBubblePaintable;
class VuvavedLevelEditor;

// The level editor's keys for tools, scrolling and commands, its eyedropper and its wheel. Undo and the
// clipboard have theirs in the views; "Editor/KeyList" tells the designer of all.
class LevelEditorKeyboardShortcuts : public engine::Component {
 public:
  // The scene's first of each; null if it has none.
  RemoveBubblePaintable* GetRemoveBubblePaintable();
  RemoveBubbleLayerPaintable* GetRemoveBubbleLayerPaintable();

  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  // A key that lends the left button a tool for as long as it is held.
  struct Modifier {
    bool isHeld = false;
    engine::Ref<IPaintable> toolBefore;
  };

  void ReadModifiers();
  void Hold(Modifier& modifier, IPaintable* tool);
  void Release(Modifier& modifier);

  void ReadEyedropper();
  void PickToolOf(const shooter::IBubble& bubble, bool forLeftButton);

  void ReadCommands();
  void ChangeColor(shooter::BubbleColorMask color);

  void ReadWheel();
  // The view moves by a row.
  void ScrollBoardUp();
  void ScrollBoardDown();
  void RaiseBubbles(float distance);
  engine::Routine ScrollCooldown();

  engine::Ref<VuvavedLevelEditor> levelEditor;
  engine::Ref<engine::GameObject> background;
  std::vector<engine::Ref<ColoredBubblePaintable>> coloredBubblesPaintables;
  engine::Ref<RandomBubblePaintable> randomBubble;

  Modifier ctrl_, alt_;
  bool holdingLeftShift = false;
  bool canScroll = true;
  engine::RoutineHandle cooldown_;
  engine::Ref<RemoveBubblePaintable> m_removeBubblePaintable;
  engine::Ref<RemoveBubbleLayerPaintable> m_removeBubbleLayerPaintable;
};

}  // namespace game
