/*
 * Connects the tool panel's controls and three keys with its view-model. OnCreate wires buttons
 * and toggles to commands, OnUpdate sends key presses to the same kind of commands, and
 * RefreshView carries the model's state back to the controls. Without a view-model, keys and bound
 * controls do nothing and RefreshView leaves the panel as it is.
 */
#include "tools/editor/selection/RightToolsPanelView.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Toggle.h"
#include "tools/editor/InputHelper.h"

namespace game {

using engine::Key;
using Model = IRightToolsPanelViewModel;

ENGINE_COMPONENT(RightToolsPanelView);

void RightToolsPanelView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("mSelectionToolButton", mSelectionToolButton);
  f("mTakeScreenshotButton", mTakeScreenshotButton);
  f("mRotateClockwiseButton", mRotateClockwiseButton);
  f("mRotateCounterClockwiseButton", mRotateCounterClockwiseButton);
  f("mHorizontalFlipButton", mHorizontalFlipButton);
  f("mVerticalFlipButton", mVerticalFlipButton);
  f("mRowNumbersToggle", mRowNumbersToggle);
  f("mNegSpaceToggle", mNegSpaceToggle);
  f("mKeysToggle", mKeysToggle);
  f("mKeyList", mKeyList);
  f("mNormalColorBlock", mNormalColorBlock);
  f("mHighlightedColorBlock", mHighlightedColorBlock);
}

void RightToolsPanelView::OnCreate() {
  // Each control asks for the view-model of the moment, so another one needs no new wiring.
  auto bind = [this]<class... Args>(engine::Event<Args...>& event, void (Model::*command)(Args...)) {
    event.Add(this, [this, command](Args... args) {
      if (Model* model = ViewModel()) (model->*command)(args...);
    });
  };
  // The argument types are deduced from the event and the command together, so the two must agree:
  // an event that carries a bool fits a command that takes one, and a mismatch doesn't compile.
  bind(mSelectionToolButton->Clicked, &Model::ToggleSelectionTool);
  bind(mTakeScreenshotButton->Clicked, &Model::TakeScreenshot);
  bind(mRotateClockwiseButton->Clicked, &Model::RotateSelectionClockwise);
  bind(mRotateCounterClockwiseButton->Clicked, &Model::RotateSelectionCounterClockwise);
  bind(mHorizontalFlipButton->Clicked, &Model::FlipSelectionHorizontally);
  bind(mVerticalFlipButton->Clicked, &Model::FlipSelectionVertically);
  bind(mNegSpaceToggle->ValueChanged, &Model::SetPasteNegativeSpace);
  bind(mRowNumbersToggle->ValueChanged, &Model::SetRowNumbersActive);
  // Showing the key list is the view's own affair, so this toggle works without a view-model.
  mKeysToggle->ValueChanged.Add(this, [this](bool isOn) { mKeyList->SetActive(isOn); });
}

void RightToolsPanelView::OnUpdate() {
  Model* model = ViewModel();
  if (!model) return;
  // Shift picks the second meaning of both A and D: the opposite turn, and the vertical flip in
  // place of the horizontal one.
  const bool shift = InputHelper::Shift();
  if (InputHelper::WasPressed(Key::L)) model->ToggleSelectionTool();
  if (InputHelper::WasPressed(Key::A))
    shift ? model->RotateSelectionCounterClockwise() : model->RotateSelectionClockwise();
  if (InputHelper::WasPressed(Key::D))
    shift ? model->FlipSelectionVertically() : model->FlipSelectionHorizontally();
}

void RightToolsPanelView::RefreshView() {
  const Model* model = ViewModel();
  if (!model) return;
  // The turn and flip buttons can be used only while the selection tool is active, and the tool's
  // own button is highlighted for that time.
  const bool isSelecting = model->SelectionToolActive();
  mSelectionToolButton->SetColors(isSelecting ? mHighlightedColorBlock : mNormalColorBlock);
  for (const auto& button :
       {mRotateClockwiseButton, mRotateCounterClockwiseButton, mHorizontalFlipButton, mVerticalFlipButton})
    button->SetInteractable(isSelecting);
  // Both toggles take their state from the model, so a change that didn't come from a click on
  // them shows here too.
  mNegSpaceToggle->SetOn(model->PasteNegativeSpace());
  mRowNumbersToggle->SetOn(model->RowNumbersActive());
}

}  // namespace game
