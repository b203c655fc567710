#pragma once

#include <initializer_list>
#include <string_view>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/device/Input.h"
#include "support/GameTest.h"

namespace game {

class VuvavedLevelEditor;

// The level editor in its wide window, worked with mouse and keys:
//
//   OpenEditor();
//   Click("RedTool");
//   Stroke({Cell(0, 0), Cell(1, 0)});
//   Hit(Key::Z);
class EditorTest : public GameTest {
 protected:
  using Key = engine::Key;
  using MouseButton = engine::MouseButton;
  using VectorHex = shooter::VectorHex;

  EditorTest();

  // Starts the game there, or starts it anew.
  void OpenEditor();
  static VuvavedLevelEditor& Editor();
  static shooter::IBoard& Board();
  static VectorHex Cell(int col, int row) { return VectorHex::FromColumnRowCoordinates(col, row); }
  // Null for none.
  static shooter::IBubble* At(int col, int row, int layer = 0) { return Board().GetCell(col, row, layer); }

  // A control by its name or path; throws when something else lies on top.
  void Click(std::string_view name, MouseButton button = MouseButton::Left);
  // Replaces a field's text, and ends with Return.
  void Write(std::string_view field, const std::string& text);

  void Hover(VectorHex cell);
  void Click(VectorHex cell, MouseButton button = MouseButton::Left) { Stroke({cell}, button); }
  // Presses on the first cell, and lets go on the last.
  void Stroke(std::initializer_list<VectorHex> cells, MouseButton button = MouseButton::Left);
  // Drags a rectangle around the centres of both cells, the upper left one first. The selection tool must be
  // on.
  void Select(VectorHex first, VectorHex last);

  void Hit(Key key);
  void Hit(Key modifier, Key key);
  void Hold(Key key);
  void LetGo(Key key);

 private:
  void Drag(const std::vector<engine::Vec2>& pixels, MouseButton button);
};

}  // namespace game
