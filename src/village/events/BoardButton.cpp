/*
 * Shows and hides a village button through one animator flag, and keeps the callback for whoever
 * opened its board.
 */
#include "village/events/BoardButton.h"

#include <utility>

#include "engine/animation/Animator.h"
#include "engine/objects/GameObject.h"

namespace game {

void BoardButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_challengeHudAnimator", m_challengeHudAnimator);
}

void BoardButton::PopOn() {
  Object().SetActive(true);
  m_challengeHudAnimator->SetBool("PopOn", true);
}

void BoardButton::HideHUD() {
  m_challengeHudAnimator->SetBool("PopOn", false);
}

void BoardButton::KeepCloseCallback(Callback callback) {
  if (callback) CloseCallback = std::move(callback);
}

void BoardButton::TellOfClosing() {
  // Emptied before the call, so a callback that opens the board again can store a new one.
  if (const Callback callback = std::exchange(CloseCallback, {})) callback();
}

}  // namespace game
