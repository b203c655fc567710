#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace engine {
class AudioClip;
}

namespace shooter {

class BubbleQueue;

// Matches others of its kind. One that loses its hold flies into the queue, to be shot again.
class GumBubble : public BaseBubble, public IHoldTurnWhileFalling {
 public:
  // Else it finds the scene's own.
  void ResolveDependency(BubbleQueue* bubbleQueue);
  bool IsPlainShot() const override { return true; }
  void Activate() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  engine::Routine DropSequenceRoutine() override;

 private:
  int GetNumberOfThisTypeOnQueue() const;
  // Which place of the queue it will take; -1 when there is no room.
  int FindPlaceOnQueue() const;
  engine::Routine FlyTo(engine::Vec2 target);
  void Animate(int bubbleState) const;

  engine::Ref<BubbleQueue> m_bubbleQueue;
  std::shared_ptr<engine::AudioClip> landSfx;
};

}  // namespace shooter
