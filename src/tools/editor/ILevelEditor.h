#pragma once

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/queue/ColorRandomizer.h"

namespace game {

// What paint tools and the view-model ask of the level editor.
class ILevelEditor {
 public:
  virtual ~ILevelEditor() = default;

  virtual shooter::IBoard& Board() const = 0;
  virtual const shooter::IBubbleDatabase& BubbleDatabase() const = 0;
  // Those of the edited level, which its random bubbles are bound to.
  virtual shooter::ColorRandomizers Randomizers() const = 0;
};

// An editor that keeps a history of its board.
class IUndo {
 public:
  virtual ~IUndo() = default;

  virtual void TakeSnapshot() = 0;
  virtual void Undo() = 0;
  virtual void Redo() = 0;
};

}  // namespace game
