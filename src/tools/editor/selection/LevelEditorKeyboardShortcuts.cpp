/*
 * Polls keys and mouse in OnUpdate and turns them into calls on the level editor. Modifiers,
 * eyedropper and digit keys all work on the same active tool of the left button, so the modifiers
 * remember which tool to give back. Scrolling by key or wheel moves the container of the bubbles,
 * and ends in RaiseBubbles. That starts a cooldown routine, which holds canScroll false for a
 * moment and so paces the held keys.
 */
#include "tools/editor/selection/LevelEditorKeyboardShortcuts.h"

#include <algorithm>

#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "engine/base/Log.h"
#include "engine/canvas/Pointers.h"
#include "engine/objects/World.h"
#include "tools/editor/InputHelper.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/paint/ColoredBubblePaintable.h"
#include "tools/editor/paint/RandomBubblePaintable.h"
#include "tools/editor/paint/RemoveBubbleLayerPaintable.h"
#include "tools/editor/panels/BoardGridDrawer.h"

namespace game {

using engine::Input;
using engine::Key;
using engine::MouseButton;
using shooter::BubbleColorMask;

ENGINE_COMPONENT(LevelEditorKeyboardShortcuts);

namespace {

// Seconds between two steps while W or S is held, so at most about twelve rows a second. The wheel
// doesn't wait for it; kMostRowsOfWheel limits that instead.
constexpr float kScrollCooldown = 1.0f / 12;
constexpr int kMostRowsOfWheel = 2;

// Colorless is no colour to paint with here: ChangeColor takes it as the random bubble's tool.
constexpr std::pair<Key, BubbleColorMask> kColorKeys[] = {{Key::Digit1, BubbleColorMask::blue},
                                                          {Key::Digit2, BubbleColorMask::yellow},
                                                          {Key::Digit3, BubbleColorMask::green},
                                                          {Key::Digit4, BubbleColorMask::red},
                                                          {Key::Digit5, BubbleColorMask::colorless}};

// Keeps what it finds in the caller's field, and searches again on the next call if there was
// nothing. Inactive objects count too, so a tool on a hidden panel is found.
template <class Tool>
Tool* FindOnce(engine::Ref<Tool>& cache) {
  if (!cache) cache = engine::FindFirst<Tool>(engine::Inactive::Include);
  return cache.Get();
}

// Whether it is a tool for the bubble's kind and, if that is a coloured one, for its colour.
bool Paints(const BasePaintable* tool, const shooter::IBubble& bubble) {
  // A null tool fails this cast as well, so callers may pass empty references.
  const auto* ofKind = dynamic_cast<const BubblePaintable*>(tool);
  if (!ofKind || ofKind->bubbleType != bubble.GetBubbleType()) return false;
  if (!dynamic_cast<const shooter::ColoredBubble*>(&bubble)) return true;
  const auto* ofColor = dynamic_cast<const ColoredBubblePaintable*>(tool);
  return ofColor && ofColor->color == bubble.GetBubbleColorMask();
}

}  // namespace

void LevelEditorKeyboardShortcuts::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("levelEditor", levelEditor);
  f("background", background);
  f("coloredBubblesPaintables", coloredBubblesPaintables);
  f("randomBubble", randomBubble);
}

void LevelEditorKeyboardShortcuts::OnUpdate() {
  ReadModifiers();
  ReadEyedropper();
  ReadCommands();
  ReadWheel();
}

// --- the two erasers ---

RemoveBubblePaintable* LevelEditorKeyboardShortcuts::GetRemoveBubblePaintable() {
  return FindOnce(m_removeBubblePaintable);
}

RemoveBubbleLayerPaintable* LevelEditorKeyboardShortcuts::GetRemoveBubbleLayerPaintable() {
  return FindOnce(m_removeBubbleLayerPaintable);
}

