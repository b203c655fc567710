#pragma once

#include "ui/views/IViewModel.h"

namespace game {

// What the level editor's tool panel shows and does.
class IRightToolsPanelViewModel : public virtual IViewModel {
 public:
  virtual bool SelectionToolActive() const = 0;
  // Whether the empty cells of the clipboard erase what they are pasted on.
  virtual bool PasteNegativeSpace() const = 0;
  virtual bool RowNumbersActive() const = 0;

  virtual void ToggleSelectionTool() = 0;
  virtual void SetPasteNegativeSpace(bool shouldPasteNegativeSpace) = 0;
  virtual void SetRowNumbersActive(bool rowNumbersActive) = 0;

  // These change the clipboard, and only while the selection tool is on.
  virtual void RotateSelectionClockwise() = 0;
  virtual void RotateSelectionCounterClockwise() = 0;
  virtual void FlipSelectionVertically() = 0;
  virtual void FlipSelectionHorizontally() = 0;

  // Asks for a file, and writes a picture of the whole board to it.
  virtual void TakeScreenshot() = 0;
};

}  // namespace game
