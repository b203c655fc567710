#pragma once

#include <span>
#include <vector>

#include "engine/physics/Physics.h"
#include "rules/supers/SuperBubbles.h"

namespace game {

// The super that never lands: it flies on through the bubbles, and those that its preview has marked pop as
// soon as it touches the first of them.
class BounceSuperBubble : public BaseSuperBubble,
                          public shooter::IDontLandOnBoard,
                          public shooter::INotifyWhenShot {
 public:
  using Objects = std::vector<engine::Ref<engine::GameObject>>;
  static constexpr float SUPER_DISTANCE = 6;
  // The length of the steps in which its way is searched.
  static constexpr float kStep = 0.5f;
  static constexpr std::size_t kMostHitsInAStep = 20;

  // Filled by the preview.
  Objects BubblesToPop;

  // What lies on the way from the forward position on, in that order; walls turn the way.
  static Objects GetListOfAffectedObjects(engine::Vec2 currentPosition, engine::Vec2 forwardPosition,
                                          engine::Vec2 aimDirection, const shooter::IBoard& board,
                                          std::span<engine::CastHit> preAllocatedResults);

  // The same for one that flies its last leg from one point to the other.
  static Objects FindTargets(engine::Vec2 legStart, engine::Vec2 legEnd, const shooter::IBoard& board);

  void NotifyShot() override;
  // When its flight starts.
  void Activate() override;
  bool IsDone() const override { return isDone_; }
  void FinishedTrajectory() override { End(); }
  void End();
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnFixedUpdate() override;
  engine::Routine PopAnimationSequence() override;

 private:
  bool HasTouchedTarget();
  void StartPoppingBubbles();

  std::shared_ptr<engine::AudioClip> m_launchSfx;
  float m_bubblePopDelay = 0.2f;
  float m_perBubbleDelay = 0.02f;
  float m_screenshakeIntensity = 0;  // For each second of its flight.

  bool isOn_ = false;
  bool isDone_ = false;
  engine::Vec2 lastPos_;
};

}  // namespace game
