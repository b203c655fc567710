#pragma once

#include <vector>

#include "BubbleShooterFramework/IBoard.h"
#include "engine/objects/Component.h"

namespace shooter {

class AimLine;
class BubbleQueue;

// How much of the path the aim line shows.
enum class AimLineMode { basic = 0, bounces2 = 1, infinite = 2 };
ENGINE_ENUM(AimLineMode, basic, bounces2, infinite)

struct TrajectoryData {
  // The launch point, each wall bounce, and the landing point.
  std::vector<engine::Vec2> WayPoints;
  engine::Ref<IBubble> HitBubble;
};

// Turns the player's pointer into a shot: aims, lets go, and flies the bubble along the path that the line
// showed.
class BubbleLauncher : public engine::Component {
 public:
  engine::Event<IBubble*> BubbleThrownEvent;
  // The shot, and the bubble that its flight ended on, if any.
  engine::Event<IBubble*, IBubble*> BubbleLandedEvent;

  bool shootingEnabled = false;
  // The press began elsewhere: its release must not shoot.
  bool firstTouch = false;

  void Init(IBoard* board, BubbleQueue* bubbleQueue);
  void Finish();

  // False for a path that can't be shot.
  bool GetTrajectory(engine::Vec2 initialPoint, engine::Vec2 direction, bool ignoreBubbles,
                     TrajectoryData& trajectoryData);
  void Shoot(IBubble* thrownBubble, const TrajectoryData& trajectoryData, float speed);
  bool IsShooting() const;
  float ShootingSpeed() const;
  IBubble* LastBubbleShot() const;

  AimLineMode GetAimLineMode() const;
  void SetAimLineMode(AimLineMode mode);
  AimLine* GetAimLine() const;
  void SetBubbleIndexForAimline(int bubbleIndex);
};

}  // namespace shooter
