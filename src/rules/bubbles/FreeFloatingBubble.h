#pragma once

#include "BubbleShooterFramework/bubbles/ColoredBubble.h"
#include "engine/animation/Curve.h"

namespace game {

// A coloured bubble with wings. Once no other kind touches it, it rises as far as it can.
class FreeFloatingBubble : public shooter::ColoredBubble,
                           public shooter::IHandleTurnStart,
                           public shooter::IHandleTurnEnd {
 public:
  bool IsLayer() const override { return true; }
  void OnTurnStart() override { liftFlipped_ = false; }
  void OnTurnEnd() override;
  void Pop() override;
  void Drop() override;
  void OnSpawn() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 private:
  bool IsFree() const;
  // Its own cell when both above it are taken.
  shooter::VectorHex NextCell();
  engine::Routine LiftSequence();
  void SetRising(bool isRising);
  void StopRising();

  engine::Ref<engine::Animator> wings;
  std::shared_ptr<engine::AudioClip> m_hoverAudioClip;
  engine::Curve m_floatCurve;
  float m_liftSpeed = 1;  // Seconds for a cell.

  engine::RoutineHandle lift_;
  bool liftFlipped_ = false;
  bool isRising_ = false;
};

}  // namespace game
