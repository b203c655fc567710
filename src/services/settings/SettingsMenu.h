#pragma once

#include "engine/objects/Component.h"

namespace game {

class AboutPopup;
class VuvavedSettingsPopup;

// What a scene offers beside its play: the settings, the about popup, a mail to the support, and a question
// before the player leaves the game.
//
//   "SettingsMenu": {}, ... "Button": { "click": "SettingsMenu.OpenSettings" }
class SettingsMenu : public engine::Component {
 public:
  void OpenSettings();
  void OpenAbout();
  void AskToLeave();

  void Methods(engine::Methods& m) override;

 protected:
  // As the popup opens and closes. An override calls its base.
  virtual void ListenTo(VuvavedSettingsPopup& popup, bool on);
  virtual void ListenTo(AboutPopup& popup, bool on);
  void CloseSettings();
  void CloseAbout();

 private:
  void LeaveSettingsForAbout();
  void HandleSupportClickEvent();
  void Stay();
  void Leave();
  void ToggleSfx(bool on);
  void ToggleBgm(bool on);
};

}  // namespace game
