#pragma once

#include "engine/base/Event.h"
#include "engine/routines/Task.h"

namespace game {

class ClosePopup;
class ConfirmCancelPopup;
class IPopup;

// Notes that an event was raised, for a routine to wait on. The event forgets it together with the routine.
class Latch : public engine::Trackable {
 public:
  template <class... Args>
  explicit Latch(engine::Event<Args...>& event) {
    event.Add(this, [this](Args...) { isRaised_ = true; });
  }
  Latch(const Latch&) = delete;
  explicit operator bool() const { return isRaised_; }

 private:
  bool isRaised_ = false;
};

enum class Opening { InFront, CloseOthers };

void OpenPopup(IPopup* popup, Opening opening = Opening::InFront);

// For flows that are routines: opens the popup, waits until it raises `done`, one of its own events, and has
// it closed. Also ends when somebody else closes the popup, or it is destroyed.
engine::Routine ShowUntil(engine::Ref<IPopup> popup, engine::Event<>& done,
                          Opening opening = Opening::InFront);
// The same for a popup with one way out. Null is shown for no time.
engine::Routine ShowUntilClosed(ClosePopup* popup, Opening opening = Opening::InFront);
// Whether the player confirms what the popup asks, or that of this key.
engine::Task<bool> IsConfirmed(engine::Ref<ConfirmCancelPopup> question);
engine::Task<bool> IsConfirmed(const std::string& question);
// None is open, opens or closes.
bool ArePopupsAtRest();
// They press the back key, which the loading indicator holds off from all else.
bool IsPlayerTiredOfWaiting();

}  // namespace game
