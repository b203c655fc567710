/*
 * Paints bubbles whose two halves each have a fixed colour or a random setting. A click on the
 * tool's button copies the halves from the two active paints and redraws the button. A click on
 * the board writes both halves into save data and loads a fresh bubble from it, so painting uses
 * the same keys as loading.
 */
#include "tools/editor/paint/DoubleColorPaintable.h"

#include <cctype>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/kinds/DoubleColorBubble.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "engine/render/Sprite.h"
#include "foundation/logging/LogIt.h"
#include "tools/editor/LevelEditor.h"
#include "tools/editor/paint/ColoredBubblePaintable.h"
#include "tools/editor/paint/RandomBubblePaintable.h"

namespace game {

ENGINE_COMPONENT(DoubleColorPaintable);

namespace {

// Builds the sprite's path from the colour's name with a capital first letter: blue on the side
// Left gives Bubbles/DoubleLeftBlue.
void ShowHalf(engine::ImageView& art, const std::string& side, shooter::BubbleColorMask color) {
  std::string name = engine::EnumName(color);
  name[0] = static_cast<char>(std::toupper(name[0]));
  art.SetSprite(engine::Load<engine::Sprite>("Bubbles/Double" + side + name));
}

}  // namespace

void DoubleColorPaintable::Fields(engine::Fields& f) {
  BubblePaintable::Fields(f);
  f("m_leftArt", m_leftArt);
  f("m_rightArt", m_rightArt);
}

void DoubleColorPaintable::OnLeftClick(const engine::PointerEvent& event) {
  // Read before the base class handles the click, so the halves come from the tools that were
  // active until then.
  UpdateColors();
  BubblePaintable::OnLeftClick(event);
}

void DoubleColorPaintable::OnRightClick(const engine::PointerEvent& event) {
  UpdateColors();
  BubblePaintable::OnRightClick(event);
}

void DoubleColorPaintable::UpdateColors() {
  const auto* levelEditor = engine::FindFirst<LevelEditor>();
  // Without an editor the halves and the button stay as they were.
  if (!levelEditor) return LogIt::Error(this, "null levelEditor");
  left_.TakeFrom(levelEditor->ActivePaint1());
  right_.TakeFrom(levelEditor->ActivePaint2());
  ShowColors();
}

void DoubleColorPaintable::ShowColors() {
  if (m_leftArt) ShowHalf(*m_leftArt, "Left", left_.color);
  if (m_rightArt) ShowHalf(*m_rightArt, "Right", right_.color);
}

void DoubleColorPaintable::OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) {
  auto* bubble = GetBubbleAs<shooter::DoubleColorBubble>(levelEditor);
  if (!bubble) return LogIt::Error(this, "The tool's kind is no bubble of two colours.");
  shooter::SaveData halves;
  left_.AddTo(halves, "Left", "left");
  right_.AddTo(halves, "Right", "right");
  bubble->Load(halves);
  // The bubble is completed from its halves before it reaches the board.
  bubble->TakePlaceholder(levelEditor.Randomizers());
  SetCell(levelEditor.Board(), gridPosition, *bubble);
}

// Assigns the whole struct, so a fixed colour clears earlier random settings and a random tool
// sets the colour back to colorless. A null tool, another kind of tool or a random tool without a
// randomizer leaves the half unchanged.
void DoubleColorPaintable::Half::TakeFrom(const IPaintable* tool) {
  if (const auto* colored = dynamic_cast<const ColoredBubblePaintable*>(tool)) *this = {colored->color};
  const auto* random = dynamic_cast<const RandomPaintableBase*>(tool);
  if (random && random->colorRandomizer)
    *this = {.randomType = random->colorRandomizer->randomType,
             .complementMethod = random->ComplementMethod()};
}

// For Left and left the keys are LeftColor, isLeftRandomizable, leftRandomType,
// isLeftRandomComplement and leftRandomComplementMethod. Both flags are derived: a half with a
// fixed colour has undefined in both enums and so saves them as false.
void DoubleColorPaintable::Half::AddTo(shooter::SaveData& saveData, const std::string& side,
                                       const std::string& smallSide) const {
  saveData.Add(side + "Color", color);
  saveData.Add("is" + side + "Randomizable", randomType != shooter::RandomType::undefined);
  saveData.Add(smallSide + "RandomType", randomType);
  saveData.Add("is" + side + "RandomComplement",
               complementMethod != shooter::RandomComplementMethod::undefined);
  saveData.Add(smallSide + "RandomComplementMethod", complementMethod);
}

}  // namespace game
