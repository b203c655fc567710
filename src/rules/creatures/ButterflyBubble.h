#pragma once

#include "BubbleShooterFramework/bubbles/BubbleRef.h"
#include "BubbleShooterFramework/bubbles/ColoredBubble.h"

namespace game {

// Sits on a bubble and matches in its place, by its own colour. A match beside it scares it to a plain bubble
// nearby, and the turn waits for the flight. What it sits on is off the grid, and goes when it goes.
class ButterflyBubble : public shooter::ColoredBubble,
                        public shooter::IHandleBubblePop,
                        public shooter::IHandleTurnStart,
                        public shooter::IHandleBubbleActionAfterPoppingAll {
 public:
  // Where levels have it, and where it stays until its first turn.
  static constexpr int editorLayer = 1;

  IBubble* AffectedBubble() const { return m_affectedBubble.Get(); }
  bool IsValidFlightTarget(const IBubble* target) const;

  int Layer() const override;
  bool IsObstacle() const override { return true; }
  void SetArt(const Prefab& artPrefab, engine::GameObject* placement) override;
  void Pop() override;
  void Drop() override;

  void OnTurnStart() override;
  void OnBubblePopped(IBubble* bubble) override;
  void OnBubbleActionAfterPoppingAll() override;

  void OnSpawn() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnDestroy() override;
  engine::Routine DropSequenceRoutine() override { return PopSequenceRoutine(); }

 private:
  void InitBubbleAfterSpawn();
  // Takes the place of the cell's bubble.
  void SettleOn(shooter::VectorHex cell);
  IBubble* ReleaseAffectedBubble();
  void PoolAffectedBubble();

  void FlyToDifferentPos();
  engine::Routine ChangePositionsOnBoard(shooter::VectorHex cell);
  engine::Animator* ArtAnimator() const;

  std::shared_ptr<engine::AudioClip> flySfx;

  shooter::BubbleRef m_affectedBubble;
  bool m_shouldFly = false;
  bool m_bubbleInited = false;
};

}  // namespace game
