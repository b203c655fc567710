/*
 * Pops the colour group of each neighbour, blasts neighbours without a colour, and then pops
 * itself. A touch sets it off through Activate, as long as it can be popped.
 */
#include "BubbleShooterFramework/kinds/RainbowBubble.h"

#include "BubbleShooterFramework/board/BubbleSearch.h"
#include "ui/screen/ScreenShake.h"

namespace shooter {

ENGINE_COMPONENT(RainbowBubble);

void RainbowBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_screenshakeIntensity", m_screenshakeIntensity);
}

void RainbowBubble::OnBubbleTouchBeforeActivation(IBubble*) {
  if (IsPoppable()) Activate();
}

void RainbowBubble::Activate() {
  game::ScreenShake::Screenshake(m_screenshakeIntensity);
  for (IBubble* neighbor : GetNeighbors(*this)) {
    // A group popped for an earlier neighbour can include this one as well.
    if (neighbor->IsScheduledToPop()) continue;
    if (HasColor(neighbor->GetBubbleColorMask())) {
      PopMatch(GetConnectedBubblesWithAnyColor(neighbor));
    } else {
      PopByBlast(*neighbor, 0);
    }
  }
  SchedulePop(0, false);
  BaseBubble::Activate();
}

}  // namespace shooter
