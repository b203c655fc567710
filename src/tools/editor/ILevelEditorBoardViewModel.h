#pragma once

#include <optional>

#include "engine/base/Math.h"
#include "ui/views/IViewModel.h"

namespace game {

class ILevelEditor;
struct LevelEditorSelection;

// The selection over the level editor's board, and the clipboard. Places are points of the world.
class ILevelEditorBoardViewModel : public virtual IViewModel {
 public:
  virtual ILevelEditor& GetLevelEditor() const = 0;
  virtual bool SelectionToolActive() const = 0;
  virtual bool PasteNegativeSpace() const = 0;

  // The corners of the rectangle; none before the first drag.
  virtual std::optional<engine::Vec2> SelectionStartWorldPosition() const = 0;
  virtual void SetSelectionStartWorldPosition(std::optional<engine::Vec2> value) = 0;
  virtual std::optional<engine::Vec2> SelectionLastWorldPosition() const = 0;
  virtual void SetSelectionLastWorldPosition(std::optional<engine::Vec2> value) = 0;
  virtual engine::Vec3 CurrentMouseWorldPosition() const = 0;
  virtual void SetCurrentMouseWorldPosition(engine::Vec3 value) = 0;

  virtual void CopySelection() = 0;
  virtual void CutSelection() = 0;
  // At the cell under the mouse.
  virtual void PasteSelection() = 0;
  // Its cells are offsets from the cell that it is pasted at.
  virtual const LevelEditorSelection& Clipboard() const = 0;

  virtual void Undo() = 0;
  virtual void Redo() = 0;
};

}  // namespace game
