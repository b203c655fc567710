#include "BubbleShooterFramework/kinds/FogBubble.h"

#include "BubbleShooterFramework/board/IBoard.h"
#include "foundation/logging/LogIt.h"

namespace shooter {

ENGINE_COMPONENT(FogBubble);

void FogBubble::OnDespawn() {
  SetAffectedBubble(nullptr);
  BaseBubble::OnDespawn();
}

void FogBubble::SetAffectedBubble(IBubble* bubble) {
  if (IBubble* before = m_affectedBubble.Get()) {
    before->DropEvent.Remove(this, &FogBubble::OnAffectedBubbleDropped);
    before->PopEvent.Remove(this, &FogBubble::OnAffectedBubblePopped);
    before->PopScheduledEvent.Remove(this, &FogBubble::OnAffectedBubbleScheduledToPop);
  }
  m_affectedBubble = bubble;
  if (!bubble) return;
  bubble->DropEvent.Add(this, &FogBubble::OnAffectedBubbleDropped);
  bubble->PopEvent.Add(this, &FogBubble::OnAffectedBubblePopped);
  bubble->PopScheduledEvent.Add(this, &FogBubble::OnAffectedBubbleScheduledToPop);
}

void FogBubble::OnTurnStart() {
  SetAffectedBubble(Board() ? Board()->GetCell(Position(), 0) : nullptr);
}

void FogBubble::OnBubbleLanded(IBubble* bubble) {
  if (!bubble) return game::LogIt::Error(this, "OnBubbleLanded(null) was called.");
  if (bubble->Position().IsNeighbor(Position())) Pop();
}

void FogBubble::OnBubblePopped(IBubble* bubble) {
  const bool isMatchBeside =
      bubble->WasPoppedBy() == PopCondition::Match && bubble->Position().IsNeighbor(Position());
  if (isMatchBeside && IsPoppable()) Pop();
}

void FogBubble::Pop() {
  const BubbleRef takenAlong = WasPoppedBy() == PopCondition::Destroyed ? AffectedBubble() : nullptr;
  BaseBubble::Pop();
  SetAffectedBubble(nullptr);
  if (takenAlong) takenAlong->Pop();
}

void FogBubble::Drop() {
  BaseBubble::Drop();
  SetAffectedBubble(nullptr);
}

void FogBubble::OnAffectedBubbleDropped(IBubble*) {
  Drop();
}

void FogBubble::OnAffectedBubblePopped(IBubble* bubble) {
  bubble->SetWasPoppedBy(PopCondition::Match);
  Pop();
}

void FogBubble::OnAffectedBubbleScheduledToPop(IBubble* bubble, float) {
  if (Prefab effect = PopEffectOf(bubble->GetBubbleColorMask())) bubble->OverridePopEffectPrefab = effect;
}

}  // namespace shooter
