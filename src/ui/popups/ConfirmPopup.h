#pragma once

#include "ui/popups/DismissiblePopup.h"

namespace game {

// A popup that tells something: every way out of it confirms.
class ConfirmPopup : public DismissiblePopup {
 public:
  engine::Event<> ConfirmEvent;

  void HideConfirmButton() { SwitchConfirmButton(false); }
  void ShowConfimButton() { SwitchConfirmButton(true); }

  void Fields(engine::Fields& f) override;

 protected:
  virtual void OnConfirmClicked() { ConfirmEvent(); }
  void OnDismissed() override { OnConfirmClicked(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SwitchConfirmButton(bool on);

  engine::Ref<engine::Button> confirmButton;
};

}  // namespace game
