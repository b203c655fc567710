#pragma once

#include "level/play/TestGame.h"

namespace game {

// A level that is tried out from the editor. Won or lost, it ends in its statistics: there is no second
// chance.
class VuvavedTestGame : public TestGame {
 public:
  // Freeze balls still to drop, or captives to free, or bubbles to pop.
  int getRemainingObjectives() const;

  void Fields(engine::Fields& f) override;

 protected:
  shooter::BubbleShooter* InitializeBubbleShooter(const Level& levelData) override;
  void Win() override;
  void Lose() override;

 private:
  int InitialMoves() const;
  void OpenWumpleWinPopup();
  void OnWumpleWinPopupConfirmClicked();

  std::shared_ptr<engine::Template> rowMarkerPrefab_;  // The players' board has none.
};

}  // namespace game
