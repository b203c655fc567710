/*
 * Derives a drawing order from a bubble's cell and applies it to its art.
 */
#include "BubbleShooterFramework/board/BoardSorting.h"

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "engine/objects/GameObject.h"
#include "ui/widgets/SetSortingLayer.h"

namespace shooter {

// Row by row, so no two cells share a number: with 10 columns, column 3 of row 2 gives 23. Needs a
// bubble with a board.
int SortingOrderOf(const IBubble& bubble) {
  return bubble.Position().Col() + bubble.Position().Row() * bubble.Board()->ColCount();
}

void SortArtOnBoard(const IBubble& bubble) {
  engine::GameObject* art = bubble.BubbleArt();
  if (!art || !bubble.Board()) return;
  art->GetOrAdd<game::SortingOrder>().SetSortingOrder(SortingOrderOf(bubble));
  art->GetOrAdd<game::SetSortingLayer>().SetLayer("Board");
}

}  // namespace shooter
