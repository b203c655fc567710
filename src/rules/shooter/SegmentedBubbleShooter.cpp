/*
 * Loads a whole level at once but plays it ten rows at a time. Load sorts the bubbles, switched
 * off, into segments_; NextSegment moves one segment onto the board and raises SegmentLoadedEvent.
 * Two graph actions drive this within a turn: one asks whether the board is empty, the other
 * starts the next segment and finishes on that event.
 */
#include "rules/shooter/SegmentedBubbleShooter.h"

#include <algorithm>

#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"

namespace shooter {

ENGINE_COMPONENT(SegmentedBubbleShooter);

void SegmentedBubbleShooter::Initialize() {
  VuvavedBubbleShooter::Initialize();
  ForgetSegments();
}

void SegmentedBubbleShooter::Load(const Level& levelData, int levelIndex, bool testing) {
  BeginLevel(levelData, ChooseBubbleCount(*levelData, levelIndex, testing), kRows);
  ForgetSegments();
  std::vector<IBubble*> bubbles;
  // At least one row, so that even a level without bubbles gets the one segment that NextSegment
  // needs.
  int rows = std::max(1, levelData->rowCount);
  for (const auto& saved : levelData->bubbles) {
    IBubble* bubble = LoadBubble(saved);
    if (!bubble) continue;
    bubble->GetGameObject().SetActive(false);
    bubbles.push_back(bubble);
    rows = std::max(rows, bubble->Position().Row() + 1);
  }
  // Rounds up: 23 rows make (23 + 9) / 10 = 3 segments.
  segments_.resize((rows + kRows - 1) / kRows);
  for (IBubble* bubble : bubbles) {
    const VectorHex place = bubble->Position();
    bubble->SetPosition(VectorHex::FromColumnRowCoordinates(place.Col(), place.Row() % kRows));
    // Counts from the end, so the bottom rows are played first. Of 23 rows, row 22 goes to segment
    // 3 - 1 - 2 = 0 and becomes row 2 there; row 5 goes to segment 2.
    segments_[segments_.size() - 1 - place.Row() / kRows].emplace_back(bubble);
  }

  NextSegment();
  // Read after NextSegment, when the first segment's bubbles are on the board.
  Board->levelBubbleColors = Board->GetBubbleColorsOnBoard(false);
  LoadRules(*levelData, levelIndex);
}

// Those that never came onto the board go back.
void SegmentedBubbleShooter::ForgetSegments() {
  for (const auto& segment : std::exchange(segments_, {}))
    for (const auto& bubble : segment)
      if (bubble) ReturnToPool(bubble.Get());
  // NextSegment raises the index before using it, so the first call takes segment 0.
  currentSegmentIndex_ = -1;
}

void SegmentedBubbleShooter::NextSegment() {
  // The segment is emptied but keeps its slot: SegmentCount stays the same, and IsWaiting no
  // longer finds these bubbles. The caller makes sure that there is a next one.
  for (const auto& bubble : std::exchange(segments_[++currentSegmentIndex_], {})) {
    if (!bubble) continue;
    bubble->GetGameObject().SetActive(true);
    PutOnBoard(*bubble);
  }
  FirstRowIndex = 0;
  SegmentLoadedEvent();
}

bool SegmentedBubbleShooter::LoadNextSegment() {
  if (currentSegmentIndex_ + 1 >= SegmentCount()) return false;
  StartRoutine(NextSegmentRoutine());
  return true;
}

engine::Routine SegmentedBubbleShooter::NextSegmentRoutine() {
  co_await NextSegmentSequence();
  NextSegment();
}

engine::Routine SegmentedBubbleShooter::NextSegmentSequence() {
  DropAllBubbles();
  co_return;
}

bool SegmentedBubbleShooter::IsWaiting(const IBubble* bubble) const {
  for (const auto& segment : segments_)
    for (const auto& waiting : segment)
      if (waiting.Get() == bubble) return true;
  return false;
}

bool SegmentedBubbleShooter::IsSegmentClear() const {
  return Board->GetSize() < 1;
}

bool SegmentedBubbleShooter::IsGameWon() const {
  return isWinCheatActivated || (IsSegmentClear() && SegmentCount() == currentSegmentIndex_ + 1);
}

bool SegmentedBubbleShooter::IsGameLost() const {
  return !IsSegmentClear() && GetBubbleQueue()->BubbleCount() < 1;
}

// --- the turn's actions ---

class SegmentedBubbleShooterIsSegmentClear : public DecidingAction {
  bool Decide() override {
    const auto* shooter = dynamic_cast<const SegmentedBubbleShooter*>(&Shooter());
    return shooter && shooter->IsSegmentClear();
  }
};
ENGINE_GRAPH_ACTION(SegmentedBubbleShooterIsSegmentClear);

class SegmentedBubbleShooterLoadNextSegment : public BubbleShooterAction {
 public:
  void Enter() override {
    auto* shooter = dynamic_cast<SegmentedBubbleShooter*>(&Shooter());
    if (!shooter) return Finish();
    // Subscribed before the loading starts, so the event is caught however early it comes.
    Listen(*shooter, shooter->SegmentLoadedEvent, [this] { Finish(); });
    if (!shooter->LoadNextSegment()) Finish();
  }
};
ENGINE_GRAPH_ACTION(SegmentedBubbleShooterLoadNextSegment);

}  // namespace shooter
