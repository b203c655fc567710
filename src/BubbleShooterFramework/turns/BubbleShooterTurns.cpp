// What frames every turn and ends the level.

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "content/constants/GameConstants.h"
#include "engine/base/Log.h"

namespace shooter {

using engine::Routine;
using game::GameConstants;
using game::LogIt;

// The default sequences end at once; the co_return is what makes them coroutines that can be
// awaited.
Routine BubbleShooter::StartTurnSequence() {
  co_return;
}
Routine BubbleShooter::EndTurnSequence() {
  co_return;
}
Routine BubbleShooter::WinSequence() {
  co_return;
}
Routine BubbleShooter::LoseSequence() {
  co_return;
}

Routine BubbleShooter::StartTurnRoutine() {
  co_await StartTurnSequence();
  // Raised before the handlers run, so in the first turn they read 1.
  ++TurnCount;
  BoardSnapshot(*Board).Tell<IHandleTurnStart>([](auto& handler) { handler.OnTurnStart(); });
  // Comes after the handlers, which may have taken away what other bubbles hung from, and before
  // the event, so listeners find those already falling.
  DropUnanchoredBubbles();
  TurnStartEvent();
}

Routine BubbleShooter::EndTurnRoutine() {
  co_await EndTurnSequence();
  BoardSnapshot(*Board).Tell<IHandleTurnEnd>([](auto& handler) { handler.OnTurnEnd(); });
  DropUnanchoredBubbles();
  TurnEndEvent();
}

bool BubbleShooter::IsGameWon() const {
  return isWinCheatActivated || Board->GetSize() == 0;
}

bool BubbleShooter::IsGameLost() const {
  return bubbleQueue_->BubbleCount() < 1;
}

void BubbleShooter::Win() {
  // Goes out at once, while GameOverEvent waits for WinSequence to end.
  WinEventStart();
  StartRoutine(WinRoutine());
}

Routine BubbleShooter::WinRoutine() {
  co_await WinSequence();
  // Set before the event, so its listeners already see the game as over.
  GameIsOver = true;
  GameOverEvent(true);
}

Routine BubbleShooter::LoseRoutine() {
  co_await LoseSequence();
  GameIsOver = true;
  GameOverEvent(false);
}

void BubbleShooter::SecondChance(std::optional<int> shots) {
  if (!shots) shots = GameConstants::TryGetInt(GameConstants::Keys::SecondChanceBubblesGiven);
  if (!shots) LogIt::Error("BubbleShooter", "Failed to get SecondChanceBubblesGiven");
  // The caller's number comes first, then the constant, then 5.
  const int bubbles = shots.value_or(5);
  BubbleQueue& queue = *bubbleQueue_;
  queue.SetBubbleCount(bubbles);
  // Fills the queue only as far as it shows bubbles: with a size of 3 and 5 shots it stops at 3.
  auto hasRoom = [&] { return std::ssize(queue.Bubbles()) < std::min(queue.size, bubbles); };
  while (hasRoom()) {
    if (queue.GenerateNextBubble()) continue;
    engine::Log::Error("There was a problem generating all the bubbles needed for the second chance!");
    // Without this a queue that can't make a bubble would keep the loop going forever.
    break;
  }
  queue.Reposition();
  GameIsOver = false;
  DispatchSecondChance();
}

}  // namespace shooter