void LevelEditorKeyboardShortcuts::ReadModifiers() {
  if (InputHelper::IsHeld(Key::LeftControl) || InputHelper::IsHeld(Key::LeftCommand))
    return Hold(ctrl_, GetRemoveBubblePaintable());
  // Control wins over Alt, and is released first so that nested holds unwind in order. Say blue is
  // active, Alt is pressed, then Control: alt_ remembers blue and ctrl_ remembers the layer
  // eraser. When both are let go, the layer eraser comes back first and then blue. The other way
  // round, the layer eraser would stay.
  Release(ctrl_);
  InputHelper::IsHeld(Key::LeftAlt) ? Hold(alt_, GetRemoveBubbleLayerPaintable()) : Release(alt_);
}

// Runs on every frame of the hold. If the eyedropper picks blue while Control is down, the next
// call finds blue active instead of the eraser, notes it in toolBefore and sets the eraser again;
// letting go then gives blue.
void LevelEditorKeyboardShortcuts::Hold(Modifier& modifier, IPaintable* tool) {
  IPaintable* active = levelEditor->ActivePaint1();
  // A tool that is chosen meanwhile is the one to come back to.
  if (!modifier.isHeld || active != tool) modifier.toolBefore = active;
  modifier.isHeld = true;
  levelEditor->SetActivePaint1(tool);
}

void LevelEditorKeyboardShortcuts::Release(Modifier& modifier) {
  // The flag is cleared with the test, so the old tool is restored once and later frames leave the
  // active tool alone.
  if (std::exchange(modifier.isHeld, false)) levelEditor->SetActivePaint1(modifier.toolBefore.Get());
}

// --- the eyedropper ---

void LevelEditorKeyboardShortcuts::ReadEyedropper() {
  // Not by the key's release, which a text field may have taken.
  const bool wasHolding = std::exchange(holdingLeftShift, InputHelper::IsHeld(Key::LeftShift));
  // Written while Shift is held and in the first frame after it; in other frames the flag is left
  // as it is.
  if (wasHolding || holdingLeftShift) levelEditor->canDrawBubbles = !holdingLeftShift;

  const bool isLeft = Input::WasPressed(MouseButton::Left);
  if (!holdingLeftShift || !(isLeft || Input::WasPressed(MouseButton::Right))) return;
  if (engine::Pointers::IsOverInterface()) return;
  const shooter::IBoard& board = levelEditor->Board();
  const shooter::VectorHex cell = board.GetIndexFromWorldPoint(InputHelper::MouseWorldPoint());
  // An empty cell leaves both tools as they are.
  if (const shooter::IBubble* bubble = board.GetCell(cell, InputHelper::IsHeld(Key::Tab) ? 1 : 0))
    PickToolOf(*bubble, isLeft);
}

// Random bubbles are matched by their randomizer, the others by kind and colour. The loops don't
// stop at a match, so if several tools fit, the last one stays chosen.
void LevelEditorKeyboardShortcuts::PickToolOf(const shooter::IBubble& bubble, bool forLeftButton) {
  auto pick = [&](IPaintable* tool) {
    forLeftButton ? levelEditor->SetActivePaint1(tool) : levelEditor->SetActivePaint2(tool);
  };
  const auto* colored = dynamic_cast<const shooter::ColoredBubble*>(&bubble);
  if (colored && colored->IsRandomizable()) {
    for (const auto& tool : levelEditor->RandomPaintables())
      if (tool && tool->colorRandomizer == colored->random.colorRandomizer) pick(tool.Get());
    // Leaves even if no tool matched; otherwise a random bubble would go on to be matched by its
    // colour.
    return;
  }
  for (const auto& tool : levelEditor->Paintables())
    if (Paints(tool.Get(), bubble)) pick(tool.Get());
}

// --- single keys ---

void LevelEditorKeyboardShortcuts::ReadCommands() {
  if (BoardGridDrawer* grid = levelEditor->GetBoardGridDrawer(); grid && InputHelper::WasPressed(Key::R))
    grid->SetIsVisible(!grid->IsVisible());
  if (background && InputHelper::WasPressed(Key::B) && !InputHelper::Ctrl())
    background->SetActive(!background->IsActiveSelf());
  // W and S are read as held, not as pressed, so scrolling repeats at the pace that canScroll
  // allows. The commands below fire once for a press.
  if (canScroll && InputHelper::IsHeld(Key::W)) ScrollBoardUp();
  if (canScroll && InputHelper::IsHeld(Key::S)) ScrollBoardDown();
  if (InputHelper::WasPressed(Key::Q)) levelEditor->Randomize();
  if (InputHelper::WasPressed(Key::E)) levelEditor->Redraw();
  if (InputHelper::WasPressed(Key::P)) levelEditor->Test();
  for (const auto& [key, color] : kColorKeys)
    if (InputHelper::WasPressed(key)) ChangeColor(color);
}

