#include "rules/bubbles/SpikeBubble.h"

#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "BubbleShooterFramework/kinds/GumBubble.h"

namespace game {

ENGINE_COMPONENT(SpikeBubble);

void SpikeBubble::OnBubbleLanded(IBubble* bubble) {
  if (!bubble->Position().IsNeighbor(Position())) return;
  if (dynamic_cast<shooter::ColoredBubble*>(bubble) || dynamic_cast<shooter::GumBubble*>(bubble))
    bubble->Pop();
}

}  // namespace game
