/*
 * Keeps popups on a stack and shows the top one, with one transition after another. Requests
 * change the stack and start an outro or an intro; the popups' own events report the end of it,
 * and OpenTop then shows whatever is on top by that time. A popup's events stay attached while it
 * is on the stack and until its last outro has ended.
 */
#include "ui/PopupManager.h"

#include <algorithm>
#include <ranges>

#include "engine/objects/Time.h"
#include "foundation/LogIt.h"

namespace game {

ENGINE_COMPONENT(PopupManager);

IPopup* PopupManager::ActivePopup() const {
  // The top is the last entry. Popups that were destroyed while on the stack are skipped.
  for (const engine::Ref<IPopup>& popup : m_popupStack | std::views::reverse)
    if (popup) return popup.Get();
  return nullptr;
}

void PopupManager::Reset() {
  isTransitioningIn = isTransitioningOut = false;
  // The stack is emptied before the popups are let go, so none is on it during the loop.
  for (const engine::Ref<IPopup>& popup : std::exchange(m_popupStack, {}))
    if (popup) Release(*popup);
}

// --- what others ask for ---

void PopupManager::QueuePopup(IPopup* popup) {
  if (!popup) return LogIt::Error("PopupManager", "Cannot open a null popup.");
  Push(*popup);
  // With others on the stack, OnOutroEnded opens the new top once they are off.
  if (m_popupStack.size() == 1) OpenTop();
}

void PopupManager::OpenAndGoToFrontOfQueue(IPopup* popup) {
  if (!popup) return LogIt::Error("PopupManager", "Cannot open a null popup.");
  Push(*popup);
  CoverOthers();
}

void PopupManager::OpenPopupAndClosePrevious(IPopup* popup) {
  if (!popup) return LogIt::Error("PopupManager", "Cannot open a null popup.");
  // The counter starts at -1, so a call in frame 0 passes.
  if (frameLastPopupOpened >= engine::Time::Frame()) return;
  frameLastPopupOpened = engine::Time::Frame();
  // Read before Push, which puts the new popup on top.
  IPopup* previous = ActivePopup();
  Push(*popup);
  if (previous && previous != popup) CloseForGood(*previous);
  CoverOthers();
}

void PopupManager::ClosePopup(IPopup* popup) {
  if (!popup) return LogIt::Error("PopupManager", "Cannot close a null popup");
  if (std::ranges::find(m_popupStack, popup) == m_popupStack.end())
    return LogIt::Error("PopupManager", "Can't find popup type " + popup->ToString() + " in stack.");
  CloseForGood(*popup);
}

// --- the stack ---

void PopupManager::Push(IPopup& popup) {
  // A popup that is on the stack already moves to the top. Its handlers are attached, and adding
  // them again would report each event twice.
  if (std::erase(m_popupStack, &popup) > 0) {
    LogIt::Error("PopupManager", "Why are we double adding " + popup.ToString() + " to the stack?");
  } else {
    popup.IntroStartEvent.Add(this, &PopupManager::OnIntroStarted);
    popup.IntroEndEvent.Add(this, &PopupManager::OnIntroEnded);
    popup.OutroStartEvent.Add(this, &PopupManager::OnOutroStarted);
    popup.OutroEndEvent.Add(this, &PopupManager::OnOutroEnded);
  }
  m_popupStack.emplace_back(&popup);
}

void PopupManager::Release(IPopup& popup) {
  popup.IntroStartEvent.Remove(this, &PopupManager::OnIntroStarted);
  popup.IntroEndEvent.Remove(this, &PopupManager::OnIntroEnded);
  popup.OutroStartEvent.Remove(this, &PopupManager::OnOutroStarted);
  popup.OutroEndEvent.Remove(this, &PopupManager::OnOutroEnded);
}

void PopupManager::CoverOthers() {
  // Goes through a copy, because turning a popup off may raise events that change the stack.
  // Covered popups stay on it and return later.
  for (const engine::Ref<IPopup>& popup : std::vector(m_popupStack))
    if (popup && popup != ActivePopup() && popup->IsOn()) Close(*popup);
  OpenTop();
}

void PopupManager::OpenTop() {
  IPopup* top = ActivePopup();
  bool isAnyOn = std::ranges::any_of(m_popupStack, [](auto& popup) { return popup && popup->IsOn(); });
  // While anything is on or moving, nothing opens; the handler of that transition's end calls this
  // again.
  if (!top || isAnyOn || IsTransitioning()) return;
  isTransitioningIn = true;
  // The object has to be active before its animation can run.
  top->SetGameObjectActive(true);
  top->SetIsOn(true);
}

void PopupManager::Close(IPopup& popup) {
  isTransitioningOut = true;
  popup.SetIsOn(false);
}

void PopupManager::CloseForGood(IPopup& popup) {
  // The top leaves the stack with the end of its outro, any other one at once.
  if (&popup != ActivePopup() || !popup.IsOn()) std::erase(m_popupStack, &popup);
  // A popup that is on keeps its handlers until OnOutroEnded lets it go. One that is off has no
  // outro to wait for and is let go at once.
  if (popup.IsOn()) return Close(popup);
  Release(popup);
  popup.SetGameObjectActive(false);
}

void PopupManager::OnIntroEnded(IPopup& popup) {
  isTransitioningIn = false;
  PopupIntroEndEvent(popup);
  OpenTop();
}

void PopupManager::OnOutroEnded(IPopup& popup) {
  isTransitioningOut = false;
  // If B covered A, B is on top when A's outro ends, so A stays. If A is still the top, it was
  // closed itself and leaves.
  if (&popup == ActivePopup()) std::erase(m_popupStack, &popup);
  if (std::ranges::find(m_popupStack, &popup) == m_popupStack.end()) Release(popup);
  PopupOutroEndEvent(popup);
  // A listener of the event above may have turned it on again.
  if (!popup.IsOn()) popup.SetGameObjectActive(false);
  OpenTop();
}

}  // namespace game
