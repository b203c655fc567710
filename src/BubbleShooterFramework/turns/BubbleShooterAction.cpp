/*
 * Connects a graph action with the BubbleShooter on the same object and ends what it listens to
 * when its state is left.
 */
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"

#include "BubbleShooterFramework/turns/BubbleShooter.h"

namespace shooter {

void BubbleShooterAction::OnCreate() {
  bubbleShooter_ = Object().Get<BubbleShooter>();
}

void BubbleShooterAction::Exit() {
  // Emptied before the call, so a second Exit does nothing.
  if (stopListening_) std::exchange(stopListening_, nullptr)();
}

void BubbleShooterAction::End(const std::string& event) {
  if (event.empty()) {
    Finish();
  } else {
    Send(event);
  }
}

}  // namespace shooter
