#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/objects/Component.h"

namespace engine {
class AudioClip;
}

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
  // Let go along a disabled line.
  engine::Event<> ShotKeptEvent;
  // The shot, and the bubble that its flight ended on, if any.
  engine::Event<IBubble*, IBubble*> BubbleLandedEvent;

  bool shootingEnabled = false;
  // The press began elsewhere: its release must not shoot.
  bool firstTouch = false;
  // Asked of the active bubble while it is aimed. One that would be wasted stays in the sling, and its line
  // is disabled.
  std::function<bool(const TrajectoryData&)> IsWasted;

  void Init(IBoard* board, BubbleQueue* bubbleQueue);
  void Finish();

  // False for a path that can't be shot.
  bool GetTrajectory(engine::Vec2 initialPoint, engine::Vec2 direction, bool ignoreBubbles,
                     TrajectoryData& trajectoryData) const;
  // The super that bounces may do so once.
  static bool BanksTooOften(const IBubble& shot, const TrajectoryData& path);
  // Never lands before the next frame, so that whoever hears of the shot can wait for its end.
  void Shoot(IBubble* thrownBubble, const TrajectoryData& trajectoryData, float speed);
  bool IsShooting() const { return flight_.IsRunning(); }
  float ShootingSpeed() const { return m_shootingSpeed; }
  void SetShootingSpeed(float speed) { m_shootingSpeed = speed; }
  IBubble* LastBubbleShot() const { return lastBubbleShot_.Get(); }

  IBoard* Board() const { return board_.Get(); }
  BubbleQueue* GetBubbleQueue() const { return bubbleQueue_.Get(); }
  AimLineMode GetAimLineMode() const { return m_aimLineMode; }
  void SetAimLineMode(AimLineMode mode);
  AimLine* GetAimLine() const { return aimLine.Get(); }
  void SetBubbleIndexForAimline(int bubbleIndex);

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;
  void OnDisable() override { ForgetAim(); }
  void OnFocus(bool hasFocus) override { isApplicationFocus_ = hasFocus; }

 private:
  // The way to the next wall, or to its end on something that stops the bubble.
  struct Leg {
    engine::Vec2 end;
    engine::GameObject* stop = nullptr;
  };

  bool IsBlocked() const;
  void Aim(engine::Vec2 pointer);
  std::vector<engine::Vec2> PointsToShow() const;
  void LetGo();
  void ForgetAim();
  std::optional<Leg> FindLeg(engine::Vec2 from, engine::Vec2 direction, bool ignoreBubbles) const;
  engine::Routine ShootBubbleCoroutine(engine::Ref<IBubble> bubble, TrajectoryData path, float speed);
  void OnBubbleHitWall();
  void OnBubbleLanded(IBubble* thrownBubble, IBubble* hitBubble);

  AimLineMode m_aimLineMode = AimLineMode::basic;
  std::shared_ptr<engine::AudioClip> bounceSfx;
  std::shared_ptr<engine::AudioClip> bubbleFireSfx;
  float aimLineOffset = 0.8f;            // The line begins that far from the bubble's middle.
  float smallBubbleRadiusFactor = 0.4f;  // How much of a bubble has to find a gap wide enough.
  float m_shootingSpeed = 30;            // In units a second.
  engine::Ref<AimLine> aimLine;

  engine::Ref<IBoard> board_;
  engine::Ref<BubbleQueue> bubbleQueue_;
  engine::Ref<IBubble> lastBubbleShot_;
  TrajectoryData trajectory_;
  int finger_ = 0;
  engine::RoutineHandle flight_;
  bool isApplicationFocus_ = true;
};

}  // namespace shooter
