#pragma once

#include <functional>
#include <optional>

#include "level/attempt/LevelPart.h"
#include "ui/popups/AnsweredPopup.h"

namespace game {

// The popups after a win, one after the other, and where the player goes from the last. Before its result a
// win tells one thing: a reached seasonal goal, or a longer streak, or a step towards the goal. After it
// comes what the shop has now, for which the player has just been paid.
class VictoryPopups : public LevelPart {
 public:
  void Begin();

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  engine::Routine ShowInTurn();
  engine::Routine ShowBeatenBoss();
  engine::Routine ShowProgress();
  engine::Routine ShowSeason();
  engine::Routine ShowStreak();

  void OpenMissionTally();
  void OnMissionTallyCloseClicked();
  void OnMissionTallyNextClicked();
  void LeaveTally(std::function<void()> onwards);
  engine::Routine TellWhatIsNew(std::function<void()> onwards);
  bool HasNextLevel() const;
  void OnWatchAdClicked();
  static void PromiseDoubling(int berries);

  void OpenBrunkosLeaderboard();
  void HandlePlayButtonClickBrunkosLeaderboard();
  void HandleHomeButtonClickBrunkosLeaderboard();

  AnsweredPopup tally_, ranking_;
  bool isDoublingBerries_ = false;
  // Before the level.
  bool m_didStartGameWithSeasonalQuestCompleted = false;
  std::optional<int> m_pSeasonalEventProgressBeforeLevel;  // Only if the event ran when the level began.
  int streakBeforeLevel_ = 0;
};

}  // namespace game
