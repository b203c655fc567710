#pragma once

#include "rules/aiming/ShotForecast.h"

namespace shooter {
struct TrajectoryData;
}

namespace game {

class VuvavedBubbleShooter;

// Boosters and supers are paid for: tells where the one in the sling would clear nothing.
class WastedShots {
 public:
  explicit WastedShots(const VuvavedBubbleShooter& level);

  bool Include(const shooter::TrajectoryData& path);
  // Of all directions. Then the few others are hard to find.
  bool IncludeNearlyAll();

 private:
  const VuvavedBubbleShooter& level_;
  const shooter::IBubble& shot_;
  ShotForecast forecast_;
};

}  // namespace game
