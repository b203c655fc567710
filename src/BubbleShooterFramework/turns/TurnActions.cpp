// The actions of a level's turns. Who starts something that ends with an event listens before he starts it.

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"
#include "engine/base/Log.h"

namespace shooter {

// --- what is done at once ---

class BubbleShooterDropAllBubbles : public InstantAction {
  void Do() override { Shooter().DropAllBubbles(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterDropAllBubbles);

class BubbleShooterSetInput : public InstantAction {
 public:
  void Fields(engine::Fields& f) override { f("enable", enable); }
  void Do() override { Shooter().SetInputEnabled(enable); }

 private:
  bool enable = true;
};
ENGINE_GRAPH_ACTION(BubbleShooterSetInput);

class BubbleShooterGenerateNextBubble : public InstantAction {
 public:
  void Fields(engine::Fields& f) override { f("playAnimation", playAnimation); }
  void Do() override {
    BubbleQueue& queue = *Shooter().GetBubbleQueue();
    // IsRunningOut is asked first and keeps GenerateNextBubble from being called when it is true,
    // so hasNew is false then, as well as when the queue makes no bubble.
    const bool hasNew = !queue.IsRunningOut() && queue.GenerateNextBubble();
    // Without a new bubble the others still move up.
    const bool moves = hasNew || std::ssize(queue.Bubbles()) < queue.size;
    // With a size of 3, two bubbles left and nothing new, moves is true and the sequence plays;
    // with three bubbles and nothing new it is false and the queue stays still.
    if (playAnimation && moves) queue.PlayNextBubbleSequence();
    if (!playAnimation && hasNew) queue.Reposition();
  }

 private:
  bool playAnimation = true;
};
ENGINE_GRAPH_ACTION(BubbleShooterGenerateNextBubble);

class BubbleShooterReplaceInvalidBubblesOnQueue : public InstantAction {
  void Do() override { Shooter().GetBubbleQueue()->ReplaceInvalidBubblesOnQueue(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterReplaceInvalidBubblesOnQueue);

// --- what ends with an event of the shooter ---

class BubbleShooterIntro : public BubbleShooterAction {
 public:
  void Enter() override {
    Listen(Shooter(), Shooter().IntroEvent, [this] { Finish(); });
    Shooter().Intro();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterIntro);

// A turn without a shot never starts: noBubblesEvent leads the graph elsewhere before StartTurn is
// called.
class BubbleShooterTurnStart : public BubbleShooterAction {
 public:
  void Fields(engine::Fields& f) override { f("noBubblesEvent", noBubblesEvent); }
  void Enter() override {
    const BubbleQueue& queue = *Shooter().GetBubbleQueue();
    // Shots that the queue has no colour for can't be shot either.
    if (queue.BubbleCount() < 1 || !queue.ActiveBubble()) return End(noBubblesEvent);
    Listen(Shooter(), Shooter().TurnStartEvent, [this] { Finish(); });
    Shooter().StartTurn();
  }

 private:
  std::string noBubblesEvent;
};
ENGINE_GRAPH_ACTION(BubbleShooterTurnStart);

class BubbleShooterTurnEnd : public BubbleShooterAction {
 public:
  void Enter() override {
    Listen(Shooter(), Shooter().TurnEndEvent, [this] { Finish(); });
    Shooter().EndTurn();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterTurnEnd);

class BubbleShooterWin : public BubbleShooterAction {
 public:
  void Enter() override {
    // GameOverEvent tells of both outcomes, so a loss reported meanwhile leaves this action
    // waiting for the win.
    Listen(Shooter(), Shooter().GameOverEvent, [this](bool didWin) {
      if (didWin) Finish();
    });
    Shooter().Win();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterWin);

class BubbleShooterLose : public BubbleShooterAction {
 public:
  void Enter() override {
    // The mirror of BubbleShooterWin: false is the awaited outcome here, and a reported win
    // doesn't finish the action.
    Listen(Shooter(), Shooter().GameOverEvent, [this](bool didWin) {
      if (!didWin) Finish();
    });
    Shooter().Lose();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterLose);

// Starts nothing itself and waits for as long as no second chance comes.
class BubbleShooterListenToSecondChanceEvent : public EndingAction {
 public:
  void Enter() override {
    Listen(Shooter(), Shooter().SecondChanceEvent, [this] { End(); });
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterListenToSecondChanceEvent);

// --- the shot ---

class BubbleShooterListenToBubbleThrownEvent : public EndingAction {
 public:
  void Enter() override {
    BubbleLauncher& launcher = *Shooter().GetBubbleLauncher();
    Listen(launcher, launcher.BubbleThrownEvent, [this](IBubble*) { End(); });
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterListenToBubbleThrownEvent);

// The shooter has dealt with the landing by then. Goes on, too, when the shot was lost on its way.
class BubbleShooterListenToBubbleLandedEvent : public EndingAction {
 public:
  void Enter() override {
    BubbleLauncher& launcher = *Shooter().GetBubbleLauncher();
    // Set at each entry and not left to its initial value, so that a flight seen during an earlier
    // entry doesn't count.
    hasFlown_ = launcher.IsShooting();
    Listen(launcher, launcher.BubbleLandedEvent, [this](IBubble*, IBubble*) { End(); });
  }
  void Update() override {
    const BubbleLauncher& launcher = *Shooter().GetBubbleLauncher();
    // A shot of the kind that doesn't land is not lost;
    // BubbleShooterListenToNonLandingBubbleDoneEvent waits for those. Without any last shot the
    // cast gives null, which counts as lost.
    const bool isLost = !launcher.IsShooting() && !dynamic_cast<IDontLandOnBoard*>(launcher.LastBubbleShot());
    // Only a flight that was seen can be lost. Not shooting on the first frame goes on waiting,
    // shooting on the second sets hasFlown_, and not shooting on the third ends the action without
    // BubbleLandedEvent.
    if (hasFlown_ && isLost) return End();
    hasFlown_ |= launcher.IsShooting();
  }

 private:
  bool hasFlown_ = false;
};
ENGINE_GRAPH_ACTION(BubbleShooterListenToBubbleLandedEvent);

// Finishes without its event for a shot that lands.
class BubbleShooterListenToNonLandingBubbleDoneEvent : public EndingAction {
 public:
  void Enter() override {
    // Kept from here on, so that a later shot can't take its place while this one is awaited.
    shot_ = Shooter().GetBubbleLauncher()->LastBubbleShot();
    if (!shot_) engine::Log::Error("what!");
    // Null fails the cast too, so a missing shot finishes like one that lands. Past this line the
    // shot is known to be an IDontLandOnBoard.
    if (!dynamic_cast<IDontLandOnBoard*>(shot_.Get())) return Finish();
    // The shot may be done already; then the action ends without waiting for a frame.
    Update();
  }
  void Update() override {
    const bool isGone = !shot_ || !shot_->GetGameObject().IsActive();
    // isGone has to come first: the cast dereferences the shot, which may have been destroyed
    // since Enter.
    if (isGone || dynamic_cast<IDontLandOnBoard&>(*shot_).IsDone()) End();
  }

 private:
  engine::Ref<IBubble> shot_;
};
ENGINE_GRAPH_ACTION(BubbleShooterListenToNonLandingBubbleDoneEvent);

// --- waits ---

class BubbleShooterListenToPoppingDoneEvent : public WaitingAction {
  bool IsOver() override { return !Shooter().BubblesArePopping(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterListenToPoppingDoneEvent);

// Holds the turn back while the board has any lock: of several, the last one has to go before the
// graph moves on.
class BubbleShooterWaitForSpecialBubbleActions : public WaitingAction {
  bool IsOver() override { return Shooter().Board->TurnLocks.empty(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterWaitForSpecialBubbleActions);

class BubbleShooterWaitForJiggleToEnd : public WaitingAction {
  bool IsOver() override { return !Shooter().CurrentlyJiggling(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterWaitForJiggleToEnd);

class BubbleShooterWaitForBubblesToEndDropping : public WaitingAction {
  bool IsOver() override { return !Shooter().BubblesAreDropping(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterWaitForBubblesToEndDropping);

class BubbleShooterWaitForQueueAnim : public WaitingAction {
  bool IsOver() override { return !Shooter().GetBubbleQueue()->IsAnimating(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterWaitForQueueAnim);

class BubbleShooterListenToGameWonEvent : public WaitingAction {
  // No event is listened to here; the shooter is asked. The question is whether the win is
  // certain, a different one from the IsGameWon that BubbleShooterIsGameWon asks.
  bool IsOver() override { return Shooter().IsWinCertain(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterListenToGameWonEvent);

// --- decisions ---

class BubbleShooterIsGameWon : public DecidingAction {
  bool Decide() override { return Shooter().IsGameWon(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterIsGameWon);

class BubbleShooterIsGameOver : public DecidingAction {
  // True for either end, so a graph that must tell a win from a loss has to ask once more. For the
  // win it is enough that it is certain.
  bool Decide() override { return Shooter().IsGameLost() || Shooter().IsWinCertain(); }
};
ENGINE_GRAPH_ACTION(BubbleShooterIsGameOver);

}  // namespace shooter
