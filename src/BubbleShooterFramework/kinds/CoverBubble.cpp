/*
 * Holds a lock on the covered bubble and moves it along when that bubble changes; the first
 * scheduled pop is the cover's own.
 */
#include "BubbleShooterFramework/kinds/CoverBubble.h"

#include "engine/objects/Time.h"

namespace shooter {

ENGINE_COMPONENT(CoverBubble);

void CoverBubble::SetAffectedBubble(IBubble* bubble) {
  if (IBubble* before = AffectedBubble()) before->RemoveLock();
  ShieldBubble::SetAffectedBubble(bubble);
  if (bubble) bubble->AddLock();
}

void CoverBubble::Open() {
  if (!IsLeaving()) SchedulePop(0.1f, false);
}

void CoverBubble::SchedulePop(float delay, bool activateUponPop) {
  if (!IsScheduledToPop()) {
    m_scheduledOnFrame = engine::Time::Frame();
    return ShieldBubble::SchedulePop(delay, activateUponPop);
  }
  // All hits of one frame count as one.
  if (m_scheduledOnFrame == engine::Time::Frame()) return;
  // Hits that land before the cover is gone are lost. If it ends at 10.4, a hit at 10.1 with delay
  // 0.2 is dropped, one with 0.5 is passed on.
  const bool isLater = engine::Time::Now() + delay > SchedulePopEndTime();
  if (IBubble* affected = AffectedBubble(); affected && isLater)
    affected->SchedulePop(delay, activateUponPop);
}

}  // namespace shooter
