/*
 * Keeps a riding bubble's two event handlers in step with the one bubble it refers to. Changing
 * the reference removes them from the old bubble before adding them to the new one.
 */
#include "BubbleShooterFramework/bubbles/RidingBubble.h"

#include "BubbleShooterFramework/board/IBoard.h"

namespace shooter {

void RidingBubble::SetAffectedBubble(IBubble* bubble) {
  IBubble* before = AffectedBubble();
  if (bubble == before) return;
  if (before) {
    before->PopEvent.Remove(this, &RidingBubble::OnAffectedBubblePopped);
    before->DropEvent.Remove(this, &RidingBubble::OnAffectedBubbleDropped);
  }
  affectedBubble_ = bubble;
  if (!bubble) return;
  bubble->PopEvent.Add(this, &RidingBubble::OnAffectedBubblePopped);
  bubble->DropEvent.Add(this, &RidingBubble::OnAffectedBubbleDropped);
}

void RidingBubble::OnDespawn() {
  // Cleared before the base class despawns, so the bubble below keeps no handlers of this one.
  SetAffectedBubble(nullptr);
  BaseBubble::OnDespawn();
}

IBubble* RidingBubble::FindAffectedBubble() const {
  return Board() ? Board()->GetCell(Position(), 0) : nullptr;
}

}  // namespace shooter
