#pragma once

#include "ui/popups/ClosePopup.h"

namespace engine {
class Toggle;
}

namespace game {

// Switches for effects and music. It shows how they stand and tells what the player wants; who opened it does
// it.
class SettingsPopup : public ClosePopup {
 public:
  engine::Event<bool> SfxToggleEvent;
  engine::Event<bool> BgmToggleEvent;
  engine::Event<> AboutButtonClicked;

  void SetSfxToggleValue(bool value);
  void SetBgmToggleValue(bool value);
  void DispatchAboutButtonClicked() { AboutButtonClicked(); }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  virtual void OnSfxToggleChanged(bool isOn);
  virtual void OnBgmToggleChanged(bool isOn);
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::Ref<engine::Toggle> sfxToggle;
  engine::Ref<engine::Toggle> bgmToggle;
};

}  // namespace game
