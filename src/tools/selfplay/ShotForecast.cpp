/*
 * Plays a shot through on a copy of the board's cells and reports which bubbles would go. The
 * constructor records the board once; each prediction starts from a fresh copy, lets the shot
 * touch, match and go off, and then drops what has lost its hold. The steps share that copy and
 * the outcome, so they work only within a prediction. Bubbles are borrowed from the board and
 * never changed, so they must outlive the forecast. A cell is emptied before its effects spread,
 * which is what brings chains to an end.
 */
#include "tools/selfplay/ShotForecast.h"

#include <algorithm>
#include <utility>

#include "BubbleShooterFramework/board/BubbleSearch.h"
#include "BubbleShooterFramework/bubbles/BlastBubble.h"
#include "BubbleShooterFramework/bubbles/RidingBubble.h"
#include "BubbleShooterFramework/kinds/RetractableSpikeBubble.h"
#include "rules/blasts/ZapBubbles.h"
#include "rules/bubbles/LillyPadBubble.h"
#include "rules/supers/SuperBubbles.h"

namespace game {

using shooter::BubbleColorMask;
using shooter::BubbleType;
using shooter::IBubble;
using shooter::VectorHex;

namespace {

// A riding bubble that shields is stored as a cover instead, so that it takes a blast in place of
// the bubble below.
bool IsRider(const IBubble& bubble) {
  const auto* riding = dynamic_cast<const shooter::RidingBubble*>(&bubble);
  return riding && !riding->IsShield();
}

// An open pod is on the upper layer, but matches like any bubble.
bool FillsItsCell(const IBubble& bubble) {
  return bubble.Layer() == 0 || bubble.GetBubbleType() == BubbleType::DuplicatorBubble;
}

}  // namespace

bool ShotForecast::Spot::IsOfType(BubbleType type) const {
  return bubble && bubble->GetBubbleType() == type;
}

ShotForecast::ShotForecast(const shooter::IBoard& board, int firstRowIndex)
    : grid_(board), colCount_(board.ColCount()), lastRow_(board.LastOccupiedRow()) {
  constexpr int kRowsBelow = 2;  // Where shots may land.
  // Cells lie row by row. With 11 columns and a last row of 7 there are 11 * 10 = 110 of them,
  // rows 0 to 9.
  board_.resize(static_cast<std::size_t>(colCount_) * (lastRow_ + 1 + kRowsBelow));
  // The whole first row holds by itself. Cells of it that are empty do no harm, since the search
  // for what hangs free passes over them.
  for (int col = 0; col < colCount_; ++col)
    anchors_.push_back(VectorHex::FromColumnRowCoordinates(col, firstRowIndex));
  for (const IBubble* bubble : board.Cells()) {
    if (bubble->IsLeaving()) continue;
    Spot& spot = board_[bubble->Position().Col() + bubble->Position().Row() * colCount_];
    // A pad only marks its cell, so the bubble it carries keeps its own place there.
    if (dynamic_cast<const LillyPadHalf*>(bubble)) {
      spot.isOnPad = true;
      continue;
    }
    (FillsItsCell(*bubble) ? spot.bubble : IsRider(*bubble) ? spot.rider : spot.cover) = bubble;
    if (FillsItsCell(*bubble)) spot.color = bubble->GetBubbleColorMask();
    if (bubble->IsAnchor()) anchors_.push_back(bubble->Position());
  }
}

ShotForecast::Spot* ShotForecast::At(VectorHex cell) {
  // Odd rows are one cell shorter: of 11 columns they use 0 to 9. Outside cells get an index past
  // the end and so come back as null.
  const bool isInside = cell.Row() >= 0 && cell.Col() >= 0 && cell.Col() < colCount_ - (cell.Row() & 1);
  const std::size_t index = isInside ? cell.Col() + cell.Row() * colCount_ : spots_.size();
  return index < spots_.size() ? &spots_[index] : nullptr;
}

// Emptiness is checked just before each visit, so a neighbor that an earlier visit cleared is
// passed over. Visitors may clear cells freely, as the cells themselves never move during a
// prediction.
template <class Visit>
void ShotForecast::ForEachNeighbor(VectorHex cell, Visit visit) {
  for (VectorHex neighbor : cell.GetNeighbors())
    if (Spot* spot = At(neighbor); spot && !spot->IsEmpty()) visit(neighbor, *spot);
}

// The order matters: a touch can recolor a wildcard, which then counts for the match, and bubbles
// fall only after all effects are through. A landing outside the known cells gives an empty
// outcome.
ShotForecast::Outcome ShotForecast::Predict(VectorHex landing, const IBubble& shot) {
  spots_ = board_;
  outcome_ = {};
  Spot* place = At(landing);
  if (!place) return outcome_;
  *place = {&shot, nullptr, shot.GetBubbleColorMask(), nullptr, place->isOnPad};

  TouchBeforeActivation(landing);
  // A burst set off by the touch may have taken the shot along, and then there is no group to look
  // for.
  const Cells group = place->bubble ? FindGroup(landing) : Cells();
  if (group.size() >= shooter::kSmallestMatch) Match(group);
  GoOff(shot, landing);
  TouchAfterActivation(landing);
  DropWhatHangsFree();
  outcome_.groupSize = group.size();
  // The shot is taken out only after the fall, so that even a shot that clears nothing but itself
  // has the board checked for loose bubbles.
  outcome_.isShotGone = std::erase(outcome_.cleared, &shot) > 0;
  return std::move(outcome_);
}

ShotForecast::Outcome ShotForecast::PredictPassing(std::span<const VectorHex> struck) {
  spots_ = board_;
  outcome_ = {.isShotGone = true};
  StrikeMarked(struck);
  DropWhatHangsFree();
  return std::move(outcome_);
}

// What holds together by its colour; a bubble without one goes by its type.
ShotForecast::Cells ShotForecast::FindGroup(VectorHex cell) {
  const Spot first = *At(cell);
  auto fits = [&](const Spot& spot) {
    if (!spot.CanPop()) return false;
    if (HasColor(first.color)) return IsColor(spot.color, first.color);
    return spot.bubble->GetBubbleType() == first.bubble->GetBubbleType();
  };
  Cells group{cell};
  // The group is its own queue: cells added at the end are visited in turn, until no neighbor fits
  // any more. The first cell belongs to it without a test.
  for (std::size_t next = 0; next < group.size(); ++next)
    ForEachNeighbor(VectorHex(group[next]), [&](VectorHex neighbor, const Spot& spot) {
      if (fits(spot) && std::ranges::find(group, neighbor) == group.end()) group.push_back(neighbor);
    });
  return group;
}

// --- what the kinds do ---

void ShotForecast::TouchBeforeActivation(VectorHex landing) {
  // Kept before the loop, because a burst can empty the landing cell and reset its color.
  const BubbleColorMask color = At(landing)->color;
  ForEachNeighbor(landing, [&](VectorHex neighbor, Spot& spot) {
    const auto* touched = dynamic_cast<const shooter::IHandleBubbleTouchBeforeActivation*>(spot.bubble);
    if (!spot.CanPop() || !touched) return;
    if (spot.IsOfType(BubbleType::WildcardBubble) && IsSingleColor(color)) spot.color = color;
    if (!touched->PopsWhenTouched()) return;
    if (spot.IsOfType(BubbleType::GlassBubble)) {
      Match(FindGroup(neighbor));
    } else if (spot.IsOfType(BubbleType::RainbowBubble)) {
      BurstRainbow(neighbor);
    } else {
      Blast(neighbor);
    }
  });
}

// Popped first, so that nothing it sets off can reach it again. Neighbors with a color take their
// whole group along, even a group of one or two; the others are blasted.
void ShotForecast::BurstRainbow(VectorHex cell) {
  Pop(cell);
  ForEachNeighbor(cell, [&](VectorHex beside, const Spot& next) {
    if (HasColor(next.color) && next.CanPop()) {
      Match(FindGroup(beside));
    } else {
      Blast(beside);
    }
  });
}

void ShotForecast::TouchAfterActivation(VectorHex landing) {
  ForEachNeighbor(landing, [&](VectorHex neighbor, Spot& spot) {
    const auto* spikes = dynamic_cast<const shooter::RetractableSpikeBubble*>(spot.bubble);
    if (spot.cover) {
      // A spawner takes its parent along.
      if (spot.cover->GetBubbleType() == BubbleType::BubbleSpawnerBubble) Pop(neighbor);
      Clear(spot.cover);
    } else if (dynamic_cast<const shooter::BlastBubble*>(spot.bubble)) {
      Blast(neighbor);
    } else if ((spikes && spikes->IsOn()) || spot.IsOfType(BubbleType::SpikeBubble)) {
      // The spikes stay and the shot goes. If it has gone already, this does nothing.
      Pop(landing);
    }
  });
}

void ShotForecast::GoOff(const IBubble& shot, VectorHex landing) {
  if (shot.GetBubbleType() == BubbleType::RainbowBubble) return BurstRainbow(landing);
  Cells struck;
  if (const auto* zap = dynamic_cast<const ZapBubble*>(&shot)) {
    // The reach is worked out on the real board, without what this shot has cleared so far.
    for (const ZapBubble::Step& step : zap->Reach(grid_, landing)) struck.push_back(step.cell);
  } else if (const auto* super = dynamic_cast<const BaseSuperBubble*>(&shot)) {
    for (const StruckCell& each : super->CellsStruckFrom(landing)) struck.push_back(each.cell);
  } else {
    return;
  }
  // Only zaps and supers come this far. They leave their cell before the strike, so they are not
  // counted as marked.
  Pop(landing);
  StrikeMarked(struck);
}

void ShotForecast::StrikeMarked(std::span<const VectorHex> cells) {
  // Counted before anything is struck, since a chain from the first cell could empty the later
  // ones.
  for (VectorHex cell : cells)
    if (const Spot* spot = At(cell)) outcome_.marked += !spot->IsEmpty();
  Strike(cells);
}

void ShotForecast::Strike(std::span<const VectorHex> cells) {
  for (VectorHex cell : cells)
    if (At(cell)) Blast(cell);
}

// Takes the pointer by reference and nulls it, so a bubble enters the list once however often its
// cell is hit.
void ShotForecast::Clear(const IBubble*& bubble) {
  if (bubble) outcome_.cleared.push_back(std::exchange(bubble, nullptr));
}

void ShotForecast::Pop(VectorHex cell) {
  Spot& spot = *At(cell);
  Clear(spot.bubble);
  Clear(spot.rider);
  spot.color = BubbleColorMask::colorless;
}

void ShotForecast::Match(const Cells& group) {
  // The whole group goes before its neighbors react, so its members are not taken for bystanders.
  for (VectorHex cell : group) Pop(cell);
  for (VectorHex cell : group)
    ForEachNeighbor(cell, [&](VectorHex neighbor, Spot& spot) {
      if (spot.cover && spot.cover->GoesByMatchBeside()) Clear(spot.cover);
      if (spot.bubble && spot.bubble->GoesByMatchBeside()) Blast(neighbor);
    });
}

void ShotForecast::Blast(VectorHex cell) {
  Spot& spot = *At(cell);
  // A cover uses up the blast: the bubble below needs a second one.
  if (spot.cover) return Clear(spot.cover);
  if (!spot.CanPop()) return;
  // Refers to the bubble itself, since popping nulls the cell's pointer. Two blasts within each
  // other's reach end here too, as the first is gone when the second strikes back.
  const IBubble& bubble = *spot.bubble;
  Pop(cell);
  SetOff(bubble, cell);
}

void ShotForecast::SetOff(const IBubble& bubble, VectorHex cell) {
  Cells reach;
  if (const auto* blast = dynamic_cast<const shooter::BlastBubble*>(&bubble)) {
    reach = blast->CellsInReach();
  } else if (bubble.GetBubbleType() == BubbleType::RainbowRockBubble) {
    ForEachNeighbor(cell, [&](VectorHex neighbor, const Spot& spot) {
      if (spot.IsOfType(BubbleType::RainbowRockBubble)) reach.push_back(neighbor);
      if (HasColor(spot.color) && spot.CanPop()) Match(FindGroup(neighbor));
    });
  }
  Strike(reach);
}

// Spreads from the anchors over filled cells and pads, and clears the rest. An anchor that was
// itself cleared holds nothing, unless its cell is on a pad. Without a cleared bubble nothing can
// have come loose.
void ShotForecast::DropWhatHangsFree() {
  if (outcome_.cleared.empty()) return;
  std::vector<char> isHeld(spots_.size());
  Cells frontier;
  auto hold = [&](VectorHex cell) {
    const Spot* spot = At(cell);
    if (!spot || (spot->IsEmpty() && !spot->isOnPad)) return;
    // Marks the cell and leaves if it was marked before, so each cell is spread from once.
    if (std::exchange(isHeld[spot - spots_.data()], true)) return;
    frontier.push_back(cell);
  };
  for (VectorHex cell : anchors_) hold(cell);
  while (!frontier.empty()) {
    const VectorHex cell = frontier.back();
    frontier.pop_back();
    for (VectorHex neighbor : cell.GetNeighbors()) hold(neighbor);
  }
  for (std::size_t i = 0; i < spots_.size(); ++i) {
    if (isHeld[i]) continue;
    Clear(spots_[i].bubble);
    Clear(spots_[i].cover);
    Clear(spots_[i].rider);
  }
}

}  // namespace game
