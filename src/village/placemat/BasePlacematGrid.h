#pragma once

#include <optional>

#include "foundation/collections/int2.h"
#include "ui/views/MonoViewModel.h"
#include "village/placemat/TileSet.h"

namespace game {

// The tiles of the mat: x to the right, y upward, (0, 0) at the bottom left. An item is anchored at the tile
// under its bottom left corner and is drawn at the centre of its footprint. Local positions are in the space
// of the items' parent.
class BasePlacematGrid : public MonoViewModel {
 public:
  int2 GridSize() const { return m_gridSize; }
  engine::Vec2 GridUnitSize() const { return m_gridUnitSize; }
  engine::Vec2 GridOffset() const { return m_gridOffset; }
  engine::GameObject& NpcParent() const { return m_npcsParent ? *m_npcsParent : Object(); }
  engine::Transform& NpcParentTransform() const;

  // The local centre of such a footprint at tile (0, 0).
  engine::Vec2 GetBorder(int2 tileSize) const;
  // A footprint that passes the upper edges is moved back in.
  engine::Vec2 GetLocalCenterPositionFromTilePosition(int2 tilePosition, int2 tileSize) const;
  engine::Vec2 GetWorldCenterPosition(int2 tilePos, int2 tileSize) const;
  // Always a tile at which the footprint fits into the grid.
  int2 GetTilePositionFromLocalPosition(engine::Vec2 localPosition, int2 size) const;
  int2 GetTilePosition(engine::Vec2 worldPosition, int2 tileSize) const;

  // Searches in a spiral, which doesn't reach the far corners. Only the anchor has to lie in the grid.
  static std::optional<int2> GetNearestVacantTilePosition(int2 testPosition, int2 tileSize, int2 gridSize,
                                                          const TileSet& blockedPositions);

  void Fields(engine::Fields& f) override;

 private:
  int2 m_gridSize{40, 28};
  engine::Vec2 m_gridUnitSize{0.5f, 0.5f};
  engine::Vec2 m_gridOffset;
  engine::Ref<engine::GameObject> m_npcsParent;
};

}  // namespace game
