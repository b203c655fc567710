#include "rules/bubbles/SpikeBubble.h"

namespace game {

ENGINE_COMPONENT(SpikeBubble);

void SpikeBubble::OnBubbleLanded(IBubble* bubble) {
  if (bubble->IsPlainShot() && bubble->Position().IsNeighbor(Position())) bubble->Pop();
}

}  // namespace game
