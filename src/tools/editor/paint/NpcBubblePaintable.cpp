/*
 * Places a character as seven NpcBubbles, one marked as the centre and six around it. A click
 * first checks that the board accepts the whole area, then deletes characters that reach into it,
 * clears what else is there and places the new cells. Deletion works from a character's centre, so
 * the isCenter flag is what keeps the seven cells together as one.
 */
#include "tools/editor/paint/NpcBubblePaintable.h"

#include <algorithm>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/base/Log.h"
#include "foundation/logging/LogIt.h"
#include "rules/rescues/NpcBubble.h"
#include "tools/editor/LevelEditor.h"
#include "tools/editor/paint/BoardEdits.h"

namespace game {

using shooter::IBoard;
using shooter::VectorHex;

ENGINE_COMPONENT(NpcBubblePaintable);

namespace {

bool HoldsNpc(const IBoard& board, VectorHex cell) {
  return dynamic_cast<const NpcBubble*>(board.GetCell(cell, 0));
}

// The range of 1 covers the centre and its six neighbours, the whole footprint of a character.
void DeleteBubbleAndNeighbors(IBoard& board, VectorHex center) {
  for (VectorHex cell : center.GetInRange(1)) RemoveBubbles(board, cell);
}

bool DeleteIfCenter(IBoard& board, VectorHex cell) {
  if (!NpcBubble::IsCenter(board.GetCell(cell, 0))) return false;
  engine::Log::Info("Found NpcBubble center.");
  DeleteBubbleAndNeighbors(board, cell);
  return true;
}

// An outer cell does not know its centre, but that must be one of its neighbours, so they are
// tried in turn.
void FindCenterNpcAndDelete(IBoard& board, VectorHex cell) {
  if (!HoldsNpc(board, cell) || DeleteIfCenter(board, cell)) return;
  for (VectorHex neighbor : cell.GetNeighbors()) DeleteIfCenter(board, neighbor);
}

// If the clicked cell is itself a centre, the old character fills exactly the new footprint and no
// other can overlap it. Otherwise the search goes through the neighbours and reaches centres up to
// two cells away.
void DeleteNpcBubblesAround(IBoard& board, VectorHex cell) {
  if (DeleteIfCenter(board, cell)) return;
  if (HoldsNpc(board, cell)) engine::Log::Info("Did not find NpcBubble center.");
  engine::Log::Info("We didn't click on a center bubble. Checking neighbors.");
  for (VectorHex neighbor : cell.GetNeighbors()) FindCenterNpcAndDelete(board, neighbor);
}

}  // namespace

void NpcBubblePaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  IBoard& board = levelEditor.Board();
  const auto isAccepted = [&board](VectorHex cell) { return board.IsValidGridPosition(cell); };
  // Checked before anything is deleted, so a refused click leaves the board untouched.
  if (!std::ranges::all_of(gridPosition.GetInRange(1), isAccepted)) return;
  // Must run before the area is cleared. The outer cells inside it lead to centres two cells away,
  // and once they were gone the rest of such a character would stay behind.
  DeleteNpcBubblesAround(board, gridPosition);
  DeleteBubbleAndNeighbors(board, gridPosition);
  engine::Log::Info("NpcBubblePaintable is running on Click.");
  CreateNpcBubbleAt(levelEditor, gridPosition);
}

void NpcBubblePaintable::CreateNpcBubbleAt(LevelEditor& levelEditor, VectorHex gridPosition) {
  // Without a centre no neighbours are placed, whereas a neighbour that fails is only logged and
  // the others still follow.
  if (!PlaceCell(levelEditor, gridPosition, true))
    return LogIt::Error(this, "Got a null newBubble. Cannot add NpcBubble to the board.");
  engine::Log::Info("Setting NpcBubble at position " + gridPosition.ToString());
  for (VectorHex neighbor : gridPosition.GetNeighbors())
    if (!PlaceCell(levelEditor, neighbor, false))
      LogIt::Error(this, "null newNeighborBubble. Cannot add to the board.");
}

bool NpcBubblePaintable::PlaceCell(LevelEditor& levelEditor, VectorHex cell, bool isCenter) {
  // Leftover bubbles are reported, but the placement goes on.
  if (!levelEditor.Board().GetCells(cell).empty())
    engine::Log::Error(std::string("There was a problem clearing the board for the NpcBubble ") +
                       (isCenter ? "center." : "neighbors."));
  auto* bubble = GetBubbleAs<NpcBubble>(levelEditor);
  if (!bubble) return false;
  bubble->isCenter = isCenter;
  // Who is trapped is up to the mission; the editor shows a chest, as it does after loading.
  bubble->Init({});
  SetCell(levelEditor.Board(), cell, *bubble);
  return true;
}

}  // namespace game
