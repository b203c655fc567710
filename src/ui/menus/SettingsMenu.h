#pragma once

#include "engine/objects/Component.h"

namespace game {

// What a scene offers beside its play: the settings, the about popup over them, and a question before the
// player leaves the game.
//
//   "SettingsMenu": {}, ... "Button": { "click": "SettingsMenu.OpenSettings" }
class SettingsMenu : public engine::Component {
 public:
  void OpenSettings();
  void OpenAbout();
  void AskToLeave();

  void Methods(engine::Methods& m) override;

 private:
  void CloseSettings();
  void CloseAbout();
  void Stay();
  void Leave();
  void ToggleSfx(bool on);
  void ToggleBgm(bool on);
};

}  // namespace game
