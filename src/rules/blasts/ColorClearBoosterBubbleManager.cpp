/*
 * Works out what a paint bucket clears and sets it popping in a wave from the bubble it hit.
 * CalculateBubblesToPop settles what the bucket sees in the hit cell, then puts each bubble of the
 * board to Decide. It changes nothing, so aiming code can ask it as well; only
 * OnBubbleLandedOnBoard schedules the pops.
 */
#include "rules/blasts/ColorClearBoosterBubbleManager.h"

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/kinds/CoverBubble.h"
#include "rules/blasts/ColorClearBoosterBubble.h"
#include "ui/screen/ScreenShake.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::IBoard;
using shooter::IBubble;
using shooter::PaintTakes;
using PopDecision = ColorClearBoosterBubbleManager::PopDecision;
using BubbleWithPopDecision = ColorClearBoosterBubbleManager::BubbleWithPopDecision;

namespace {

constexpr int kMaxDistance = 12;  // Rows above the lowest one.

// The bucket takes what it hits for what lies on top, unless that only adds to the bubble beneath it.
const IBubble& SeenIn(const IBoard& board, const IBubble& hitBubble) {
  // Layer 1 lies over layer 0. If the upper bubble passes the paint on, the lower one counts, and
  // with none there the hit bubble itself.
  const IBubble* over = board.GetCell(hitBubble.Position(), 1);
  if (over && over->WhatPaintTakes() != PaintTakes::WhatIsBeneath) return *over;
  const IBubble* under = board.GetCell(hitBubble.Position(), 0);
  return under ? *under : hitBubble;
}

bool IsCovered(const IBubble& bubble, const IBoard& board) {
  return dynamic_cast<const shooter::CoverBubble*>(board.GetCell(bubble.Position(), 1));
}

PopDecision Decide(const IBubble& bubble, const IBubble& hit, const IBoard& board) {
  const BubbleColorMask color = hit.GetBubbleColorMask();
  const PaintTakes takes = hit.WhatPaintTakes();
  // Paint goes by colour here: one shared colour is enough, whatever the type, but a cover over
  // the bubble keeps it.
  if (takes == PaintTakes::ItsLike && HasColor(color)) {
    const bool pops = HasAtLeastOneColor(bubble.PaintedColor(), color) && !IsCovered(bubble, board);
    return pops ? PopDecision::PopWithoutActivate : PopDecision::DoNotPop;
  }
  // Without a colour to go by, both type and mask must be the same.
  const bool isAlike = bubble.GetBubbleType() == hit.GetBubbleType() && bubble.GetBubbleColorMask() == color;
  if (!isAlike || takes == PaintTakes::Nothing || takes == PaintTakes::WhatIsBeneath)
    return PopDecision::DoNotPop;
  // Chainable bubbles do their own work instead of just popping.
  return bubble.IsChainable() ? PopDecision::ActivateInsteadOfPop : PopDecision::PopWithoutActivate;
}

}  // namespace

std::vector<BubbleWithPopDecision> ColorClearBoosterBubbleManager::CalculateBubblesToPop(
    const IBubble& hitBubble, const IBoard& board) {
  const IBubble& hit = SeenIn(board, hitBubble);
  // If the last occupied row is 20, rows 8 to 20 are in reach. With 12 or less the limit is at or
  // below zero.
  const int firstRow = board.LastOccupiedRow() - kMaxDistance;
  std::vector<BubbleWithPopDecision> bubblesToPop;
  for (IBubble* bubble : shooter::BoardSnapshot(board)) {
    PopDecision decision = PopDecision::DoNotPop;
    // Asked before the row, so a bucket goes wherever it is and whatever was hit.
    if (bubble->GetBubbleType() == BubbleType::ColorClearBooster) {
      decision = PopDecision::PopWithoutActivate;
    } else if (bubble->Position().Row() >= firstRow) {
      decision = Decide(*bubble, hit, board);
    }
    if (decision != PopDecision::DoNotPop) bubblesToPop.push_back({bubble, decision});
  }
  return bubblesToPop;
}

void ColorClearBoosterBubbleManager::OnBubbleLandedOnBoard(IBubble* thrownBubble, IBubble* hitBubble,
                                                           IBoard* board) {
  auto* bucket = dynamic_cast<ColorClearBoosterBubble*>(thrownBubble);
  if (!bucket) return;
  ScreenShake::Screenshake(bucket->InitialScreenshakeIntensity());
  // With nothing hit there is no colour or kind to clear, and the bucket pops alone.
  if (!hitBubble) return bucket->Pop();

  constexpr float kSecondsPerCell = 0.1f;
  for (const auto& [bubble, decision] : CalculateBubblesToPop(*hitBubble, *board)) {
    const bool activates = decision == PopDecision::ActivateInsteadOfPop;
    // The bucket keeps its own effect, and so do bubbles that activate.
    if (!activates && bubble != bucket)
      if (auto effect = bucket->PopEffectFor(bubble->GetBubbleColorMask()))
        bubble->OverridePopEffectPrefab = effect;
    // The hit cell goes at once, a bubble three cells away after 0.3 seconds.
    const int distance = hitBubble->Position().Distance(bubble->Position());
    bubble->SchedulePop(static_cast<float>(distance) * kSecondsPerCell, activates);
  }
}

}  // namespace game
