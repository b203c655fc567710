#pragma once

#include "ui/popups/ConfirmPopup.h"

namespace game {

// A popup that asks: only its confirm button confirms, every other way out cancels.
class ConfirmCancelPopup : public ConfirmPopup {
 public:
  engine::Event<> CancelEvent;

  void Fields(engine::Fields& f) override;

 protected:
  virtual void OnCloseClicked() { CancelEvent(); }
  void OnDismissed() override { OnCloseClicked(); }
  void OnEnable() override;
  void OnDisable() override;

  engine::Ref<engine::Button> closeButton;
};

}  // namespace game
