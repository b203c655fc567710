// From the end of a flight until the board is still again.

#include "BubbleShooterFramework/board/BoardSnapshot.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/base/Log.h"
#include "engine/objects/World.h"

namespace shooter {

using engine::Vec2;
using engine::Vec3;
using game::LogIt;

namespace {

Vec2 PlaceOf(const IBubble& bubble) {
  return bubble.GetGameObject().transform.Position();
}

}  // namespace

// Each neighbour's snapshot is built when its turn comes, so what a handler changes in one cell is
// seen in the cells after it. Cells beyond the edge are skipped.
template <class Capability, class Call>
void BubbleShooter::TellNeighbors(VectorHex position, Call call) const {
  for (VectorHex neighbor : position.GetNeighbors())
    if (Board->IsValidGridPosition(neighbor)) BoardSnapshot(*Board, neighbor).Tell<Capability>(call);
}

// --- landing ---

void BubbleShooter::OnBubbleLauncherFinishedThrow(IBubble* thrownBubble, IBubble* hitBubble) {
  // Taken away in its flight.
  if (!thrownBubble->GetGameObject().IsActive()) return;
  // The whole board hears of this before a cell is sought, so changes made by the handlers count
  // in the search.
  BoardSnapshot(*Board).Tell<IHandleFlightEnd>([&](auto& handler) { handler.OnFlightEnded(thrownBubble); });
  VectorHex cell;
  // The veto is asked only once there is a cell; without one, or with a veto, the shot pops where
  // it is.
  if (!FindLandingCell(*thrownBubble, hitBubble, cell) || IsLandingVetoed(*thrownBubble, cell))
    return PopLostShot(*thrownBubble);

  // The shot takes its cell before it activates, so the neighbours' handlers and Activate itself
  // find it on the board.
  Board->SetCell(cell, thrownBubble, thrownBubble->Layer());
  TellNeighbors<IHandleBubbleTouchBeforeActivation>(
      cell, [&](auto& handler) { handler.OnBubbleTouchBeforeActivation(thrownBubble); });
  // A neighbour's handler may already have made the shot pop or fall, and then it isn't activated.
  // The handlers for the time after activation are called all the same.
  if (!thrownBubble->IsLeaving()) thrownBubble->Activate();
  TellNeighbors<IHandleBubbleTouchAfterActivation>(
      cell, [&](auto& handler) { handler.OnBubbleTouchAfterActivation(thrownBubble); });
  for (IBubble* bubble : GetBubblesToJiggle(cell.Col(), cell.Row())) StartRoutine(Jiggle(bubble, cell));
  BoardSnapshot(*Board).Tell<IHandleBubbleLanded>(
      [&](auto& handler) { handler.OnBubbleLanded(thrownBubble); });
  for (const auto& manager : bubbleManagers_)
    manager->OnBubbleLandedOnBoard(thrownBubble, hitBubble, Board.Get());
}

// False for a shot that has nowhere to go.
bool BubbleShooter::FindLandingCell(IBubble& thrownBubble, IBubble* hitBubble, VectorHex& cell) const {
  // This booster takes the very cell of the bubble it hit, occupied or not. If it hit none, it
  // looks for the nearest free cell like any other shot.
  if (hitBubble && thrownBubble.GetBubbleType() == BubbleType::ColorClearBooster) {
    cell = Board->GetIndexFromWorldPoint(PlaceOf(*hitBubble));
    return true;
  }
  // If no free cell is found, the search result left in cell is still used: a bubble there in
  // layer 0 is popped to make room, and the shot lands if the cell lies on the grid.
  if (Board->GetNearestAvailableIndexFromWorldPoint(PlaceOf(thrownBubble), cell)) return true;
  IBubble* blocking = Board->GetCell(cell, 0);
  LogIt::Error(this, blocking ? "Something went wrong. Couldn't find available index on the board so popping "
                                "the blocking bubble."
                              : "Something went wrong. Couldn't find available index on the board but there "
                                "was no existingBubble found either.");
  if (blocking) blocking->Pop();
  return Board->IsValidGridPosition(cell);
}

bool BubbleShooter::IsLandingVetoed(IBubble& thrownBubble, VectorHex cell) const {
  // A handler vetoes by returning false, and the first veto ends the round, so the bubbles after
  // it aren't asked.
  for (IBubble* bubble : BoardSnapshot(*Board))
    if (auto* handler = As<IHandleInterruptBubbleLanding>(bubble))
      if (!handler->OnInterruptBubbleLanding(&thrownBubble, cell)) return true;
  return false;
}

void BubbleShooter::PopLostShot(IBubble& shot) {
  // Added before Pop, so that a pop which ends at once still returns the shot.
  shot.PopEndEvent.Add(&ReturnToPool);
  shot.Pop();
}

// --- jiggling ---

namespace {

// One of a count that the turn waits for, so it ends on every way out of a routine.
class Counted {
 public:
  explicit Counted(int& count) : count_(count) { ++count; }
  // A copy would lower the count a second time when it goes.
  Counted(const Counted&) = delete;
  ~Counted() { --count_; }

