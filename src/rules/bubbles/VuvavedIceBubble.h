#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// Has no colour until a match pops beside it. Then it thaws into that match's colour, as does all ice that it
// touches, and the turn waits for that.
class VuvavedIceBubble : public shooter::BaseBubble,
                         public shooter::IHandleBubblePop,
                         public shooter::IHandleBubbleThrown {
 public:
  bool IsRevealed() const { return isRevealed; }
  // Asked again, it keeps to the earlier time.
  void ScheduleReveal(shooter::BubbleColorMask color, float delay);

  void SetBubbleColorMask(shooter::BubbleColorMask mask) override;
  Prefab PopEffectPrefab() const override { return PopEffectOf(GetBubbleColorMask()); }

  void OnBubbleThrown(IBubble* bubble) override { m_lastThrownColor = bubble->GetBubbleColorMask(); }
  void OnBubblePopped(IBubble* bubble) override;

  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 private:
  // None where it stays frozen.
  shooter::BubbleColorMask ChooseColor(shooter::BubbleColorMask popped) const;
  engine::Routine RevealWhenDue(shooter::BubbleColorMask color);
  void Reveal(shooter::BubbleColorMask color);
  void PlayFX();

  Prefab m_revealEffectPrefab;
  std::shared_ptr<engine::AudioClip> m_revealSFX;
  float m_revealDelay = 0;
  float m_revealInterval = 0.1f;

  bool isRevealed = false;
  shooter::BubbleColorMask m_lastThrownColor = shooter::BubbleColorMask::colorless;
  engine::RoutineHandle thaw_;
  double thawTime_ = 0;
};

}  // namespace game
