#pragma once

#include "engine/canvas/Selectable.h"
#include "tools/editor/IRightToolsPanelViewModel.h"
#include "ui/views/BaseView.h"

namespace engine {
class Button;
class Toggle;
}  // namespace engine

namespace game {

// The controls of the level editor's selection tool, and its keys: L switches it, A turns the clipboard and D
// mirrors it, each the other way with Shift.
class RightToolsPanelView : public BaseView<IRightToolsPanelViewModel> {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void RefreshView() override;
  void RefreshProperty(const std::string&) override { RefreshView(); }

 private:
  engine::Ref<engine::Button> mSelectionToolButton;
  engine::Ref<engine::Button> mTakeScreenshotButton;
  engine::Ref<engine::Button> mRotateClockwiseButton;
  engine::Ref<engine::Button> mRotateCounterClockwiseButton;
  engine::Ref<engine::Button> mHorizontalFlipButton;
  engine::Ref<engine::Button> mVerticalFlipButton;
  engine::Ref<engine::Toggle> mRowNumbersToggle;
  engine::Ref<engine::Toggle> mNegSpaceToggle;
  engine::Ref<engine::Toggle> mKeysToggle;
  engine::Ref<engine::GameObject> mKeyList;
  // Of the selection tool's button, while the tool is off and on.
  engine::StateColors mNormalColorBlock;
  engine::StateColors mHighlightedColorBlock;
};

}  // namespace game
