/*
 * Works the level editor as a person would, turning cells and controls into places on the screen
 * and sending mouse and key events there. Clicks and strokes end in Drag, and keys in Hold and
 * LetGo, which let frames pass between events so that the game sees each state. OpenEditor must
 * come first, since the board and the camera are looked up anew at each use.
 */
#include "support/EditorTest.h"

#include "engine/canvas/Canvas.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "tools/editor/VuvavedLevelEditor.h"

namespace game {

using engine::Input;
using engine::Vec2;

namespace {

Vec2 PixelsOf(Vec2 world) {
  return engine::Camera::Main()->WorldToScreen(world);
}

}  // namespace

EditorTest::EditorTest() {
  Device().screen = {1600, 900};
}

void EditorTest::OpenEditor() {
  if (IsRunning()) Quit();
  Start("VuvavedLevelEditor");
  Play().Frames(2);
}

VuvavedLevelEditor& EditorTest::Editor() {
  auto* editor = engine::FindFirst<VuvavedLevelEditor>();
  if (!editor) throw std::logic_error("The editor isn't open");
  return *editor;
}

shooter::IBoard& EditorTest::Board() {
  return Editor().Board();
}

void EditorTest::Click(std::string_view name, MouseButton button) {
  Play().ScrollTo(name);
  // Scrolling has moved the control, so the layout is renewed before its middle is measured.
  engine::Canvas::UpdateLayouts();
  engine::GameObject& control = Play().Find(name);
  const Vec2 middle = engine::RectTransform::Of(control).OnScreen().Center();
  // The topmost thing there may be a part of the control, such as its label, so the search climbs
  // the parents. Reaching the top without meeting the control means that something else covers it.
  const engine::GameObject* hit = engine::Canvas::Hit(middle);
  while (hit && hit != &control) hit = hit->Parent();
  if (!hit) throw engine::DriverError(std::string(name) + " can't be clicked");
  Drag({middle}, button);
}

void EditorTest::Write(std::string_view field, const std::string& text) {
  Click(field);
  Hit(Key::LeftControl, Key::A);
  Hit(Key::Backspace);
  Input::Type(text);
  Play().Frames();
  Hit(Key::Return);
}

void EditorTest::Hover(VectorHex cell) {
  Input::MouseMove(PixelsOf(Board().GetWorldPosition(cell)));
  Play().Frames(2);
}

void EditorTest::Stroke(std::initializer_list<VectorHex> cells, MouseButton button) {
  std::vector<Vec2> pixels;
  // All places are worked out before the button goes down, so they hold for the view as it is
  // then. At least one cell is needed, as Drag starts at the first.
  for (VectorHex cell : cells) pixels.push_back(PixelsOf(Board().GetWorldPosition(cell)));
  Drag(pixels, button);
}

void EditorTest::Select(VectorHex first, VectorHex last) {
  // World y points up: for centres (0, 0) and (2, -3) the drag runs from (-0.1, 0.1) to (2.1,
  // -3.1), so both lie inside.
  const Vec2 margin{0.1f, -0.1f};
  Drag(
      {PixelsOf(Board().GetWorldPosition(first) - margin), PixelsOf(Board().GetWorldPosition(last) + margin)},
      MouseButton::Left);
}

void EditorTest::Drag(const std::vector<Vec2>& pixels, MouseButton button) {
  // The pointer rests there for a frame before the press. With a single place, the loop still
  // gives a frame with the button held, which makes a click.
  Input::MouseMove(pixels.front());
  Play().Frames();
  Input::MouseDown(button);
  for (Vec2 place : pixels) {
    Input::MouseMove(place);
    Play().Frames();
  }
  Input::MouseUp(button);
  Play().Frames(2);
}

void EditorTest::Hit(Key key) {
  Hold(key);
  LetGo(key);
}

void EditorTest::Hit(Key modifier, Key key) {
  Hold(modifier);
  Hit(key);
  LetGo(modifier);
}

void EditorTest::Hold(Key key) {
  Input::KeyDown(key);
  Play().Frames();
}

void EditorTest::LetGo(Key key) {
  Input::KeyUp(key);
  Play().Frames();
}

}  // namespace game
