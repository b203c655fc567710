#pragma once

namespace shooter {

class IBubble;

// Of a bubble on a board: each cell is drawn over those before it.
int SortingOrderOf(const IBubble& bubble);

// Also for a bubble that changes its art: one from the pool is sorted as it was in its last life.
void SortArtOnBoard(const IBubble& bubble);

}  // namespace shooter
