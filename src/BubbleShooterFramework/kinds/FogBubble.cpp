#include "BubbleShooterFramework/kinds/FogBubble.h"

#include "foundation/logging/LogIt.h"

namespace shooter {

ENGINE_COMPONENT(FogBubble);

void FogBubble::SetAffectedBubble(IBubble* bubble) {
  if (IBubble* before = AffectedBubble())
    before->PopScheduledEvent.Remove(this, &FogBubble::OnAffectedBubbleScheduledToPop);
  RidingBubble::SetAffectedBubble(bubble);
  if (bubble) bubble->PopScheduledEvent.Add(this, &FogBubble::OnAffectedBubbleScheduledToPop);
}

void FogBubble::OnTurnStart() {
  SetAffectedBubble(FindAffectedBubble());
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
