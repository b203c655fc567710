#include "BubbleShooterFramework/bubbles/ShieldBubble.h"

namespace shooter {

void ShieldBubble::OnTurnStart() {
  SetAffectedBubble(FindAffectedBubble());
}

void ShieldBubble::Pop() {
  BaseBubble::Pop();
  SetAffectedBubble(nullptr);
}

void ShieldBubble::Drop() {
  BaseBubble::Drop();
  SetAffectedBubble(nullptr);
}

void ShieldBubble::OnBubbleLanded(IBubble* bubble) {
  if (bubble->Position().IsNeighbor(Position())) Open();
}

void ShieldBubble::OnBubblePopped(IBubble* bubble) {
  if (bubble->WasPoppedBy() == PopCondition::Match && bubble->Position().IsNeighbor(Position())) Open();
}

}  // namespace shooter
