#pragma once

#include "level/play/Game.h"

namespace game {

// A level that is tried out: nothing is paid and nothing is booked. Without a popup service, as when the game
// plays by itself, it just ends.
class TestGame : public Game {
 public:
  static constexpr float kAspect = 10.0f / 16;  // Of the view on a level that is tried out.

  // Before its popup opens.
  static inline engine::Event<> WinEvent;

  void GoToWorldMap() override;
  void Replay() override;

 protected:
  shooter::BubbleShooter* InitializeBubbleShooter(const Level& levelData) override;
  void Win() override;
  void Lose() override;
  void Pause() override { GoToWorldMap(); }

 private:
  void TakeSecondChance();
  void OpenLosePopup();
  void ClosePopups();
};

}  // namespace game
