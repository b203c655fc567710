#pragma once

#include "BubbleShooterFramework/bubbles/RidingBubble.h"

namespace game {

// Stands over a bubble and gives it another colour, once a turn, when a shot lands or a match pops beside it.
// A moment later that bubble makes its own match. The two go together.
class VuvavedMagicMirrorBubble : public shooter::RidingBubble,
                                 public shooter::IHandleTurnStart,
                                 public shooter::IHandleBubblePop,
                                 public shooter::IHandleBubbleLanded,
                                 public shooter::IHandleZOrderOnBoard {
 public:
  static constexpr int LAYER = 1;

  void SetAffectedBubble(IBubble* bubble) override;
  void RerollColor();

  int Layer() const override { return LAYER; }
  // Its bubble's.
  shooter::BubbleColorMask GetBubbleColorMask() const override;
  void SetBubbleColorMask(shooter::BubbleColorMask mask) override;
  void Pop() override;
  void Drop() override;

  void OnTurnStart() override;
  void OnBubbleLanded(IBubble* bubble) override;
  void OnBubblePopped(IBubble* bubble) override;
  void HandleZOrderingOnBoard() override;
  void HandleOnScreenEnter() override {}
  void HandleOnScreenExit() override {}

  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnUpdate() override;

 private:
  void OnAffectedBubblePopped(IBubble* bubble) override;
  void OnAffectedBubbleDropped(IBubble* bubble) override;
  // Gives up its bubble, which it answers.
  shooter::BubbleRef LetGo();

  shooter::BubbleColorMask GetNextColor(shooter::BubbleColorMask pool) const;
  engine::Routine CheckOnceSwapped();

  int GetAnimatorInt(shooter::BubbleColorMask color) const;
  void UpdateArt();
  engine::Routine SwapArt();

  std::shared_ptr<engine::AudioClip> morphSfx;

  int turnCount = 0;
  bool hasRolledThisTurn = false;
  engine::Ref<engine::Animator> m_artEffectAnimator;
  shooter::BubbleColorMask shownColor_ = shooter::BubbleColorMask::colorless;
  engine::RoutineHandle swap_;
};

}  // namespace game
