#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// A bubble that travels somewhere when it has left the board.
class MovingVuvavedBubble : public shooter::BaseBubble {
 public:
  engine::Event<shooter::IBubble*> ReachedDestinationEvent;
  // Set by the listener, so that it listens once in each life.
  bool IsRegistered = false;

  void OnSpawn() override {
    BaseBubble::OnSpawn();
    IsRegistered = false;
    ReachedDestinationEvent.Clear();
  }

 protected:
  void DispatchReachedTargetEvent() { ReachedDestinationEvent(this); }
};

}  // namespace game
