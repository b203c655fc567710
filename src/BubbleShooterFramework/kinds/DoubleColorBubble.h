#pragma once

#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"

namespace engine {
class Animator;
}

namespace shooter {

// A bubble of two halves, which matches the colours of both.
class DoubleColorBubble : public ColoredBubbleBase, public IHandleBubbleThrown {
 public:
  BubbleColorMask LeftColor() const { return left_.color; }
  void SetLeftColor(BubbleColorMask color) { SetColor(left_, color); }
  BubbleColorMask RightColor() const { return right_.color; }
  void SetRightColor(BubbleColorMask color) { SetColor(right_, color); }

  // Both colours; set, it gives one mask to both halves.
  BubbleColorMask GetBubbleColorMask() const override { return left_.color | right_.color; }
  void SetBubbleColorMask(BubbleColorMask mask) override;

  bool IsRandomizable() const override { return left_.isRandomizable || right_.isRandomizable; }
  using ColoredBubbleBase::Randomize;
  void Randomize() override;
  void Normalize() override;

  void OnBubbleThrown(IBubble* bubble) override { lastThrownColor_ = bubble->GetBubbleColorMask(); }

  // On the developers' channel.
  void ShowColor() const;

  void KeyAndPropertyNameMapping(BubbleProperties& p) override;
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void TakeRandomizers(const ColorRandomizers& randomizers) override;
  engine::Routine PopAnimationSequence() override;

 private:
  // With where it has its colour from.
  struct Half : RandomColor {
    BubbleColorMask color = BubbleColorMask::colorless;
    engine::Ref<engine::Animator> animator;
  };

  void SetColor(Half& half, BubbleColorMask color);
  void SetColorOnAnimator(const Half& half) const;

  Prefab m_leftArtPrefab, m_rightArtPrefab;
  engine::Ref<engine::GameObject> m_leftArtParent, m_rightArtParent;
  Half left_, right_;
  // Which of its colours it bursts in.
  BubbleColorMask lastThrownColor_ = BubbleColorMask::colorless;
};

}  // namespace shooter
