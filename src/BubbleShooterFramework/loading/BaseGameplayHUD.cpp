/*
 * Guards the pause button of a level and passes on the state of the HUD. A click reaches
 * PauseButtonClickEvent only while the PAUSE lock is open. Showing and hiding go to animatorPopup,
 * and interactability goes to both the button and the popup.
 */
#include "BubbleShooterFramework/loading/BaseGameplayHUD.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "engine/canvas/Button.h"
#include "foundation/logging/LogIt.h"
#include "ui/popups/AnimatorPopup.h"

namespace shooter {

void BaseGameplayHUD::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("pauseButton", pauseButton);
  f("animatorPopup", animatorPopup);
}

void BaseGameplayHUD::Init(BubbleShooter* bubbleShooter) {
  // With the handler removed first, a second Init on the same button leaves one handler, not two.
  // Setup runs before Bind, so an override can still fill in pauseButton.
  UnBind();
  bubbleShooter_ = bubbleShooter;
  Setup();
  Bind();
}

void BaseGameplayHUD::Bind() {
  if (pauseButton) pauseButton->Clicked.Add(this, &BaseGameplayHUD::OnPauseButtonClicked);
}

void BaseGameplayHUD::UnBind() {
  if (pauseButton) pauseButton->Clicked.Remove(this, &BaseGameplayHUD::OnPauseButtonClicked);
}

void BaseGameplayHUD::OnPauseButtonClicked() {
  if (!InputLocker::IsLocked(InputLocker::PAUSE)) PauseButtonClickEvent();
}

bool BaseGameplayHUD::IsOn() const {
  return animatorPopup && animatorPopup->IsOn();
}

void BaseGameplayHUD::SetIsOn(bool isOn) {
  if (animatorPopup) animatorPopup->SetIsOn(isOn);
}

void BaseGameplayHUD::SetInteractable(bool interactable) {
  // Kept before the popup is tried, so IsInteractable is right even without one.
  interactable_ = interactable;
  SetPauseButtonInteractable(interactable);
  if (animatorPopup) return animatorPopup->SetInteractable(interactable);
  game::LogIt::Warn(this, "Not sure what animatorPopup is supposed to reference.");
}

void BaseGameplayHUD::SetPauseButtonInteractable(bool isInteractable) {
  if (pauseButton) pauseButton->SetInteractable(isInteractable);
}

}  // namespace shooter
