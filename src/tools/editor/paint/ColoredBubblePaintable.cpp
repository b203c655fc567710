/*
 * Handles clicks of the editor tools that recolour a coloured bubble or swap it for another kind.
 * The recolouring tool edits what the cell holds and fetches a new bubble only if nothing there
 * was coloured. The swapping tools first check what is there, then fetch a bubble, copy the old
 * colour with CarryColorOver and put the new one in through SetCell. The copy has to come before
 * the replacement, because it reads the old bubble.
 */
#include "tools/editor/paint/ColoredBubblePaintable.h"

#include <typeinfo>

#include "BubbleShooterFramework/kinds/IngredientBubble.h"
#include "BubbleShooterFramework/kinds/RetractableSpikeBubble.h"
#include "foundation/logging/LogIt.h"
#include "rules/creatures/GhostBubble.h"
#include "tools/editor/LevelEditor.h"

namespace game {

using namespace shooter;

ENGINE_COMPONENT(ColoredBubblePaintable);
ENGINE_COMPONENT(IngredientBubblePaintable);
ENGINE_COMPONENT(RetractableSpikeBubblePaintable);
ENGINE_COMPONENT(FreeFloatingBubblePaintable);

// A bubble with a fixed colour is done after the mask and the flag, and the target's own random
// settings stay untouched. Normalize runs only for a random bubble, once its settings are
// complete.
void CarryColorOver(const ColoredBubbleBase& from, ColoredBubbleBase& to) {
  to.SetBubbleColorMask(from.GetBubbleColorMask());
  to.SetIsRandomizable(from.IsRandomizable());
  if (!from.IsRandomizable()) return;
  to.random.colorRandomizer = from.random.colorRandomizer;
  to.random.randomType = from.random.randomType;
  to.random.isRandomComplement = from.random.isRandomComplement;
  to.random.randomComplementMethod = from.random.randomComplementMethod;
  to.Normalize();
}

// --- a colour ---

void ColoredBubblePaintable::Fields(engine::Fields& f) {
  BubblePaintable::Fields(f);
  f("color", color);
}

void ColoredBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  IBoard& board = levelEditor.Board();
  bool hasRecolored = false;
  for (IBubble* bubble : board.GetCells(gridPosition)) {
    auto* colored = dynamic_cast<ColoredBubble*>(bubble);
    if (!colored) continue;
    // Without the reset, a bubble painted earlier by a random tool would keep its random settings
    // beside the fixed colour.
    colored->random.Reset();
    colored->SetBubbleColorMask(color);
    hasRecolored = true;
  }
  // GetBubble is called only when the loop recoloured nothing, so no fetched bubble is left over.
  if (IBubble* plain = hasRecolored ? nullptr : GetBubble(levelEditor)) {
    plain->SetBubbleColorMask(color);
    SetCell(board, gridPosition, *plain);
  }
  // Comes after both branches, so the ghost is updated against the cell's final colour.
  if (auto* ghost = dynamic_cast<GhostBubble*>(board.GetCell(gridPosition, GhostBubble::GhostLayer)))
    ghost->UpdateVisibility();
}

// --- an ingredient ---

void IngredientBubblePaintable::Fields(engine::Fields& f) {
  BubblePaintable::Fields(f);
  f("ingredientType", ingredientType);
}

void IngredientBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  ColoredBubble* there = ColoredBubbleAt(levelEditor, gridPosition);
  if (!there) return;
  // Other special kinds are left alone, even though they are coloured.
  if (there->GetBubbleType() != BubbleType::NormalColored && there->GetBubbleType() != bubbleType) return;
  if (auto* ingredient = dynamic_cast<IngredientBubble*>(there))
    return ingredient->SetIngredientType(ingredientType);
  auto* ingredient = GetBubbleAs<IngredientBubble>(levelEditor);
  if (!ingredient)
    return LogIt::Error(this, "Unable to get a fresh bubble. Cannot put a bubble in the grid.");
  CarryColorOver(*there, *ingredient);
  ingredient->SetIngredientType(ingredientType);
  SetCell(levelEditor.Board(), gridPosition, *ingredient);
}

// --- spikes ---

void RetractableSpikeBubblePaintable::Fields(engine::Fields& f) {
  BubblePaintable::Fields(f);
  f("isOn", isOn);
}

void RetractableSpikeBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  ColoredBubble* there = ColoredBubbleAt(levelEditor, gridPosition);
  // The cast of a null pointer gives null, so an empty cell falls through to the next check.
  if (auto* spiked = dynamic_cast<RetractableSpikeBubble*>(there)) return spiked->SetIsOn(isOn);
  // Compares the exact class, so a subclass of ColoredBubble is refused where a dynamic_cast would
  // let it in.
  if (!there || typeid(*there) != typeid(ColoredBubble)) return;
  auto* spiked = GetBubbleAs<RetractableSpikeBubble>(levelEditor);
  if (!spiked) return LogIt::Error(this, "Cannot add a null spikeBubble to the board.");
  CarryColorOver(*there, *spiked);
  spiked->SetIsOn(isOn);
  SetCell(levelEditor.Board(), gridPosition, *spiked);
}

// --- wings ---

void FreeFloatingBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  if (!ColoredBubbleAt(levelEditor, gridPosition)) return;
  if (IBubble* bubble = GetBubble(levelEditor)) SetCell(levelEditor.Board(), gridPosition, *bubble);
}

// Does the colour copy that OnClick leaves out. It looks only at the layer the new bubble will
// take, and if either bubble is not coloured the replacement goes ahead without a copy.
void FreeFloatingBubblePaintable::SetCell(IBoard& board, VectorHex gridPosition, IBubble& bubble) {
  const auto* there = dynamic_cast<ColoredBubble*>(board.GetCell(gridPosition, bubble.Layer()));
  if (auto* colored = dynamic_cast<ColoredBubble*>(&bubble); colored && there)
    CarryColorOver(*there, *colored);
  ReplaceOnLayer(board, gridPosition, bubble);
}

}  // namespace game
