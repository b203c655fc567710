#pragma once

#include <span>
#include <vector>

#include "BubbleShooterFramework/board/IBoard.h"

namespace game {

// The board as a practised player sees it: tells what a shot would bring before it is made. Knows how the
// kinds of bubbles act on each other and what falls then, but nothing that is left to chance.
class ShotForecast {
 public:
  struct Outcome {
    std::vector<const shooter::IBubble*> cleared;  // Without the shot itself.
    bool isShotGone = false;
    std::size_t groupSize = 0;  // How many hold together with a shot that stays, itself included.
    int marked = 0;             // Filled cells that a zap or a super strikes by itself.
  };

  ShotForecast(const shooter::IBoard& board, int firstRowIndex);

  Outcome Predict(shooter::VectorHex landing, const shooter::IBubble& shot);
  // Of a shot that lands nowhere, but strikes these cells on its way.
  Outcome PredictPassing(std::span<const shooter::VectorHex> struck);
  int LastRow() const { return lastRow_; }

 private:
  struct Spot {
    const shooter::IBubble* bubble = nullptr;
    const shooter::IBubble* cover = nullptr;  // What shares the cell with it.
    shooter::BubbleColorMask color = shooter::BubbleColorMask::colorless;
    const shooter::IBubble* rider = nullptr;  // Shares the cell, shields nothing, and goes with the bubble.
    // A pad neither stops a shot nor shields what it carries, but what hangs from it stays.
    bool isOnPad = false;

    bool IsEmpty() const { return !bubble && !cover && !rider; }
    bool IsOfType(shooter::BubbleType type) const;
    bool CanPop() const { return bubble && bubble->IsPoppable(); }
  };
  using Cells = std::vector<shooter::VectorHex>;

  Spot* At(shooter::VectorHex cell);
  template <class Visit>
  void ForEachNeighbor(shooter::VectorHex cell, Visit visit);
  Cells FindGroup(shooter::VectorHex cell);

  void TouchBeforeActivation(shooter::VectorHex landing);
  void TouchAfterActivation(shooter::VectorHex landing);
  // What a booster or a super does where it lands.
  void GoOff(const shooter::IBubble& shot, shooter::VectorHex landing);
  void StrikeMarked(std::span<const shooter::VectorHex> cells);
  void Strike(std::span<const shooter::VectorHex> cells);
  void BurstRainbow(shooter::VectorHex cell);
  void Clear(const shooter::IBubble*& bubble);
  void Pop(shooter::VectorHex cell);
  void Match(const Cells& group);
  void Blast(shooter::VectorHex cell);
  void SetOff(const shooter::IBubble& bubble, shooter::VectorHex cell);
  void DropWhatHangsFree();

  const shooter::IBoard& grid_;
  int colCount_;
  Cells anchors_;            // What is in these holds by itself.
  int lastRow_;              // The lowest one with a bubble.
  std::vector<Spot> board_;  // By cell, as it is.
  std::vector<Spot> spots_;  // As it becomes.
  Outcome outcome_;
};

}  // namespace game
