#pragma once

#include "BubbleShooterFramework/bubbles/ShieldBubble.h"

namespace shooter {

// Keeps the bubble in its cell from popping: the first hit takes the cover away, a later one reaches what is
// under it.
class CoverBubble : public ShieldBubble {
 public:
  void SetAffectedBubble(IBubble* bubble) override;
  void SchedulePop(float delay, bool activateUponPop) override;

 protected:
  void Open() override;

 private:
  long long m_scheduledOnFrame = 0;
};

}  // namespace shooter
