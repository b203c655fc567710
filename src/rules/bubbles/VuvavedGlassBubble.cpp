/*
 * Pops the whole connected group of its type as one match before its own activation runs.
 */
#include "rules/bubbles/VuvavedGlassBubble.h"

#include "BubbleShooterFramework/board/BubbleSearch.h"

namespace game {

ENGINE_COMPONENT(VuvavedGlassBubble);

void VuvavedGlassBubble::Activate() {
  PopMatch(GetConnectedBubblesWithSameType(this));
  BaseBubble::Activate();
}

}  // namespace game
