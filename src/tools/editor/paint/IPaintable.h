#pragma once

#include <string>

#include "BubbleShooterFramework/board/VectorHex.h"

namespace game {

class LevelEditor;

// A tool of the level editor that a mouse button can hold. It is only given cells that the board accepts,
// which includes those below its last row.
class IPaintable {
 public:
  virtual ~IPaintable() = default;

  virtual bool IsHovering() const = 0;
  // Acts when the button goes down, and not while it is held.
  virtual bool ClickOnly() const = 0;
  virtual std::string IconKey() const = 0;

  virtual void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) = 0;
  virtual void OnHoverEnter(LevelEditor& levelEditor, shooter::VectorHex gridPosition) = 0;
  virtual void OnHoverStay(LevelEditor& levelEditor, shooter::VectorHex gridPosition) = 0;
  virtual void OnHoverExit(LevelEditor& levelEditor) = 0;
};

}  // namespace game
