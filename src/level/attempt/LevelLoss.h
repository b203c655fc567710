#pragma once

#include <functional>
#include <string>

#include "level/attempt/LevelPart.h"
#include "ui/popups/AnsweredPopup.h"

namespace game {

// Ends an attempt that was lost or broken off: takes the life and the streak, and asks whether to try again.
class LevelLoss : public LevelPart {
 public:
  // The last shot is spent.
  void Lose();
  // There is no second chance any more.
  void GiveUp(bool didQuit);
  bool IsLost() const { return didTriggerGameLossPopup; }

  void OpenLosePopup();
  // Asks for a life first where there is none.
  void ReplayLostLevel();
  void FinishLostAttempt(bool retried);

 private:
  void RequestLossMessage(const std::string& trigger, std::function<void(bool)> onDismissed = {}) const;
  // False where the life is free, or there is none.
  bool TakeLife();
  void CloseLosePopup();
  void OnLosePopupReplayClicked(int);
  void OnLosePopupQuitClicked();
  void OnLosePopupHeartCounterClicked();
  void AnnounceMinimapLoss();
  void OpenMinimapLosePopup();
  void OnMinimapLosePopupReplayClicked();
  void OnMinimapLosePopupQuitClicked();
  void LeaveLostLevel();

  AnsweredPopup popup_;
  bool wasPopupOpen_ = false;
  bool didTriggerGameLossPopup = false;
  bool didJustQuit = false;
  bool hasCostLife_ = false;
};

}  // namespace game
