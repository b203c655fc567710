/*
 * Ties the fate of the fog to that of the bubble it covers: if one drops or pops, the callbacks
 * take the fog along, and a destroyed fog pops its bubble too.
 */
#include "BubbleShooterFramework/kinds/FogBubble.h"

namespace shooter {

ENGINE_COMPONENT(FogBubble);

void FogBubble::SetAffectedBubble(IBubble* bubble) {
  // Has to come before the base call, after which AffectedBubble would no longer give the old
  // bubble.
  if (IBubble* before = AffectedBubble())
    before->PopScheduledEvent.Remove(this, &FogBubble::OnAffectedBubbleScheduledToPop);
  ShieldBubble::SetAffectedBubble(bubble);
  if (bubble) bubble->PopScheduledEvent.Add(this, &FogBubble::OnAffectedBubbleScheduledToPop);
}

void FogBubble::Pop() {
  const BubbleRef takenAlong = WasPoppedBy() == PopCondition::Destroyed ? AffectedBubble() : nullptr;
  ShieldBubble::Pop();
  if (takenAlong) takenAlong->Pop();
}

void FogBubble::OnAffectedBubbleDropped(IBubble*) {
  Drop();
}

void FogBubble::OnAffectedBubblePopped(IBubble* bubble) {
  bubble->SetWasPoppedBy(PopCondition::Match);
  Pop();
}

void FogBubble::OnAffectedBubbleScheduledToPop(IBubble* bubble, float) {
  // A colour without an effect leaves the bubble's own one in place.
  if (Prefab effect = PopEffectOf(bubble->GetBubbleColorMask())) bubble->OverridePopEffectPrefab = effect;
}

}  // namespace shooter
