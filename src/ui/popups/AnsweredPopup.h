#pragma once

#include <memory>
#include <string>

#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {

// A popup by which somebody asks the player something. What is answered counts from its opening until its
// owner closes it, and no longer than the owner lives; so nobody answers twice.
//
//   auto* popup = popup_.Take<PausePopup>(popups, "PausePopup");
//   popup_.Hear(popup->QuitEvent, this, &LevelPause::OnPausePopupQuitClicked);
//   popup_.Open();
class AnsweredPopup {
 public:
  // In place of the one before, which is heard no more. Null, with an error in the log, when there is none.
  template <class T>
  T* Take(IPopupService& popups, const std::string& key) {
    T* popup = popups.GetPopup<T>(key);
    Take(popups, popup);
    return popup;
  }
  void Take(IPopupService& popups, IPopup* popup);
  // Null when none is taken.
  IPopup* Get() const { return popup_.Get(); }

  template <class Owner, class Base, class... Args>
  void Hear(engine::Event<Args...>& event, Owner* owner, void (Base::*handler)(Args...)) {
    event.Add(hearing_.get(), [owner, handler](Args... args) { (owner->*handler)(args...); });
  }
  void Open(Opening opening = Opening::CloseOthers);
  // Nothing without a popup.
  void Close();

 private:
  struct Hearing : engine::Trackable {};

  IPopupService* popups_ = nullptr;
  engine::Ref<IPopup> popup_;
  std::unique_ptr<Hearing> hearing_;  // What is heard goes with it.
};

}  // namespace game
