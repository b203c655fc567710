#pragma once

#include <array>
#include <vector>

#include "BubbleShooterFramework/bubbles/BlastBubble.h"

namespace game {

// Its pointer turns with every turn. A shot that lands beside it blasts a wedge of nine cells that way.
class ThreeWayBlastBubble : public shooter::BlastBubble, public shooter::IHandleTurnEnd {
 public:
  static constexpr const char* BlastIndexKey = "BlastIndex";
  static constexpr const char* RotationIndexKey = "RotationIndex";

  // The edges of the wedge.
  static std::array<shooter::VectorHex, 2> GetBlastDirectionVectors(int blastIndex);
  std::vector<shooter::VectorHex> CellsInReach() const override;

  // 0 points up, 1 to the right. Left is -1 for one that turns forwards and 2 for one that turns backwards.
  int BlastIndex() const { return m_blastIndex; }
  void SetBlastIndex(int blastIndex);
  int RotationDirection() const { return m_rotationDirection; }
  void SetRotationDirection(int direction);

  void OnTurnEnd() override { SetBlastIndex(m_blastIndex + m_rotationDirection); }

  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void OnSpawn() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  float DelayOf(shooter::VectorHex cell) const override;
  engine::Routine PopAnimationSequence() override;

 private:
  void UpdateTheArt();
  void TurnPointer(engine::GameObject& art);
  engine::GameObject* BlastPosition() const;

  float m_startDelay = 0.25f;
  float m_intervalDelay = 0.25f;
  Prefab m_blastVFX;
  std::shared_ptr<engine::AudioClip> m_blastSFX, m_obstacleRoateSFX;

  int m_blastIndex = 0;
  int m_rotationDirection = 1;
};

}  // namespace game
