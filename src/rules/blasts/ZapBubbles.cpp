/*
 * Clears a line of cells with a delay that grows with the distance from the landing. Activate()
 * asks the subclass for its Reach(), schedules what BubblesToClear() finds in each of those cells,
 * and then pops the zap itself. The horizontal zap also uses BubblesToClear() beforehand to choose
 * its row, so the choice and the clearing follow the same rules.
 */
#include "rules/blasts/ZapBubbles.h"

#include <algorithm>
#include <typeinfo>
#include <utility>

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "rules/creatures/GhostBubble.h"
#include "ui/screen/ScreenShake.h"

namespace game {

using shooter::IBoard;
using shooter::IBubble;
using shooter::VectorHex;

ENGINE_COMPONENT(HorizontalZapBubble);
ENGINE_COMPONENT(VerticalZapBubble);

void ZapBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("m_perBubblePopVFXPrefab", m_perBubblePopVFXPrefab);
  f("m_initialActivationDelay", m_initialActivationDelay);
  f("m_perBubblePopDelay", m_perBubblePopDelay);
  f("m_screenshakeIntensity", m_screenshakeIntensity);
  f("m_perPopScreenshakeIntensity", m_perPopScreenshakeIntensity);
}

std::vector<IBubble*> ZapBubble::BubblesToClear(const IBoard& board, VectorHex cell) const {
  std::vector<IBubble*> cleared;
  for (IBubble* bubble : shooter::BoardSnapshot(board, cell)) {
    if (bubble->IsDropped() || bubble->IsPopped()) continue;
    // Ghosts and mirrors go with their bubble.
    if (auto* ghost = dynamic_cast<GhostBubble*>(bubble); ghost && ghost->IsInvisible()) break;
    // One that is already scheduled keeps its own time and cause. Zaps of the same type are passed
    // over, which includes this one.
    if (bubble->IsPoppable() && !bubble->IsScheduledToPop() && typeid(*bubble) != typeid(*this))
      cleared.push_back(bubble);
  }
  return cleared;
}

void ZapBubble::SchedulePopAtPosition(VectorHex position, float delayPop) {
  for (IBubble* bubble : BubblesToClear(*Board(), position)) {
    // The effect and the cause are in place before the pop is scheduled, so they hold even for a
    // short delay.
    bubble->OverridePopEffectPrefab = m_perBubblePopVFXPrefab;
    bubble->SetWasPoppedBy(shooter::PopCondition::Destroyed);
    bubble->SchedulePop(delayPop, bubble->IsChainable());
  }
}

void ZapBubble::Activate() {
  if (!Board()) return LogIt::Error(this, "A zap has gone off without a board");
  // Reach() is worked out in full before the first pop is scheduled. The choice of row depends on
  // this, since scheduled bubbles no longer count as something to clear.
  for (const auto& [cell, distance] : Reach(*Board(), Position())) {
    // With the defaults, distance 1 goes at 0.2 and distance 3 at 0.4, while the zap's own pop
    // comes before them at 0.05.
    const float delay = m_perBubblePopDelay * static_cast<float>(distance) + m_initialActivationDelay;
    SchedulePopAtPosition(cell, delay);
    ScreenShake::Screenshake(m_perPopScreenshakeIntensity, delay);
  }
  constexpr float kOwnDelay = 0.05f;
  SchedulePop(kOwnDelay, false);
  ScreenShake::Screenshake(m_screenshakeIntensity, kOwnDelay);
  BaseBubble::Activate();
}

std::vector<ZapBubble::Step> HorizontalZapBubble::Reach(const IBoard& board, VectorHex landing) const {
  const std::vector<Step> own = RowFrom(board, landing + VectorHex::Left, landing + VectorHex::Right);
  const auto isStruck = [&](const Step& step) { return !BubblesToClear(board, step.cell).empty(); };
  // One cell with something to clear is enough to keep the row of the landing.
  if (std::ranges::any_of(own, isStruck)) return own;
  return RowFrom(board, landing + VectorHex::UpLeft, landing + VectorHex::UpRight);
}

// Outwards from two cells that lie side by side, or on either side of a third.
std::vector<ZapBubble::Step> HorizontalZapBubble::RowFrom(const IBoard& board, VectorHex left,
                                                          VectorHex right) const {
  constexpr int kMostSteps = 20;
  std::vector<Step> steps;
  // Both sides count from 1, so the wave runs left and right at the same pace.
  for (auto [cell, side] : {std::pair{left, VectorHex::Left}, {right, VectorHex::Right}}) {
    int distance = 1;
    for (; distance <= kMostSteps && board.IsValidGridPosition(cell); ++distance, cell = cell + side)
      steps.push_back({cell, distance});
    // Reached after 20 valid cells on one side. The steps found so far are still used.
    if (distance > kMostSteps)
      LogIt::Error(this, "Why is this method iterating 20 times ? This should never happen");
  }
  return steps;
}

std::vector<ZapBubble::Step> VerticalZapBubble::Reach(const IBoard&, VectorHex landing) const {
  const int col = landing.Col();
  // Neighbouring rows are shifted by half a cell, so the second column depends on whether the
  // landing row is odd. Comparing with 0 also works for a negative odd row, where the remainder is
  // -1.
  const int otherCol = landing.Row() % 2 != 0 ? col + 1 : col - 1;
  std::vector<Step> steps;
  for (int distance = 1; distance <= AFFECTED_HEIGHT; ++distance) {
    const int row = landing.Row() - distance;
    // From column 4, row 10, distance 1 gives columns 3 and 4 of row 9, and distance 2 gives
    // column 4 of row 8. Nine steps make 5 * 2 + 4 = 14 cells.
    if (distance % 2 != 0) steps.push_back({VectorHex::FromColumnRowCoordinates(otherCol, row), distance});
    steps.push_back({VectorHex::FromColumnRowCoordinates(col, row), distance});
  }
  return steps;
}

}  // namespace game
