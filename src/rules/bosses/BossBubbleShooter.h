#pragma once

#include "BubbleShooterFramework/turns/SegmentedBubbleShooter.h"

namespace game {

// The shooter of boss levels.
class BossBubbleShooter : public shooter::SegmentedBubbleShooter {
 public:
  engine::Event<float> BossLifeChanged;
  float bossLife = 1;  // The share that is left.
};

}  // namespace game
