/*
 * Turns one trigger into a timed wave: the rock's own pop, then the colour groups beside it, then
 * the rocks beside it. The trigger sets m_startTime, and Activate() counts the other times from
 * there.
 */
#include "rules/blasts/RainbowRockBubble.h"

#include <utility>

#include "BubbleShooterFramework/board/BubbleSearch.h"

namespace game {

using shooter::PopCondition;

ENGINE_COMPONENT(RainbowRockBubble);

namespace {
constexpr float kStep = 0.1f;
}

void RainbowRockBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_delay", m_delay);
}

void RainbowRockBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  m_startTime = 0;
  hasBlasted_ = false;
}

void RainbowRockBubble::OnBubbleTouchBeforeActivation(IBubble*) {
  m_startTime = 0;
  SchedulePop(0, true);
}

void RainbowRockBubble::OnAdjacentBubbleScheduledToPop(IBubble* bubble, float delay) {
  if (IsLeaving() || bubble->WasPoppedBy() != PopCondition::Match) return;
  const bool isRock = bubble->GetBubbleType() == shooter::BubbleType::RainbowRockBubble;
  if (!isRock && !HasColor(bubble->GetBubbleColorMask())) return;
  // One step after the neighbour. If that one goes at 0.2, this goes at 0.3, its groups at 0.8 and
  // the next rocks at 0.9.
  m_startTime = delay + kStep;
  Activate();
}

void RainbowRockBubble::Activate() {
  // Set before any neighbour is touched, so a second activation during the wave ends here.
  if (std::exchange(hasBlasted_, true)) return;
  SetWasPoppedBy(PopCondition::Match);
  SchedulePop(m_startTime, false);
  const float waveStart = m_startTime + m_delay;
  for (IBubble* neighbor : GetNeighbors(*this)) {
    if (neighbor->IsLeaving()) continue;
    if (HasColor(neighbor->GetBubbleColorMask())) {
      PopMatch(GetConnectedBubblesWithAnyColor(neighbor), waveStart);
    } else if (neighbor->GetBubbleType() == GetBubbleType()) {
      neighbor->SchedulePop(waveStart + kStep, true);
    }
  }
  BaseBubble::Activate();
}

}  // namespace game
