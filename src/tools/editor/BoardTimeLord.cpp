/*
 * Keeps mementos of the board in a list, with an index to the one that is shown. Undo and Redo
 * move the index and load the memento found there. The constructor and Reset both end in a
 * snapshot, so the index has a value whenever MoveBy reads it.
 */
#include "tools/editor/BoardTimeLord.h"

#include "foundation/logging/LogIt.h"

namespace game {

BoardTimeLord::BoardTimeLord(shooter::IBoard& board, const shooter::IBubbleDatabase& bubbleDatabase)
    : _board(board), _bubbleDatabase(bubbleDatabase) {
  TakeSnapshot();
}

void BoardTimeLord::TakeSnapshot() {
  // With four snapshots and the index at 1, only 0 and 1 are kept, and the new one becomes 2.
  if (currentIndex_) _mementoStack.resize(*currentIndex_ + 1);
  _mementoStack.push_back(_board.CreateMemento());
  currentIndex_ = currentIndex_.value_or(-1) + 1;
  if (currentIndex_ != Count() - 1) LogIt::Error("BoardTimeLord", "Index Mismatch");
}

void BoardTimeLord::Undo() {
  MoveBy(-1);
}

void BoardTimeLord::Redo() {
  MoveBy(1);
}

void BoardTimeLord::Reset() {
  currentIndex_.reset();
  _mementoStack.clear();
  TakeSnapshot();
}

void BoardTimeLord::MoveBy(int steps) {
  const int index = *currentIndex_ + steps;
  if (index < 0 || index >= Count()) return;
  currentIndex_ = index;
  _board.LoadMemento(_mementoStack[index], _bubbleDatabase);
}

}  // namespace game
