#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"

namespace game {

// Steams every other turn: then the player sees of the cells around it only whether they hold a plain bubble
// or an obstacle. A shot beside it pops it.
class VuvavedMagicCauldronBubble : public shooter::BaseBubble,
                                   public shooter::IHandleTurnStart,
                                   public shooter::IHandleTurnEnd,
                                   public shooter::IHandleBubbleTouchBeforeActivation,
                                   public shooter::IHandleZOrderOnBoard {
 public:
  static constexpr const char* saveDataCauldronActiveKey = "isCauldronActive";
  static constexpr const char* saveDataCauldronRadiusKey = "CauldronRadius";

  bool IsActive() const { return m_isActive; }
  // 1 or 2.
  int Radius() const { return m_radius; }
  void UpdateAttributes(int radius, bool isActive);

  void Pop() override;
  void Drop() override;
  void OnTurnStart() override;
  void OnTurnEnd() override;
  void OnBubbleTouchBeforeActivation(IBubble* bubble) override;
  // Its art lies over all bubbles as it is.
  void HandleZOrderingOnBoard() override {}

  void Load(const shooter::SaveData& saveData) override;
  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void OnSpawn() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnDestroy() override;

 private:
  void FindNeighbors();
  void UpdateArt();
  void UpdateAnimator();
  void StopSteaming();
  void ShowMarker(shooter::VectorHex cell);
  void RemoveMarkers();

  Prefab m_obstacleMarkerPrefab;
  Prefab m_regularMarkerPrefab;

  bool m_isActive = false;
  int m_radius = 1;
  std::vector<shooter::VectorHex> m_neighbors;
  std::vector<engine::Ref<engine::GameObject>> m_objectsBehindCloud;
  engine::Ref<engine::Animator> m_bubbleArtAnimator;
};

class VuvavedMagicCauldronBubbleArtPoolable : public shooter::BubbleArtPoolable {
 public:
  // Shows the cloud of that size only.
  void UpdateSprites(int radius);
  void DisableSprites();
  void Fields(engine::Fields& f) override;

 private:
  std::vector<engine::Ref<engine::GameObject>> spritesPerRadius;
};

}  // namespace game
