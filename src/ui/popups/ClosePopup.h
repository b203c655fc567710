#pragma once

#include "ui/popups/DismissiblePopup.h"

namespace game {

// A popup with one way out. It only says that the player wants to leave: who opened it closes it.
class ClosePopup : public DismissiblePopup {
 public:
  engine::Event<> CloseEvent;
  // As if the close button had been pressed.
  void DispatchCloseEvent() { OnCloseClicked(); }

  void Fields(engine::Fields& f) override;

 protected:
  // An override calls its base, or keeps the popup open by not doing so.
  virtual void OnCloseClicked() { CloseEvent(); }
  void OnDismissed() override { OnCloseClicked(); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::Ref<engine::Button> closeButton;
};

}  // namespace game
