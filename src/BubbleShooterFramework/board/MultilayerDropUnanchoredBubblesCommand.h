#pragma once

#include <vector>

#include "BubbleShooterFramework/board/VectorHex.h"

namespace shooter {

class BoardSnapshot;
class IBoard;

// Lets everything fall that no chain of bubbles ties to an anchor or to the first row. Bubbles in one cell
// hold on to each other. One that is about to pop holds nothing any more, unless it touches an anchor itself.
class MultilayerDropUnanchoredBubblesCommand {
 public:
  void Execute(const IBoard& board, int firstRowIndex);

 private:
  enum Mark : unsigned char { kOccupied = 1, kStays = 2, kAnchored = 4 };

  unsigned char& At(VectorHex position) { return marks_[position.Col() + position.Row() * colCount_]; }
  void MarkBubbles(const BoardSnapshot& bubbles, int firstRowIndex);
  void Spread(const IBoard& board);
  void PushNeighbors(const IBoard& board, VectorHex position, Mark wanted);
  void Drop(const BoardSnapshot& bubbles);

  int colCount_ = 0;
  std::vector<unsigned char> marks_;  // By cell.
  std::vector<VectorHex> anchors_;
  std::vector<VectorHex> frontier_;
};

}  // namespace shooter
