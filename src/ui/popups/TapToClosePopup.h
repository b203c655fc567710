#pragma once

#include "ui/popups/AnimatorPopup.h"

namespace game {

// A popup that goes with a tap anywhere, once it has come.
class TapToClosePopup : public AnimatorPopup {
 public:
  bool dismissOnBackButton = false;
  engine::Event<> CloseEvent;

  void Fields(engine::Fields& f) override;

 protected:
  virtual void OnTap() { CloseEvent(); }
  void OnBackButton() override;
  void OnIntroEnd() override;
  void OnOutroStart() override;
  void OnUpdate() override;

  bool tappable = false;
};

}  // namespace game
