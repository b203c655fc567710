#pragma once

#include "services/settings/SettingsPopup.h"

namespace game {

// The settings of the game, with all that belongs to the player's account beside the switches.
class VuvavedSettingsPopup : public SettingsPopup {
 public:
  engine::Event<> SupportClickEvent;
  // For the tutorial: once it switches the scrim on, all is dimmed but this copy of the profile button.
  engine::Ref<engine::GameObject> editProfileScrim;
  engine::Ref<engine::Button> editProfileButtonFTUE;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnDismissed() override;
  void OnFocus(bool focused) override { isFocus = focused; }

 private:
  void ShowAccount();
  void OnSocialButtonClicked() { OnCloseClicked(); }
  void OnSupportButtonClicked() { SupportClickEvent(); }
  void OnShareURLGameButtonClicked();
  engine::Routine Share();

  engine::Ref<engine::Button> m_socialButton;
  engine::Ref<engine::GameObject> m_deleteAccountButton;
  engine::Ref<engine::Button> m_supportButton;
  engine::Ref<engine::Button> shareURLGameButton;
  bool isFocus = true;
  engine::RoutineHandle sharing_;
};

}  // namespace game
