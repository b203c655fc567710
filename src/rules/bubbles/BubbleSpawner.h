#pragma once

#include <string>

#include "BubbleShooterFramework/bubbles/RidingBubble.h"
#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"

namespace game {

// Sits on a bubble, its parent, and blows a new one out sideways with every turn, which pushes the row along.
// A shot beside it stops it, and so does the loss of its parent.
class BubbleSpawner : public shooter::RidingBubble,
                      public shooter::IHandleBubbleLanded,
                      public shooter::IHandlePreScrollInitialisation,
                      public shooter::IHandleTurnStart,
                      public shooter::IHandleTurnEnd {
 public:
  // The numbers stand in level files.
  enum class SpawnDirection { Left, Right, LeftAndRight };

  SpawnDirection GetSpawnDirection() const { return spawnDirection; }
  void SetSpawnDirection(SpawnDirection direction);

  int Layer() const override { return 1; }
  bool IsShield() const override { return true; }
  void Pop() override;
  void Drop() override { Pop(); }
  void HandleOnScreenEnter() override;
  void HandleOnScreenExit() override;

  void OnPreScroll() override;
  void OnBubbleLanded(IBubble* bubble) override;
  void OnTurnStart() override;
  void OnTurnEnd() override;

  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void OnSpawn() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 private:
  // Null once it has left the board.
  IBubble* Parent() const;
  void OnAffectedBubblePopped(IBubble*) override;
  bool CanBlow() const;
  void SpawnBubbleOnDirection(SpawnDirection direction);
  // False without room on that side.
  bool SpawnBubbleOnSide(shooter::VectorHex side);
  shooter::BubbleColorMask GetRandomColor() const;

  // By its path: the database holds this bubble's template.
  std::string m_bubbleDatabase;
  Prefab m_leftArtPrefab, m_rightArtPrefab, m_leftAndRightArtPrefab;
  std::shared_ptr<engine::AudioClip> m_SpawnSfx;

  SpawnDirection spawnDirection = SpawnDirection::Left;
  shooter::BubbleColorMask parentColor_ = shooter::BubbleColorMask::colorless;  // Before it was sat on.
  bool m_isSpawning = false;
  bool m_shouldSpawn = false;
};

class BubbleSpawnerArtPoolable : public shooter::BubbleArtPoolable {
 public:
  // 0 for the left horn of two, 1 for the right one, 2 for both; -1 for an only one.
  void PlayBlowBubble(int sideIndex);
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 private:
  bool m_isDoubleBubble = false;
};

}  // namespace game
