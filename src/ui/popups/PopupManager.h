#pragma once

#include <vector>

#include "engine/objects/Component.h"
#include "ui/popups/IPopup.h"

namespace game {

// A simple stack of popups that exist already, for a screen that needs neither the popup service's queue nor
// its dim layer. The top is shown; what it covers closes and comes back after it. No screen has one yet:
// popups go to NewPopupService.
class PopupManager : public engine::Component {
 public:
  // Of every popup that it manages.
  engine::Event<IPopup&> PopupIntroStartEvent;
  engine::Event<IPopup&> PopupIntroEndEvent;
  engine::Event<IPopup&> PopupOutroStartEvent;
  engine::Event<IPopup&> PopupOutroEndEvent;

  // Opened when those that are on the stack have gone.
  void QueuePopup(IPopup* popup);
  void OpenAndGoToFrontOfQueue(IPopup* popup);
  // What was on top is closed for good. One call a frame counts.
  void OpenPopupAndClosePrevious(IPopup* popup);
  void ClosePopup(IPopup* popup);
  // Forgets all popups, and leaves them as they are.
  void Reset();

  // Null when there is none.
  IPopup* ActivePopup() const;
  bool IsTransitioningIn() const { return isTransitioningIn; }
  bool IsTransitioningOut() const { return shown_ && !shown_->IsOn(); }
  bool IsTransitioning() const { return isTransitioningIn || IsTransitioningOut(); }

 private:
  bool IsOnStack(IPopup& popup) const;
  void Push(IPopup& popup);
  void Release(IPopup& popup);
  // Unless something is there still: its end shows the top.
  void ShowTop();
  void HideShown();
  void OnIntroStarted(IPopup& popup) { PopupIntroStartEvent(popup); }
  void OnIntroEnded(IPopup& popup);
  void OnOutroStarted(IPopup& popup) { PopupOutroStartEvent(popup); }
  void OnOutroEnded(IPopup& popup);

  std::vector<engine::Ref<IPopup>> m_popupStack;
  engine::Ref<IPopup> shown_;  // From the begin of its intro to the end of its outro.
  bool isTransitioningIn = false;
  bool isLeaving_ = false;  // The one that is shown is to be taken off the stack at its end.
  long long frameLastPopupOpened = -1;
};

}  // namespace game
