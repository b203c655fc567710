/*
 * Ends a popup on the back key or on a tap outside its colliders. OnUpdate follows the pointer
 * from press to release, and both ways lead to OnDismissed unless an override decides otherwise.
 */
#include "ui/popups/DismissiblePopup.h"

#include <algorithm>

#include "engine/device/Input.h"

namespace game {

using engine::Input;

void DismissiblePopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("dismissOnBackButton", dismissOnBackButton);
  f("dismissOnTapOutsideUICollider", dismissOnTapOutsideUICollider);
  f("uiColliders", uiColliders);
}

void DismissiblePopup::OnBackButton() {
  if (dismissOnBackButton && IsReady()) OnDismissed();
}

void DismissiblePopup::OnIntroStart() {
  AnimatorPopup::OnIntroStart();
  // A press made before the popup is ready goes unseen, and with this false its release dismisses
  // nothing.
  wasOutsideUIOnTouchStart = false;
}

void DismissiblePopup::OnUpdate() {
  AnimatorPopup::OnUpdate();
  // Without colliders every point would count as outside, and any tap would dismiss.
  if (dismissOnTapOutsideUICollider && IsReady() && !uiColliders.empty()) FollowPointer();
}

void DismissiblePopup::FollowPointer() {
  // In the frame of the release the pointer may no longer be held, yet that frame decides.
  if (!Input::IsHeld() && !Input::WasReleased()) return;
  const bool isOutside = !IsInside(Input::MousePosition());
  if (Input::WasPressed()) {
    wasOutsideUIOnTouchStart = isOutside;
  } else if (Input::IsHeld()) {
    // Once inside, it stays false until the next press: dragging out, in and out again is no tap
    // outside.
    wasOutsideUIOnTouchStart &= isOutside;
  } else if (std::exchange(wasOutsideUIOnTouchStart, false) && isOutside) {
    OnTapOutsideUICollider();
  }
}

bool DismissiblePopup::IsInside(engine::Vec2 pixels) const {
  return std::ranges::any_of(uiColliders, [pixels](const engine::Ref<engine::RectTransform>& collider) {
    return collider && collider->Object().IsActive() && collider->ContainsScreenPoint(pixels);
  });
}

}  // namespace game
