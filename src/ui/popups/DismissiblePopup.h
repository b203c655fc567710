#pragma once

#include <vector>

#include "engine/canvas/RectTransform.h"
#include "ui/popups/AnimatorPopup.h"

namespace game {

// A popup that the back key and a tap beside it may end. Both count only while it stands still and takes
// touches.
class DismissiblePopup : public AnimatorPopup {
 public:
  bool dismissOnBackButton = false;
  bool dismissOnTapOutsideUICollider = false;
  // A tap on any of them that is switched on is none outside.
  std::vector<engine::Ref<engine::RectTransform>> uiColliders;

  void Fields(engine::Fields& f) override;

 protected:
  virtual void OnDismissed() = 0;
  virtual void OnTapOutsideUICollider() { OnDismissed(); }
  void OnBackButton() override;
  void OnIntroStart() override;
  void OnUpdate() override;

 private:
  void FollowPointer();
  bool IsInside(engine::Vec2 pixels) const;

  bool wasOutsideUIOnTouchStart = false;
};

}  // namespace game
