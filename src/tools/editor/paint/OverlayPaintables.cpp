/*
 * Paints kinds that share a cell with a coloured bubble, and the two halves of a lily pad. For
 * most overlays OnClick finds the coloured bubble, asks GoesOn whether it will do, and hands over
 * to Paint, which places a bubble and applies the tool's settings. PlaceNew fetches a new bubble
 * each time, while KeepOrPlace reuses one of the same class on the overlay layer. The ghost has
 * its own entry check, and the pad works on two cells, so both override OnClick themselves.
 */
#include "tools/editor/paint/OverlayPaintables.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "foundation/logging/LogIt.h"
#include "rules/bosses/FreezeBallBubble.h"
#include "rules/bubbles/LillyPadBubble.h"
#include "rules/creatures/ButterflyBubble.h"
#include "rules/creatures/DragonflyBubble.h"
#include "rules/creatures/GhostBubble.h"
#include "rules/supers/SuperFillBubble.h"
#include "tools/editor/LevelEditor.h"

namespace game {

using namespace shooter;

ENGINE_COMPONENT(FogBubblePaintable);
ENGINE_COMPONENT(VuvavedMagicMirrorPaintable);
ENGINE_COMPONENT(CoverBubblePaintable);
ENGINE_COMPONENT(FreezeBallPaintable);
ENGINE_COMPONENT(ButterflyBubblePaintable);
ENGINE_COMPONENT(DragonflyBubblePaintable);
ENGINE_COMPONENT(BubbleSpawnerPaintable);
ENGINE_COMPONENT(SuperFillBubblePaintable);
ENGINE_COMPONENT(GhostBubblePaintable);
ENGINE_COMPONENT(LillypadBubblePaintable);

namespace {

// An empty cell passes, because all_of is true for an empty range. The position is checked first,
// so the bubbles of an invalid cell are never asked for.
bool HasRoomForPad(const IBoard& board, VectorHex cell) {
  const auto isPlain = [](const IBubble* bubble) {
    return bubble->GetBubbleType() == BubbleType::NormalColored;
  };
  return board.IsValidGridPosition(cell) && std::ranges::all_of(board.GetCells(cell), isPlain);
}

}  // namespace

// A cell without a coloured bubble is ignored, so GoesOn and Paint can rely on one being there.
void OverlayPaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  const ColoredBubble* under = ColoredBubbleAt(levelEditor, gridPosition);
  if (under && GoesOn(*under)) Paint(levelEditor, gridPosition);
}

// Replaces on one layer instead of clearing the cell, which would take away the coloured bubble
// the overlay sits on.
void OverlayPaintable::SetCell(IBoard& board, VectorHex gridPosition, IBubble& bubble) {
  ReplaceOnLayer(board, gridPosition, bubble);
}

// Returns the bubble after it is on the board, so callers apply their settings to the placed one.
// With a template of another class nothing is placed. The body is in this file, so code elsewhere
// can't instantiate it from the header alone.
template <class Kind>
Kind* OverlayPaintable::PlaceNew(LevelEditor& levelEditor, VectorHex gridPosition) {
  Kind* bubble = GetBubbleAs<Kind>(levelEditor);
  if (bubble) SetCell(levelEditor.Board(), gridPosition, *bubble);
  return bubble;
}

// Matches by class on layer 1. The caller then sets its values on the result, so painting again
// over the same kind updates it in place.
template <class Kind>
Kind* OverlayPaintable::KeepOrPlace(LevelEditor& levelEditor, VectorHex gridPosition) {
  auto* there = dynamic_cast<Kind*>(levelEditor.Board().GetCell(gridPosition, kOverlayLayer));
  return there ? there : PlaceNew<Kind>(levelEditor, gridPosition);
}

// Asks for the general IBubble, so the tool's template may be of whatever class, and sets nothing
// further on it.
void OverlayPaintable::Paint(LevelEditor& levelEditor, VectorHex gridPosition) {
  PlaceNew<IBubble>(levelEditor, gridPosition);
}

bool CoverBubblePaintable::GoesOn(const ColoredBubble& bubble) const {
  return bubble.GetBubbleType() == BubbleType::NormalColored;
}

void FreezeBallPaintable::Paint(LevelEditor& levelEditor, VectorHex gridPosition) {
  auto* ball = GetBubbleAs<FreezeBallBubble>(levelEditor);
  if (!ball) return;
  // Has to come before SetCell, which is given no layer and so depends on the one the ball
  // reports.
  ball->SetToFrontLayerForLevelEditor();
  SetCell(levelEditor.Board(), gridPosition, *ball);
}

void ButterflyBubblePaintable::Fields(engine::Fields& f) {
  OverlayPaintable::Fields(f);
  f("color", color);
}

