#pragma once

#include "services/settings/SettingsPopup.h"

namespace engine {
class Text;
}

namespace game {

// The switches for sound in a level, and the way out of it. CloseEvent plays on.
class PausePopup : public SettingsPopup {
 public:
  engine::Event<> QuitEvent;

  // Writes the header.
  void SetLevelIndex(int levelIndex);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;

 private:
  void OnQuitButtonClicked() { QuitEvent(); }

  engine::Ref<engine::Button> quitButton;
  engine::Ref<engine::Text> levelText;
};

}  // namespace game
