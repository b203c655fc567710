#pragma once

#include <vector>

#include "BubbleShooterFramework/board/VectorHex.h"

namespace shooter {

class IBoard;
class IBubble;

// What a kind of bubble takes part in. The level model calls each on the bubbles that it finds on the board
// at the moment of the call.

class IHandleFlightEnd {
 public:
  virtual ~IHandleFlightEnd() = default;
  // The shot stands at the end of its path, and its cell is still to be chosen.
  virtual void OnFlightEnded(IBubble* bubble) = 0;
};

class IHandleInterruptBubbleLanding {
 public:
  virtual ~IHandleInterruptBubbleLanding() = default;
  // Before a shot is placed; false keeps it from landing, and it pops.
  virtual bool OnInterruptBubbleLanding(IBubble* landingBubble, VectorHex position) = 0;
};

class IHandleBubbleTouchBeforeActivation {
 public:
  virtual ~IHandleBubbleTouchBeforeActivation() = default;
  virtual void OnBubbleTouchBeforeActivation(IBubble* bubble) = 0;
  // Whether it goes by that. The game that plays itself asks before it shoots.
  virtual bool PopsWhenTouched() const { return true; }
};

class IHandleBubbleTouchAfterActivation {
 public:
  virtual ~IHandleBubbleTouchAfterActivation() = default;
  virtual void OnBubbleTouchAfterActivation(IBubble* bubble) = 0;
};

class IHandleBubbleLanded {
 public:
  virtual ~IHandleBubbleLanded() = default;
  virtual void OnBubbleLanded(IBubble* bubble) = 0;
};

class IHandleBubbleThrown {
 public:
  virtual ~IHandleBubbleThrown() = default;
  virtual void OnBubbleThrown(IBubble* bubble) = 0;
};

class IHandleBubblePop {
 public:
  virtual ~IHandleBubblePop() = default;
  virtual void OnBubblePopped(IBubble* bubble) = 0;
  virtual void OnBubblePopEnded(IBubble*) {}
};

class IHandleAdjacentBubbleScheduledToPop {
 public:
  virtual ~IHandleAdjacentBubbleScheduledToPop() = default;
  virtual void OnAdjacentBubbleScheduledToPop(IBubble* bubble, float delay) = 0;
};

class IHandlePreScrollInitialisation {
 public:
  virtual ~IHandlePreScrollInitialisation() = default;
  // The whole board is loaded, and about to be shown.
  virtual void OnPreScroll() = 0;
};

class IHandleTurnStart {
 public:
  virtual ~IHandleTurnStart() = default;
  virtual void OnTurnStart() = 0;
};

class IHandleBubbleActionAfterPoppingAll {
 public:
  virtual ~IHandleBubbleActionAfterPoppingAll() = default;
  // All that the shot has set off has popped.
  virtual void OnBubbleActionAfterPoppingAll() = 0;
};

class IHandleTurnEnd {
 public:
  virtual ~IHandleTurnEnd() = default;
  virtual void OnTurnEnd() = 0;
};

// A part of something that takes more than one cell.
class IConnectedBubble {
 public:
  virtual ~IConnectedBubble() = default;
  virtual std::vector<IBubble*> GetConnectedBubbles() const = 0;
};

// Sorts its own art in place of the board's order.
class IHandleZOrderOnBoard {
 public:
  virtual ~IHandleZOrderOnBoard() = default;
  virtual void HandleZOrderingOnBoard() = 0;
};

// A shot that never lands: activated when its flight starts, and the turn waits until it is done.
class IDontLandOnBoard {
 public:
  virtual ~IDontLandOnBoard() = default;
  virtual bool IsDone() const = 0;
  virtual void FinishedTrajectory() {}
};

// Hides itself while it is scrolled off the screen.
class IHandleOnOffScreen {
 public:
  virtual ~IHandleOnOffScreen() = default;
  virtual void HandleOnScreenEnter() = 0;
  virtual void HandleOnScreenExit() = 0;
};

// Told once, when its flight starts.
class INotifyWhenShot {
 public:
  virtual ~INotifyWhenShot() = default;
  virtual void NotifyShot() = 0;
};

class IRandomizable {
 public:
  virtual ~IRandomizable() = default;
  virtual void Randomize() = 0;
  virtual void Normalize() = 0;
};

// Looks after something on the board that is more than one bubble.
class IBubbleManager {
 public:
  virtual ~IBubbleManager() = default;
  // At the end of every landing.
  virtual void OnBubbleLandedOnBoard(IBubble* thrownBubble, IBubble* hitBubble, IBoard* board) = 0;
  virtual void OnUpdate(IBoard*) {}
};

// Its fall is a move in the game: the next turn waits for the end of it.
class IHoldTurnWhileFalling {
 public:
  virtual ~IHoldTurnWhileFalling() = default;
};

}  // namespace shooter
