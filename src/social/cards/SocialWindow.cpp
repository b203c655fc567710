/*
 * Shows and hides the social windows. SetShow switches the state, the touch blocking and the
 * animator together, while OnUpdate listens for the back key and calls ResetData once the window
 * has faded out.
 */
#include "social/cards/SocialWindow.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "ui/popups/PopupWaits.h"

namespace game {

ENGINE_COMPONENT(SocialWindow);
ENGINE_COMPONENT(TeamInfoPopup);

void SocialWindow::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("animator", animator);
  f("canvasGroup", canvasGroup);
  f("hideButtons", hideButtons);
}

void SocialWindow::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Preview", &SocialWindow::Show);
}

void SocialWindow::OnCreate() {
  for (const auto& button : hideButtons) button->Clicked.Add(this, &SocialWindow::Hide);
}

bool SocialWindow::IsInSight() const {
  return isShown_ || canvasGroup->Alpha() > 0;
}

void SocialWindow::SetShow(bool isShown) {
  isShown_ = isShown;
  canvasGroup->SetBlocksTouches(isShown);
  animator->SetBool("Show", isShown);
}

void SocialWindow::OnUpdate() {
  if (isShown_ && engine::Input::WasReleased(engine::Key::Escape) && ArePopupsAtRest()) Hide();
  // The exchange returns the last frame's value and stores this one's, so only the step from true
  // to false resets.
  if (std::exchange(wasInSight_, IsInSight()) && !wasInSight_) ResetData();
}

}  // namespace game
