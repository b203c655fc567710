/*
 * Looks up the covered bubble afresh at each turn start, lets go of it after popping or dropping,
 * and calls Open when a landing or match beside it is reported.
 */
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
  if (IsNeighbor(*bubble)) Open();
}

void ShieldBubble::OnBubblePopped(IBubble* bubble) {
  if (IsMatchBeside(*bubble)) Open();
}

}  // namespace shooter
