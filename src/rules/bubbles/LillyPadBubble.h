#pragma once

#include <array>

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/data/LillyPadOrientation.h"
#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"

namespace game {

// One of the two cells of a pad. Shots fly through it, and nothing that pops bubbles does it any harm.
class LillyPadHalf : public shooter::BaseBubble,
                     public shooter::IHandleTurnStart,
                     public shooter::IConnectedBubble {
 public:
  static constexpr const char* lillyPadOrientationKey = "LillyPadOrientation";
  using Positions = std::array<shooter::VectorHex, 2>;

  static shooter::VectorHex GetConnectedPosition(shooter::VectorHex position,
                                                 LillyPadOrientation orientation);
  static LillyPadOrientation GetReversedOrientation(LillyPadOrientation orientation);
  static Positions GetOccupiedPositions(shooter::VectorHex position, LillyPadOrientation orientation) {
    return {position, GetConnectedPosition(position, orientation)};
  }

  // Towards the other half.
  LillyPadOrientation Orientation() const { return m_orientation; }
  void SetOrientation(LillyPadOrientation orientation);
  // Its own cell first.
  Positions GetOccupiedPositions() const { return GetOccupiedPositions(Position(), m_orientation); }
  std::vector<IBubble*> GetConnectedBubbles() const override;

  int Layer() const override { return 1; }
  void SchedulePop(float, bool) override {}
  void Pop() override {}
  void ForcePop() { BaseBubble::Pop(); }
  void OnTurnStart() override;

  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void OnSpawn() override;

 private:
  LillyPadOrientation m_orientation = LillyPadOrientation::upRight;
};

// Carries the bubbles of two cells and, from the second turn on, swaps them whenever a turn starts. It sinks
// when a turn leaves it empty.
class LillyPadBubble : public LillyPadHalf,
                       public shooter::IHandleTurnEnd,
                       public shooter::IHandleZOrderOnBoard {
 public:
  void OnTurnStart() override;
  void OnTurnEnd() override;
  // Its art lies under all bubbles as it is.
  void HandleZOrderingOnBoard() override {}

  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;
  engine::Routine DropSequenceRoutine() override { return PopSequenceRoutine(); }
  engine::Routine PopAnimationSequence() override;

 private:
  std::array<IBubble*, 2> Carried() const;
  void StartSwap();

  float m_popDelay = 0.7f;
  std::shared_ptr<engine::AudioClip> m_lillySwitchSFX;

  bool shouldSwap_ = false;
};

// Stands for the pad in its second cell.
class LillyPadDummyBubble : public LillyPadHalf {};

class LillypadBubbleArtPoolable : public shooter::BubbleArtPoolable {
 public:
  void PlaySwap();
};

}  // namespace game
