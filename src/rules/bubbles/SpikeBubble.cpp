/*
 * Pops a plain shot that lands next to it, and nothing else.
 */
#include "rules/bubbles/SpikeBubble.h"

namespace game {

ENGINE_COMPONENT(SpikeBubble);

void SpikeBubble::OnBubbleLanded(IBubble* bubble) {
  if (bubble->IsPlainShot() && IsNeighbor(*bubble)) bubble->Pop();
}

}  // namespace game
