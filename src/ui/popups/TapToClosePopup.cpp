/*
 * Turns a released touch, or the back key where that is allowed, into OnTap, but only from the
 * intro's end to the outro's start.
 */
#include "ui/popups/TapToClosePopup.h"

#include "engine/device/Input.h"

namespace game {

ENGINE_COMPONENT(TapToClosePopup);

void TapToClosePopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("dismissOnBackButton", dismissOnBackButton);
}

void TapToClosePopup::OnIntroEnd() {
  AnimatorPopup::OnIntroEnd();
  tappable = true;
}

void TapToClosePopup::OnOutroStart() {
  AnimatorPopup::OnOutroStart();
  // Further taps during the outro must not raise the event again.
  tappable = false;
}

void TapToClosePopup::OnUpdate() {
  AnimatorPopup::OnUpdate();
  if (tappable && engine::Input::WasReleased()) OnTap();
}

void TapToClosePopup::OnBackButton() {
  if (dismissOnBackButton && tappable && IsReady()) OnTap();
}

}  // namespace game
