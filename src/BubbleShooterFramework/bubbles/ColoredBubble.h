#pragma once

#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"

namespace shooter {

// The plain bubble of one colour, of which most of a board and of the queue is made.
class ColoredBubble : public ColoredBubbleBase {
 public:
  bool IsPlainShot() const override { return true; }
  void SetBubbleColorMask(BubbleColorMask mask) override;
  // None while it has no colour.
  Prefab PopEffectPrefab() const override;
  void Normalize() override;
  void Fields(engine::Fields& f) override;

 private:
  Prefab randomBubbleArtPrefab;
};

}  // namespace shooter
