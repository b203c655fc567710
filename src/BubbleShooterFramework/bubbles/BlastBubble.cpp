/*
 * Pops the bubbles in each valid cell in reach, after that cell's delay, then itself at once. A
 * bubble already dropped, popped or unpoppable ignores the touch.
 */
#include "BubbleShooterFramework/bubbles/BlastBubble.h"

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/board/BubbleSearch.h"

namespace shooter {

void BlastBubble::OnBubbleTouchAfterActivation(IBubble*) {
  if (!IsDropped() && !IsPopped() && IsPoppable()) Activate();
}

void BlastBubble::Activate() {
  for (VectorHex cell : CellsInReach()) {
    if (!Board() || !Board()->IsValidGridPosition(cell)) continue;
    for (IBubble* bubble : BoardSnapshot(*Board(), cell))
      if (bubble != this) PopByBlast(*bubble, DelayOf(cell));
  }
  // False, because this already is the activation.
  SchedulePop(0, false);
  BaseBubble::Activate();
}

}  // namespace shooter
