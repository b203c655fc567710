/*
 * Moves one screen of a pane in or out when the wanted screen changes. Initialize hands it the
 * state manager, through which ShowView asks for a screen. OnGameStateChange takes the new state,
 * sets the animator and then calls OnShow or OnHide.
 */
#include "ui/screens/BasicContainer.h"

#include "engine/animation/Animator.h"
#include "engine/objects/GameObject.h"
#include "ui/views/UIStateManager.h"

namespace game {
namespace {

// False where the object has no animator.
bool SetShow(engine::GameObject& object, bool isShown) {
  auto* animator = object.Get<engine::Animator>();
  if (animator) animator->SetBool(BasicContainer::ShowParam, isShown);
  return animator != nullptr;
}

}  // namespace

void BasicContainer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("showObjects", showObjects);
  f("hideObjects", hideObjects);
}

void BasicContainer::Initialize(UIStateManager& service) {
  stateManager = &service;
}

void BasicContainer::OnGameStateChange(const CurrentUIState& newState) {
  const bool isWanted = newState.viewGameState == this;
  // A popup only lies over this screen, so this one stays as it is until a state that is no popup
  // names another.
  if (!isWanted && newState.isPopup) return;
  Animate(isWanted);
  isWanted ? OnShow() : OnHide();
}

void BasicContainer::OnShow() {
  for (const auto& object : showObjects) {
    if (!object) continue;
    object->SetActive(true);
    SetShow(*object, true);
  }
  // An object with an animator stays active so that it can play its way out; one without is simply
  // switched off.
  for (const auto& object : hideObjects)
    if (object && !SetShow(*object, false)) object->SetActive(false);
}

void BasicContainer::ShowView(const engine::Ref<BasicContainer>& view, bool isPopup) {
  if (stateManager) stateManager->SetCurrentState(view.Get(), isPopup);
}

void BasicContainer::Animate(bool isShown) {
  SetShow(Object(), isShown);
}

}  // namespace game
