#pragma once

#include <functional>

#include "level/attempt/LevelPart.h"
#include "ui/popups/AnsweredPopup.h"

namespace game {

struct ActiveSeasonalEvent;

// The popups after a win, one after the other, and where the player goes from the last. Before its result
// come the seasonal goal and the streak; after it what the shop has now, for which the player has just been
// paid.
class VictoryPopups : public LevelPart {
 public:
  void Begin();

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  engine::Routine ShowInTurn();
  engine::Routine ShowBeatenBoss();
  engine::Routine ShowSeason(ActiveSeasonalEvent season);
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
  int m_pSeasonalEventProgressBeforeLevel = 0;
};

}  // namespace game
