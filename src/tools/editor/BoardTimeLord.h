#pragma once

#include <optional>
#include <vector>

#include "BubbleShooterFramework/board/BoardMemento.h"
#include "BubbleShooterFramework/board/IBoard.h"

namespace game {

// The level editor's undo history: snapshots of the whole board, and the one that it shows. The settings of
// the randomizers are no part of it.
class BoardTimeLord {
 public:
  // Both outlive it. The board as it stands is the first snapshot.
  BoardTimeLord(shooter::IBoard& board, const shooter::IBubbleDatabase& bubbleDatabase);

  // After each edit; what could have been redone is gone.
  void TakeSnapshot();
  void Undo();
  void Redo();
  // Forgets all but the board as it stands.
  void Reset();

  std::optional<int> CurrentIndex() const { return currentIndex_; }
  int Count() const { return static_cast<int>(_mementoStack.size()); }

 private:
  void MoveBy(int steps);

  std::vector<shooter::BoardMemento> _mementoStack;
  std::optional<int> currentIndex_;
  shooter::IBoard& _board;
  const shooter::IBubbleDatabase& _bubbleDatabase;
};

}  // namespace game
