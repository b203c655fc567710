/*
 * Finds the bubbles that have lost their hold by a flood fill over the cells, then drops them.
 * Execute sizes the marks for the board, takes one snapshot of its bubbles and runs MarkBubbles,
 * Spread and Drop in that order, each building on the marks left by the one before. Bubbles in one
 * cell share one mark, so they are tied or loose together.
 */
#include "BubbleShooterFramework/board/MultilayerDropUnanchoredBubblesCommand.h"

#include "BubbleShooterFramework/board/BoardSnapshot.h"

namespace shooter {

void MultilayerDropUnanchoredBubblesCommand::Execute(const IBoard& board, int firstRowIndex) {
  colCount_ = board.ColCount();
  marks_.assign(static_cast<std::size_t>(colCount_) * board.RowCount(), 0);
  const BoardSnapshot bubbles(board);
  MarkBubbles(bubbles, firstRowIndex);
  Spread(board);
  Drop(bubbles);
}

void MultilayerDropUnanchoredBubblesCommand::MarkBubbles(const BoardSnapshot& bubbles, int firstRowIndex) {
  anchors_.clear();
  for (IBubble* bubble : bubbles) {
    const VectorHex position = bubble->Position();
    unsigned char& mark = At(position);
    mark |= kOccupied;
    if (bubble->IsScheduledToPop()) continue;
    mark |= kStays;
    // A cell with two anchoring bubbles enters the list once, since the first has already set
    // kAnchored.
    if (mark & kAnchored || !(bubble->IsAnchor() || position.Row() == firstRowIndex)) continue;
    mark |= kAnchored;
    anchors_.push_back(position);
  }
}

void MultilayerDropUnanchoredBubblesCommand::Spread(const IBoard& board) {
  // Next to an anchor even a cell whose bubbles are about to pop holds on; further away it doesn't.
  for (VectorHex anchor : anchors_) PushNeighbors(board, anchor, kOccupied);
  while (!frontier_.empty()) {
    const VectorHex position = frontier_.back();
    frontier_.pop_back();
    PushNeighbors(board, position, kStays);
  }
}

void MultilayerDropUnanchoredBubblesCommand::PushNeighbors(const IBoard& board, VectorHex position,
                                                           Mark wanted) {
  for (VectorHex neighbor : position.GetNeighbors()) {
    if (!board.IsValidGridPosition(neighbor) || neighbor.Row() >= board.RowCount()) continue;
    unsigned char& mark = At(neighbor);
    // kAnchored also serves as the visited mark, so no cell enters the frontier twice and the fill
    // ends.
    if (mark & kAnchored || !(mark & wanted)) continue;
    mark |= kAnchored;
    frontier_.push_back(neighbor);
  }
}

void MultilayerDropUnanchoredBubblesCommand::Drop(const BoardSnapshot& bubbles) {
  // Who hears of a drop may run this command again, so the marks count only until the first bubble falls.
  struct Falling {
    IBubble* bubble;
    bool isQuiet;
  };
  std::vector<Falling> falling;
  for (std::size_t i = 0; i < bubbles.size(); ++i)
    if (!bubbles[i]->IsLeaving() && !(At(bubbles[i]->Position()) & kAnchored))
      falling.push_back({bubbles[i], i % 3 != 0});

  constexpr std::size_t kMostLoud = 15;
  constexpr float kQuiet = 0.1f;
  for (const auto& [bubble, isQuiet] : falling) {
    if (bubble->IsLeaving()) continue;
    // With 16 falling, those whose snapshot index isn't a multiple of 3 are turned down to 0.1;
    // with 15, each keeps its volume.
    if (isQuiet && falling.size() > kMostLoud) bubble->popSfxVolume = kQuiet;
    bubble->Drop();
  }
}

}  // namespace shooter
