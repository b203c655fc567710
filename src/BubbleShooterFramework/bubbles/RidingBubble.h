#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/bubbles/BubbleRef.h"

namespace shooter {

// Sits on another bubble, that on the ordinary layer of its cell, and hears when that one pops or drops. Each
// kind chooses when it looks for it.
class RidingBubble : public BaseBubble {
 public:
  IBubble* AffectedBubble() const { return affectedBubble_.Get(); }
  virtual void SetAffectedBubble(IBubble* bubble);
  // Whether a shot beside it, or a blast, takes it first and leaves its bubble for the next.
  virtual bool IsShield() const { return false; }

  void OnDespawn() override;

 protected:
  // The one in its cell now; null without any.
  IBubble* FindAffectedBubble() const;
  virtual void OnAffectedBubblePopped(IBubble*) {}
  virtual void OnAffectedBubbleDropped(IBubble*) {}

 private:
  BubbleRef affectedBubble_;
};

}  // namespace shooter
