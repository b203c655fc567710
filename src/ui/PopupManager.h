#pragma once

#include <vector>

#include "engine/objects/Component.h"
#include "ui/IPopup.h"

namespace game {

// A simple stack of popups that exist already, for a screen that needs neither the popup service's queue nor
// its dim layer. The top is shown; what it covers closes and comes back after it.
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
  bool IsTransitioningOut() const { return isTransitioningOut; }
  bool IsTransitioning() const { return isTransitioningIn || isTransitioningOut; }

 private:
  void Push(IPopup& popup);
  void CloseForGood(IPopup& popup);
  void Close(IPopup& popup);
  // Opens the top in place of all else.
  void CoverOthers();
  // Unless something is open or moves still: its end opens the top.
  void OpenTop();
  void Release(IPopup& popup);
  void OnIntroStarted(IPopup& popup) { PopupIntroStartEvent(popup); }
  void OnIntroEnded(IPopup& popup);
  void OnOutroStarted(IPopup& popup) { PopupOutroStartEvent(popup); }
  void OnOutroEnded(IPopup& popup);

  std::vector<engine::Ref<IPopup>> m_popupStack;
  bool isTransitioningIn = false;
  bool isTransitioningOut = false;
  long long frameLastPopupOpened = -1;
};

}  // namespace game
