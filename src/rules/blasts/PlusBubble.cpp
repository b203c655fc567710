/*
 * Pops itself, if IsPoppable() allows it, when it is activated, when a shot touches it and when a
 * bubble lands in a neighbouring cell. It also lends out a pooled trail effect, and a missing
 * prefab is logged.
 */
#include "rules/blasts/PlusBubble.h"

#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "foundation/pool/PoolManager.h"

namespace game {

ENGINE_COMPONENT(PlusBubble);

void PlusBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_plusBubbleTrailVFX", m_plusBubbleTrailVFX);
}

engine::GameObject* PlusBubble::GetVFX() const {
  if (m_plusBubbleTrailVFX) return shooter::PoolManager::GetInstance(m_plusBubbleTrailVFX);
  LogIt::Error("PlusBubble", "Plus Bubble VFX is missing");
  return nullptr;
}

void PlusBubble::Activate() {
  BaseBubble::Activate();
  PopUnlessLocked();
}

void PlusBubble::OnBubbleLanded(IBubble* bubble) {
  if (IsNeighbor(*bubble)) PopUnlessLocked();
}

void PlusBubble::PopUnlessLocked() {
  if (IsPoppable()) Pop();
}

}  // namespace game
