#pragma once

#include "engine/objects/Component.h"

namespace game {

// What a scene offers beside its play: the settings, the about popup over them, and a question before the
// player leaves the game.
//
//   "SettingsMenu": { "leavesByBackKey": true }, ... "Button": { "click": "SettingsMenu.OpenSettings" }
class SettingsMenu : public engine::Component {
 public:
  void OpenSettings();
  void OpenAbout();
  void AskToLeave();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnUpdate() override;

 private:
  void CloseSettings();
  void CloseAbout();
  void Stay();
  void Leave();
  void ToggleSfx(bool on);
  void ToggleBgm(bool on);

  bool leavesByBackKey = false;  // While no popup is open and no scene loads.
};

}  // namespace game