void LevelEditorKeyboardShortcuts::ChangeColor(BubbleColorMask color) {
  const std::string unassigned =
      " not Assigned, please look for KeyboardShorcuts element in Hierarchy and fix it!";
  if (color == BubbleColorMask::colorless) {
    if (!randomBubble) return engine::Log::Error("Random bubble" + unassigned);
    return levelEditor->SetActivePaint1(randomBubble.Get());
  }
  if (coloredBubblesPaintables.empty()) return engine::Log::Error("Colored Bubbles" + unassigned);
  // The first tool of the colour wins. If there is none, the active tool stays.
  for (const auto& tool : coloredBubblesPaintables)
    if (tool && tool->color == color) return levelEditor->SetActivePaint1(tool.Get());
}

// --- scrolling ---

void LevelEditorKeyboardShortcuts::ReadWheel() {
  // The cast drops fractions: a wheel of 0.6 gives 0 and does nothing, while -5 is clamped to -2
  // and scrolls down two rows.
  const int rows = std::clamp(static_cast<int>(Input::Wheel().y), -kMostRowsOfWheel, kMostRowsOfWheel);
  // Over a panel, the wheel is for its list.
  if (rows == 0 || engine::Pointers::IsOverInterface()) return;
  for (int row = 0; row < std::abs(rows); ++row) rows > 0 ? ScrollBoardUp() : ScrollBoardDown();
}

// While the top of the container is at MaxY or above, lowering it by a row is enough. Once the top
// lies below MaxY, two new rows go in at index 0 and push the old ones down by two; raising the
// container by one leaves the same net move of one row down.
void LevelEditorKeyboardShortcuts::ScrollBoardUp() {
  shooter::IBoard& board = levelEditor->Board();
  const float row = board.VerticalDistanceBetweenBubbles();
  // Rows that were scrolled up and down again don't add up to nothing exactly.
  constexpr float kSlack = 0.001f;
  if (board.MaxY() > board.BubbleContainer().transform.Position().y + kSlack) {
    // Two, so that odd rows stay odd.
    board.InsertRows(0, 2);
    return RaiseBubbles(row);
  }
  RaiseBubbles(-row);
}

void LevelEditorKeyboardShortcuts::ScrollBoardDown() {
  const shooter::IBoard& board = levelEditor->Board();
  const float row = board.VerticalDistanceBetweenBubbles();
  const float height = row * static_cast<float>(board.RowCount());
  const float top = board.BubbleContainer().transform.Position().y;
  const bool isTall = height > board.MaxY() - board.MinY();
  // A tall board rises as long as its lower edge is at MinY or below. With rows of 1, ten rows,
  // MinY -3 and MaxY 5, a top of 7 puts the edge at -3 and allows one more step; at 8 the edge is
  // -2 and it stops. A board that fits rises only until its top would pass MaxY.
  if (isTall ? top - height <= board.MinY() : top + row <= board.MaxY()) RaiseBubbles(row);
}

void LevelEditorKeyboardShortcuts::RaiseBubbles(float distance) {
  engine::Transform& container = levelEditor->Board().BubbleContainer().transform;
  container.SetPosition(container.Position() + engine::Vec3{0, distance, 0});
  // The old routine must be stopped first, or its end would set canScroll in the middle of the new
  // pause. A new one must follow, as a routine stopped halfway leaves canScroll false.
  cooldown_.Stop();
  cooldown_ = StartRoutine(ScrollCooldown());
}

engine::Routine LevelEditorKeyboardShortcuts::ScrollCooldown() {
  canScroll = false;
  co_await engine::Seconds(kScrollCooldown);
  canScroll = true;
}

}  // namespace game
