#include "BubbleShooterFramework/kinds/BombBubble.h"

#include "BubbleShooterFramework/board/BubbleSearch.h"

namespace shooter {

ENGINE_COMPONENT(BombBubble);

void BombBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_delay", m_delay);
}

void BombBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  isTouchedByThrownBubble_ = false;
}

void BombBubble::OnBubbleTouchAfterActivation(IBubble*) {
  if (isTouchedByThrownBubble_ && !IsDropped() && !IsPopped() && IsPoppable()) Activate();
}

void BombBubble::Activate() {
  for (IBubble* neighbor : GetNeighbors(*this)) PopByBlast(*neighbor, m_delay);
  SchedulePop(0, false);
  BaseBubble::Activate();
}

}  // namespace shooter
