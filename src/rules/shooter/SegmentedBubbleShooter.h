#pragma once

#include <vector>

#include "rules/shooter/VuvavedBubbleShooter.h"

namespace shooter {

// Plays a tall level in segments of ten rows, the lowest first. The next one comes when one is cleared.
class SegmentedBubbleShooter : public game::VuvavedBubbleShooter {
 public:
  // A segment was put on the board.
  engine::Event<> SegmentLoadedEvent;

  void Load(const Level& levelData, int levelIndex, bool testing) override;
  // False, and nothing happens, after the last one.
  bool LoadNextSegment();
  int CurrentSegmentIndex() const { return currentSegmentIndex_; }
  int SegmentCount() const { return static_cast<int>(segments_.size()); }
  // Of a segment that is still to come.
  bool IsWaiting(const IBubble* bubble) const;

  virtual bool IsSegmentClear() const;
  bool IsGameWon() const override;
  bool IsWinCertain() const override { return IsGameWon(); }
  // A cleared segment is never lost: the next one comes with colours to shoot at.
  bool IsGameLost() const override;

 protected:
  void Initialize() override;
  // Runs to its end before the next segment comes.
  virtual engine::Routine NextSegmentSequence();

 private:
  static constexpr int kRows = 10;

  void ForgetSegments();
  void NextSegment();
  engine::Routine NextSegmentRoutine();

  std::vector<std::vector<engine::Ref<IBubble>>> segments_;
  int currentSegmentIndex_ = -1;
};

}  // namespace shooter
