#pragma once

#include "BubbleShooterFramework/board/IBoard.h"

namespace shooter {

class SaveData;

// A bubble from the pool as it was saved, for the board but not on it yet. One of a type without a template
// is an Unsupported bubble; null, with an error in the log, when there is none of that either.
IBubble* MakeBubble(const IBubbleDatabase& bubbleDatabase, BubbleType bubbleType, const SaveData& saveData,
                    IBoard* board);
// The end of its life. Who takes it off the board does that first.
void ReturnToPool(IBubble* bubble);

}  // namespace shooter
