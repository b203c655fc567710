#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace engine {
class AudioClip;
}

namespace shooter {

// Takes the colour of the shot that touches it, and then matches with it.
class WildcardBubble : public BaseBubble, public IHandleBubbleTouchBeforeActivation {
 public:
  void SetBubbleColorMask(BubbleColorMask mask) override;
  void OnBubbleTouchBeforeActivation(IBubble* bubble) override;
  bool PopsWhenTouched() const override { return false; }
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  engine::Routine PopAnimationSequence() override;

 private:
  std::shared_ptr<engine::AudioClip> transformSfx;
};

}  // namespace shooter
