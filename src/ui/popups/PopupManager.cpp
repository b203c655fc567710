/*
 * Keeps a stack of popups and has one of them shown at a time. Opening pushes a popup and listens
 * to its four events; ShowTop turns the top one on if nothing else is shown, and HideShown merely
 * starts an outro. The switch itself happens in OnOutroEnded, once the outgoing popup reports its
 * end: shown_ is cleared, the popup leaves the stack if isLeaving_ says so, and the new top comes
 * on. A popup that is covered rather than closed stays on the stack, and so returns later.
 */
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <ranges>

#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(PopupManager);

namespace {

void LogInFrame(const std::string& message) {
  LogIt::Log(std::to_string(engine::Time::Frame()) + " " + message);
}

}  // namespace

// Entries whose popup is gone are passed over, not removed, so the top is the last one that still
// exists.
IPopup* PopupManager::ActivePopup() const {
  for (const engine::Ref<IPopup>& popup : m_popupStack | std::views::reverse)
    if (popup) return popup.Get();
  return nullptr;
}

void PopupManager::Reset() {
  shown_ = nullptr;
  isTransitioningIn = isLeaving_ = false;
  // The stack is emptied before the loop runs. Released popups no longer report here, so an outro
  // that is still running cannot bring up another popup.
  for (const engine::Ref<IPopup>& popup : std::exchange(m_popupStack, {}))
    if (popup) Release(*popup);
}

// --- what others ask for ---

void PopupManager::QueuePopup(IPopup* popup) {
  if (!popup) return LogIt::Error("PopupManager", "Cannot open a null popup.");
  Push(*popup);
  ShowTop();
}

void PopupManager::OpenAndGoToFrontOfQueue(IPopup* popup) {
  if (!popup) return LogIt::Error("PopupManager", "Cannot open a null popup.");
  LogInFrame("PopupManager is queueing and opening " + popup->ToString());
  Push(*popup);
  // With another popup shown, this starts its outro and ShowTop finds shown_ still set; the new
  // one then comes on from OnOutroEnded.
  if (shown_ != popup) HideShown();
  ShowTop();
}

void PopupManager::OpenPopupAndClosePrevious(IPopup* popup) {
  if (!popup) return LogIt::Error("PopupManager", "Cannot open a null popup.");
  LogInFrame("PopupManager is opening " + popup->ToString());
  if (frameLastPopupOpened >= engine::Time::Frame()) return;
  frameLastPopupOpened = engine::Time::Frame();
  // Has to be read before the push, which makes the new popup the top.
  IPopup* previous = ActivePopup();
  OpenAndGoToFrontOfQueue(popup);
  // By now the previous one is no longer the top, so ClosePopup erases it at once, even while its
  // outro runs.
  if (previous && previous != popup) ClosePopup(previous);
}

void PopupManager::ClosePopup(IPopup* popup) {
  if (!popup) return LogIt::Error("PopupManager", "Cannot close a null popup");
  LogInFrame("PopupManager is closing " + popup->ToString());
  if (!IsOnStack(*popup))
    return LogIt::Error("PopupManager", "Can't find popup type " + popup->ToString() + " in stack.");
  // The top leaves the stack with the end of its outro, any other one at once.
  const bool isShown = shown_ == popup;
  if (isShown && popup == ActivePopup()) {
    if (std::exchange(isLeaving_, true))
      return LogIt::Warn(this, "Why are we closing a popup when we are already waiting for one to close?");
    LogIt::Log("Setting ClosingPopupToRemoveFromStackOnOuttroEnded to " + popup->ToString());
  } else {
    std::erase(m_popupStack, popup);
  }
  // A shown popup stays subscribed, since the end of its outro must still clear shown_. One that
  // is not shown has no such end to come, and is released here.
  if (isShown) return HideShown();
  Release(*popup);
}

// --- the stack ---

bool PopupManager::IsOnStack(IPopup& popup) const {
  return std::ranges::find(m_popupStack, &popup) != m_popupStack.end();
}

void PopupManager::Push(IPopup& popup) {
  // Pushing a popup again moves it to the top instead of listing it twice.
  if (std::erase(m_popupStack, &popup) > 0)
    LogIt::Error("PopupManager", "Why are we double adding " + popup.ToString() + " to the stack?");
  m_popupStack.emplace_back(&popup);
  // Reopened during its own outro, the popup must stay on the stack: OnOutroEnded then finds it
  // there and ShowTop turns it on again.
  if (shown_ == &popup) isLeaving_ = false;
  // Removing the handlers first keeps a second push from registering them twice.
  Release(popup);
  popup.IntroStartEvent.Add(this, &PopupManager::OnIntroStarted);
  popup.IntroEndEvent.Add(this, &PopupManager::OnIntroEnded);
  popup.OutroStartEvent.Add(this, &PopupManager::OnOutroStarted);
  popup.OutroEndEvent.Add(this, &PopupManager::OnOutroEnded);
}

void PopupManager::Release(IPopup& popup) {
  popup.IntroStartEvent.Remove(this, &PopupManager::OnIntroStarted);
  popup.IntroEndEvent.Remove(this, &PopupManager::OnIntroEnded);
  popup.OutroStartEvent.Remove(this, &PopupManager::OnOutroStarted);
  popup.OutroEndEvent.Remove(this, &PopupManager::OnOutroEnded);
}

void PopupManager::ShowTop() {
  if (shown_ || !ActivePopup()) return;
  shown_ = ActivePopup();
  isTransitioningIn = true;
  isLeaving_ = false;  // Still set where a popup was destroyed during its outro.
  // The state above is set first because SetIsOn may raise events before it returns; an intro that
  // ended within the call would otherwise leave isTransitioningIn set.
  shown_->SetGameObjectActive(true);
  shown_->SetIsOn(true);
}

void PopupManager::HideShown() {
  if (shown_ && shown_->IsOn()) shown_->SetIsOn(false);
}

void PopupManager::OnIntroEnded(IPopup& popup) {
  isTransitioningIn = false;
  PopupIntroEndEvent(popup);
}

void PopupManager::OnOutroEnded(IPopup& popup) {
  LogIt::Log("OnPopupOutroEnded(" + popup.ToString() + ")");
  shown_ = nullptr;
  // A popup closed in the middle of its intro may never have reported the intro's end.
  isTransitioningIn = false;
  if (std::exchange(isLeaving_, false)) std::erase(m_popupStack, &popup);
  if (IsOnStack(popup)) {
    LogIt::Warn(
        this, "Unexpected outtro ended without us saving that we wanted to remove popup from queue. popup: " +
                  popup.ToString());
  } else {
    Release(popup);
  }
  PopupOutroEndEvent(popup);
  // A listener of the event above may have turned this popup on again, and then its object has to
  // stay active. If a listener opened another one, shown_ is set and ShowTop does nothing.
  if (!popup.IsOn()) popup.SetGameObjectActive(false);
  const IPopup* top = shown_ ? nullptr : ActivePopup();
  if (top) LogIt::Log("Attempting to open " + top->ToString() + " as it is the top popup on the stack.");
  ShowTop();
}

}  // namespace game
