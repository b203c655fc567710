#include "ui/popups/PopupBase.h"

#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"
#include "ui/popups/NewPopupService.h"

namespace game {

void PopupBase::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("canvasGroup", canvasGroup);
}

void PopupBase::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Preview", &PopupBase::Preview);
}

std::string PopupBase::ToString() const {
  return Type().qualifiedName + ": " + Object().Name();
}

void PopupBase::SetInteractable(bool interactable) {
  m_interactable = interactable;
  if (!canvasGroup) LogIt::Warn(this, "Null canvasGroup. The interactable property may have no effect.");
  LetInteract(interactable && !settling_);
}

void PopupBase::LetSettle() {
  if (!m_isOn) return;
  settling_.Stop();
  settling_ = StartRoutine(Settle());
}

engine::Routine PopupBase::Settle() {
  constexpr double kReaction = 0.5;
  LetInteract(false);
  for (double since = engine::Time::Now(); engine::Time::Now() < since + kReaction;) {
    co_await engine::NextFrame();
    if (engine::Input::AnythingPressed()) since = engine::Time::Now();
  }
  LetInteract(IsReady());
}

void PopupBase::LetInteract(bool interactable) {
  if (canvasGroup) canvasGroup->SetInteractable(interactable);
}

void PopupBase::Hide() {
  visuals_.Hide(Object());
  OnHide(*this);
}

void PopupBase::ResetPopup() {
  const bool wasUnderWay = IsUnderWay(), wasClosing = wasUnderWay && !m_isOn;
  Rewind();
  // Somebody may be waiting for that end. An outro's end hides the popup by itself.
  if (wasUnderWay) EndTransition();
  if (wasClosing) return;
  Hide();
  m_isTransitioningIn = m_isTransitioningOut = false;
}

// --- transitions ---

void PopupBase::OnIntroStart() {
  SetIsOn(true);
  m_isTransitioningIn = true;
  LetInteract(false);
}

void PopupBase::OnIntroEnd() {
  if (m_isTransitioningOut) LogIt::Error(this, "Unexpected intro ending while outro is already running");
  m_isTransitioningIn = false;
  m_interactable = true;
  LetInteract(true);
}

void PopupBase::OnOutroStart() {
  if (m_isTransitioningIn) LogIt::Error(this, "Unexpected outro starting while intro is still running");
  SetIsOn(false);
  m_isTransitioningOut = true;
  LetInteract(false);
}

void PopupBase::OnOutroEnd() {
  m_isTransitioningOut = false;
  // Switched on again meanwhile, it comes back at once.
  if (!m_isOn) Hide();
}

void PopupBase::DispatchIntroStartEvent() {
  OnIntroStart();
  IntroStartEvent(*this);
}
void PopupBase::DispatchIntroEndEvent() {
  OnIntroEnd();
  IntroEndEvent(*this);
}
void PopupBase::DispatchOutroStartEvent() {
  OnOutroStart();
  OutroStartEvent(*this);
}
void PopupBase::DispatchOutroEndEvent() {
  OnOutroEnd();
  OutroEndEvent(*this);
}

// What it turned back from ends first.
void PopupBase::EndTransition() {
  if (m_isOn) {
    if (m_isTransitioningOut) DispatchOutroEndEvent();
    DispatchIntroEndEvent();
  } else {
    if (m_isTransitioningIn) DispatchIntroEndEvent();
    DispatchOutroEndEvent();
  }
}

// --- frames ---

void PopupBase::OnStart() {
  StartRoutine(HideUnlessOn());
}

engine::Routine PopupBase::HideUnlessOn() {
  co_await engine::NextFrame();
  // It may be on its way out already.
  if (!m_isOn && !m_isTransitioningIn && !m_isTransitioningOut) Hide();
}

// Nothing moves on an object that is switched off, so no transition would ever end.
void PopupBase::OnDisable() {
  if (Object().IsActive()) return;
  m_isTransitioningIn = m_isTransitioningOut = false;
  Rewind();
}

// While an answer is waited for, the key is held off as touches are.
void PopupBase::OnUpdate() {
  if (!engine::Input::WasReleased(engine::Key::Escape)) return;
  const IPopupService* popups = NewPopupService::Instance();
  if (!popups || !popups->IsLoadingIndicatorVisible()) OnBackButton();
}

}  // namespace game
