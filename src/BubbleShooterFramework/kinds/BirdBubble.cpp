/*
 * Schedules the bird's pop soon after a touch, or more slowly once no other kind holds it.
 */
#include "BubbleShooterFramework/kinds/BirdBubble.h"

#include <algorithm>

#include "BubbleShooterFramework/board/BubbleSearch.h"

namespace shooter {

ENGINE_COMPONENT(BirdBubble);

void BirdBubble::OnBubbleTouchBeforeActivation(IBubble*) {
  if (IsPoppable()) SchedulePop(0.05f, true);
}

void BirdBubble::OnBubblePopped(IBubble*) {
  if (IsLeaving()) return;
  // Popped neighbours don't hold it, and neither do other birds; with no neighbours at all it
  // leaves too.
  const bool isHeld = std::ranges::any_of(GetNeighbors(*this), [this](const IBubble* neighbor) {
    return !neighbor->IsPopped() && neighbor->GetBubbleType() != GetBubbleType();
  });
  if (!isHeld) SchedulePop(0.7f, false);
}

}  // namespace shooter