// A butterfly that is already there is replaced by a new one, unlike the dragonfly below, which is
// kept and recoloured.
void ButterflyBubblePaintable::Paint(LevelEditor& levelEditor, VectorHex gridPosition) {
  if (auto* butterfly = PlaceNew<ButterflyBubble>(levelEditor, gridPosition))
    butterfly->SetBubbleColorMask(color);
}

void DragonflyBubblePaintable::Fields(engine::Fields& f) {
  OverlayPaintable::Fields(f);
  f("color", color);
}

void DragonflyBubblePaintable::Paint(LevelEditor& levelEditor, VectorHex gridPosition) {
  if (auto* dragonfly = KeepOrPlace<DragonflyBubble>(levelEditor, gridPosition))
    dragonfly->SetBubbleColorMask(color);
}

void BubbleSpawnerPaintable::Fields(engine::Fields& f) {
  OverlayPaintable::Fields(f);
  f("m_spawnDirection", m_spawnDirection);
}

// Refuses a bubble with a fixed colour, so a random tool has to be used on the cell first.
bool BubbleSpawnerPaintable::GoesOn(const ColoredBubble& bubble) const {
  return bubble.IsRandomizable();
}

void BubbleSpawnerPaintable::Paint(LevelEditor& levelEditor, VectorHex gridPosition) {
  if (auto* spawner = KeepOrPlace<BubbleSpawner>(levelEditor, gridPosition))
    spawner->SetSpawnDirection(m_spawnDirection);
}

void SuperFillBubblePaintable::Fields(engine::Fields& f) {
  OverlayPaintable::Fields(f);
  f("m_fillAmount", m_fillAmount);
}

// KeepOrPlace would keep a draining bubble under the filling tool and change only its amount,
// leaving the wrong type on the board.
void SuperFillBubblePaintable::Paint(LevelEditor& levelEditor, VectorHex gridPosition) {
  // By its type, since the one that drains is of the same class.
  if (auto* fill = dynamic_cast<SuperFillBubble*>(FindOrPlace(levelEditor, gridPosition)))
    fill->SetFillAmount(m_fillAmount);
}

void GhostBubblePaintable::Fields(engine::Fields& f) {
  OverlayPaintable::Fields(f);
  f("m_startInvisible", m_startInvisible);
}

// Bypasses GoesOn and Paint. A cell whose overlay already has the tool's type is accepted without
// looking for a coloured bubble, so the visibility of an existing ghost can be changed; elsewhere
// a coloured bubble is required.
void GhostBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  const IBubble* overlay = levelEditor.Board().GetCell(gridPosition, kOverlayLayer);
  const bool isHaunted = overlay && overlay->GetBubbleType() == bubbleType;
  if (!isHaunted && !ColoredBubbleAt(levelEditor, gridPosition))
    return LogIt::Warn(
        this,
        "Cannot place a Ghost bubble on a non basic colored bubble. It only goes on basic colored bubbles.");
  auto* ghost = dynamic_cast<GhostBubble*>(FindOrPlace(levelEditor, gridPosition));
  if (!ghost) return engine::Log::Error("The ghost tool's bubble is not a GhostBubble.");
  ghost->SetIsInvisible(m_startInvisible);
}

void LillypadBubblePaintable::Fields(engine::Fields& f) {
  BubblePaintable::Fields(f);
  f("m_orientation", m_orientation);
  f("m_lillyPadDummyBubbleType", m_lillyPadDummyBubbleType);
}

void LillypadBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  IBoard& board = levelEditor.Board();
  const VectorHex partnerPosition = LillyPadHalf::GetConnectedPosition(gridPosition, m_orientation);
  // Both cells are checked before a bubble is fetched, so a refusal has nothing to discard and
  // never leaves half a pad.
  if (!HasRoomForPad(board, gridPosition) || !HasRoomForPad(board, partnerPosition)) return;
  auto* pad = GetBubbleAs<LillyPadBubble>(levelEditor);
  // Kept beside the cast pointer: if the bubble is of another class, partner is null and second is
  // the only way left to discard it.
  IBubble* second = GetBubble(levelEditor, m_lillyPadDummyBubbleType);
  auto* partner = dynamic_cast<LillyPadDummyBubble*>(second);
  if (!pad || !partner) {
    Discard(pad);
    Discard(second);
    return engine::Log::Error("The pad tool needs a LillyPadBubble and a LillyPadDummyBubble.");
  }
  pad->SetOrientation(m_orientation);
  // The partner gets the reverse direction, so that each half points to the other.
  partner->SetOrientation(LillyPadHalf::GetReversedOrientation(m_orientation));
  // The halves go straight to the board on their own layers, without the tool's SetCell, so this
  // tool removes nothing from the two cells.
  board.SetCell(gridPosition, pad, pad->Layer());
  board.SetCell(partnerPosition, partner, partner->Layer());
}

}  // namespace game