 private:
  int& count_;
};

}  // namespace

// The two rings around the cell, as far as bubbles hang together.
std::vector<IBubble*> BubbleShooter::GetBubblesToJiggle(int originCol, int originRow) const {
  const VectorHex origin = VectorHex::FromColumnRowCoordinates(originCol, originRow);
  std::vector<IBubble*> bubbles;
  // Tells whether the cell holds a bubble that stays, even one already in the list; the list
  // itself takes each bubble once.
  auto addFrom = [&](VectorHex position) {
    if (position == origin || !Board->IsValidGridPosition(position)) return false;
    bool hasAny = false;
    for (IBubble* bubble : BoardSnapshot(*Board, position)) {
      if (bubble->IsLeaving()) continue;
      hasAny = true;
      if (std::ranges::find(bubbles, bubble) == bubbles.end()) bubbles.push_back(bubble);
    }
    return hasAny;
  };
  std::vector<VectorHex> firstRing;
  for (VectorHex neighbor : origin.GetNeighbors())
    if (addFrom(neighbor)) firstRing.push_back(neighbor);
  // The second ring is reached only through occupied cells of the first. With a single occupied
  // neighbour, its own six cells are the origin, two empty ones of the first ring and three of the
  // second, so at most four cells give bubbles.
  for (VectorHex inner : firstRing)
    for (VectorHex neighbor : inner.GetNeighbors()) addFrom(neighbor);
  return bubbles;
}

engine::Routine BubbleShooter::Jiggle(engine::Ref<IBubble> bubble, VectorHex thrownLandingPosition) {
  // Lives in the coroutine's frame, so each co_return below lowers the count that
  // CurrentlyJiggling reads.
  const Counted counted(jigglingBubbles_);
  constexpr float kPush = 0.15f;     // In diameters of a cell.
  constexpr float kReturn = 5;       // The share of the way back in a second.
  constexpr float kArrived = 1e-5f;  // In square units.
  auto canMove = [&] { return bubble && bubble->IsOnBoard() && !bubble->IsLeaving(); };
  if (!canMove()) co_return;
  engine::Transform& transform = bubble->GetGameObject().transform;
  const Vec2 away = Vec2(transform.Position()) - Board->GetWorldPosition(thrownLandingPosition);
  // Pushes the bubble straight away from the landing cell: with a cell radius of 0.5 by 2 * 0.5 *
  // 0.15 = 0.15 units.
  transform.SetPosition(transform.Position() + Vec3(away.Normalized() * (2 * Board->CellRadius() * kPush)));
  while (true) {
    co_await engine::NextFrame();
    // Checked again after each wait, since the bubble may have popped, fallen or gone in the
    // meantime.
    if (!canMove()) co_return;
    // Read anew in each frame, so the bubble still finds its place if the board or its cell has
    // moved.
    const Vec2 home = Board->GetWorldPosition(bubble->Position());
    // Covers a share of what is left: a frame of 0.02 s takes 0.1 of it, so 0.15 units become
    // 0.135. The clamp keeps a frame longer than 0.2 s from carrying the bubble past its home.
    const Vec2 place =
        Lerp(Vec2(transform.Position()), home, engine::Clamp01(kReturn * engine::Time::Delta()));
    // The steps shrink without ever quite arriving, so below about 0.003 units the bubble is put
    // in place and the routine ends.
    if ((home - place).LengthSquared() < kArrived) {
      transform.SetPosition(home);
      co_return;
    }
    transform.SetPosition({place, transform.Position().z});
  }
}

// --- popping and dropping ---

void BubbleShooter::OnBubbleScheduledToPop(IBubble* bubble, float delay) {
  motion_.NotePop(*bubble);
  TellNeighbors<IHandleAdjacentBubbleScheduledToPop>(
      bubble->Position(), [&](auto& handler) { handler.OnAdjacentBubbleScheduledToPop(bubble, delay); });
}

void BubbleShooter::OnBubblePopped(IBubble* bubble) {
  // The handlers are told while the popping bubble still has its cell.
  BoardSnapshot(*Board).Tell<IHandleBubblePop>([&](auto& handler) { handler.OnBubblePopped(bubble); });
  // Another bubble may have taken the cell by now, and removing by position alone would take that
  // one off the board.
  if (Board->GetCell(bubble->Position(), bubble->Layer()) == bubble) {
    Board->RemoveCell(bubble->Position(), bubble->Layer());
  } else {
    engine::Log::Error("hmm:" + bubble->GetGameObject().Name() +
                       " type: " + game::Reporter(bubble).ClassName());
  }
  bubble->PopEndEvent.Add(this, &BubbleShooter::OnBubblePopEnded);
}

void BubbleShooter::OnBubblePopEnded(IBubble* bubble) {
  // The bubble goes back to a pool, so the handler must come off first, or it would be called
  // again in the bubble's next use.
  bubble->PopEndEvent.Remove(this, &BubbleShooter::OnBubblePopEnded);
  BoardSnapshot(*Board).Tell<IHandleBubblePop>([&](auto& handler) { handler.OnBubblePopEnded(bubble); });
  ReturnToPool(bubble);
}

void BubbleShooter::OnBubbleDropped(IBubble* bubble) {
  Board->RemoveCell(bubble->Position(), bubble->Layer());
  // Noted after the bubble has left its cell; BubblesAreDropping reads this book.
  motion_.NoteDrop(*bubble);
  bubble->DropEndEvent.Add(this, &BubbleShooter::OnBubbleDropEnded);
}

void BubbleShooter::OnBubbleDropEnded(IBubble* bubble) {
  bubble->DropEndEvent.Remove(this, &BubbleShooter::OnBubbleDropEnded);
  if (bubble->GetBubbleType() == BubbleType::NpcBubble) FinalBossBubbleDropped = true;
  ReturnToPool(bubble);
}

void BubbleShooter::DropUnanchoredBubbles() {
  dropUnanchoredBubbles_.Execute(*Board, FirstRowIndex);
}

void BubbleShooter::DropAllBubbles() {
  // Goes through a snapshot because each drop takes its bubble off the board during the loop.
  // Those already popping or falling are left to finish.
  for (IBubble* bubble : BoardSnapshot(*Board))
    if (!bubble->IsLeaving()) bubble->Drop();
}

}  // namespace shooter
