#pragma once

#include "level/attempt/LevelPart.h"
#include "ui/popups/AnsweredPopup.h"

namespace game {

class ConfirmCancelPopup;

// The pause, and the question to who would leave from it.
class LevelPause : public LevelPart {
 public:
  // Only while the player aims: a turn that runs on behind the popup could end the level.
  void Pause();

 protected:
  void OnUpdate() override;

 private:
  void OpenPausePopup();
  void ClosePausePopup();
  void OnPausePopupSfxToggled(bool isOn);
  void OnPausePopupBgmToggled(bool isOn);
  void OnPausePopupQuitClicked();
  void LeaveUnplayed();

  // Tells what the player would lose.
  ConfirmCancelPopup* FindWarning() const;
  void OpenQuitConfirmationPopup();
  void OnQuitConfirmationConfirmClicked();
  void OnQuitConfirmationCancelClicked();

  AnsweredPopup popup_, question_;
};

}  // namespace game
